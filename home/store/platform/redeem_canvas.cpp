#include "home/store/platform/redeem_canvas.h"

#include "core/localization/localization.h"
#include "engine/data/on_disk.h"
#include "engine/ui/controls.h"
#include "engine/ui/input_field.h"
#include "home/store/platform/code_try.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/mv.h"

namespace Mistvale::Redeem {
namespace {

using Quillon::Distribution::Localization;

struct RedeemResponse {
    static constexpr int Success = 200, Unknown = 404, Used = 409, Expired = 410;

    int code = -1;
    std::vector<RedeemProduct> productList;

    static void Fields(auto& field) {
        field("code", &RedeemResponse::code)("productList", &RedeemResponse::productList);
    }
    const char* Words() const {
        switch (code) {
            case Success:
                return "兑换成功";
            case Unknown:
                return "redeem_unknown";
            case Used:
                return "redeem_used";
            case Expired:
                return "redeem_expired";
            default:
                return "redeem_offline";
        }
    }
};

void Toast(const char* words) { MV::Platform().ShowToast(Localization::GetTranslation(words)); }

}  // namespace

void RedeemCanvas::OnEnabled() { confirmButton->isInteractable = true; }

void RedeemCanvas::AwaitCode() {
    confirmButton->isInteractable = true;
    RedeemInputField->Focus();
}

// The second of two quick taps would find the code used.
void RedeemCanvas::ClickConfirm() {
    if (!confirmButton->isInteractable) return;
    const std::string code = RedeemInputField->Text();
    if (code.empty()) {
        AwaitCode();
        return Toast("请您输入兑换码");
    }
    confirmButton->isInteractable = false;
    Submit(this, code, submitCallback);
}

Task<> RedeemCanvas::Submit(Ref<RedeemCanvas> canvas, std::string code, SubmitCallback callback) {
    const CloudStorage::Player player = MV::Player();
    const std::string appId = player.appId.empty() ? "Mistvale" : player.appId;
    const CodeTry attempt(code);
    co_await OnDisk();
    const std::string body =
        Json(Json::Object{{"appid", appId}, {"openid", player.openId}, {"random", code}, {"uuid", attempt.Id()}})
            .Text();
    const std::string url = Endpoints::Base() + "/game/RedeemCode/newApi/getProduct";
    auto reply = co_await Http::Post<RedeemResponse>(url, Http::HeadersJson, body);
    const bool isAnswered = !reply.error && reply.data && reply.statusCode == 200;
    RedeemResponse response = isAnswered ? *reply.data : RedeemResponse();
    if (isAnswered && !attempt.End() && response.code == RedeemResponse::Success) response.code = RedeemResponse::Used;
    if (canvas && response.code != RedeemResponse::Success) canvas->AwaitCode();
    Toast(response.Words());
    if (response.code == RedeemResponse::Success) {
        Log::Info("Redeem sent successfully: " + ToText(response.productList));
        if (callback) callback(response.productList);
    } else {
        Log::Info("Failed to Redeem info: " + reply.error.value_or(std::to_string(response.code)));
    }
}

}  // namespace Mistvale::Redeem
