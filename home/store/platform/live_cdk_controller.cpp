#include "home/store/platform/live_cdk_controller.h"

#include "core/localization/localization.h"
#include "engine/data/on_disk.h"
#include "home/progression/menu_panel.h"
#include "home/store/platform/code_products.h"
#include "home/store/platform/code_try.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/mv.h"
#include "ui/loading_screen.h"

using namespace Mistvale;

namespace {

struct Product {
    std::string prop_id;
    int count = 0;

    static void Fields(auto& field) { field("prop_id", &Product::prop_id)("count", &Product::count); }
};

struct CDKData {
    std::vector<Product> prop_list;

    static void Fields(auto& field) { field("prop_list", &CDKData::prop_list); }
};

struct CDKResponse {
    int errCode = -1;
    CDKData data;

    static void Fields(auto& field) { field("errCode", &CDKResponse::errCode)("data", &CDKResponse::data); }
};

std::string Question(const std::string& code, const CodeTry& attempt) {
    const CloudStorage::Player player = MV::Player();
    const bool isRelease = MV::Platform().Env == RuntimeEnv::Release;
    return Json(Json::Object{{"appid", player.appId},
                             {"open_id", player.openId},
                             {"gift_code", code},
                             {"uuid", attempt.Id()},
                             {"env_type", isRelease ? "production" : "development"}})
        .Text();
}

}  // namespace

void LiveCDKController::OnStarted() {
    if (!cdKey.empty()) Start(ClaimInMenu());
}

// Before that there is nobody to give anything to.
Routine LiveCDKController::ClaimInMenu() {
    while (!MenuPanel::Instance || !MenuPanel::Instance->isOpen || LoadingScreen::Instance()->IsOpen)
        co_await NextFrame();
    CheckLaunchLiveCDK();
}

void LiveCDKController::CheckLaunchLiveCDK() {
    if (!cdKey.empty() && !std::exchange(hasChecked, true)) ReceiveReward(cdKey);
}

Task<> LiveCDKController::ReceiveReward(std::string code, Callback callback) {
    const CodeTry attempt(code);
    co_await OnDisk();
    const std::string url = Endpoints::Base() + "/game/RedeemCode/newApi/gift", body = Question(code, attempt);
    auto reply = co_await Http::Post<CDKResponse>(url, Http::HeadersJson, body);
    const bool isNews = !reply.error && reply.data && reply.statusCode == 200 && attempt.End();
    const bool isGranted = isNews && reply.data->errCode == 0;
    MV::Platform().ShowToast(Quillon::Distribution::Localization::GetTranslation(isGranted ? "领取成功" : "领取失败"));
    if (callback) callback(isGranted);
    if (!isGranted) co_return Log::Info("Failed to CDK info: " + reply.error.value_or("refused"));
    Log::Info("CDK sent successfully: " + ToText(reply.data->data));
    for (const Product& product : reply.data->data.prop_list)
        CodeProducts::Grant(product.prop_id, product.count, Place().Position());
}
