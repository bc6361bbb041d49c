#include "sdk/payments/payment_service.h"

#include "engine/base/format.h"
#include "engine/net/web.h"
#include "sdk/api_response.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/mv.h"
#include "sdk/secrets.h"

namespace Mistvale::IAP {
namespace {

constexpr int alreadyPaid = 409;

struct VerifyResponse {
    std::string orderId;
    static void Fields(auto& field) { field("orderId", &VerifyResponse::orderId); }
};

std::string Address(const char* path) { return Endpoints::Base() + "/game/pay/api/v4/hykb/payment" + path; }

Http::Options Signed() { return {.signatureRequired = true, .secretKey = Secret("payments", 64)}; }

template <class T>
Task<HttpResponse<ApiResponse<T>>> Post(const char* path, Json::Object body) {
    return Http::Post<ApiResponse<T>>(Address(path), Http::HeadersJson, Json(std::move(body)).Text(), Signed());
}

template <class T>
bool IsSuccess(const HttpResponse<ApiResponse<T>>& reply) {
    return !reply.error && reply.data && reply.data->errCode == 0;
}

// Not the error itself: it quotes an answer that nobody could read or trust.
template <class T>
void LogFailure(const char* what, const HttpResponse<ApiResponse<T>>& reply) {
    const std::string reason = !reply.error && reply.data ? reply.data->errMsg : "no answer to rely on";
    Log::Warning(Format("[IAP] {0}: {1} ({2})", what, reason, reply.statusCode));
}

}  // namespace

Task<std::optional<PreparedOrder>> PaymentService::CreateOrder(std::string productId) {
    CloudStorage::Player player = MV::Player();
    Json::Object order{{"appId", player.appId},
                       {"openId", player.openId},
                       {"productId", productId},
                       {"env", std::string(::NameOf(MV::Platform().Env))},
                       {"accessToken", Secret("paymentsAccess", 32)}};
    Log::Info("[IAP] Create order: " + productId);
    auto reply = co_await Post<PreparedOrder>("/prepay", std::move(order));
    if (IsSuccess(reply) && reply.data->data) co_return reply.data->data;
    LogFailure("The order was not created", reply);
    co_return std::nullopt;
}

Task<bool> PaymentService::IsPaid(std::string orderId, std::string productId) {
    CloudStorage::Player player = MV::Player();
    Json::Object question{
        {"orderId", orderId}, {"gameAppId", player.appId}, {"productId", productId}, {"openId", player.openId}};
    auto reply = co_await Post<VerifyResponse>("/verify", std::move(question));
    if (!IsSuccess(reply) || !reply.data->data) co_return false;
    co_return reply.data->data->orderId == orderId;  // and not to an earlier question
}

// Whatever the service says to it, it need not hear it again; but a broken service hasn't heard.
Task<bool> PaymentService::ReportRewarded(std::string orderId) {
    Json::Object report{{"gameAppId", MV::Player().appId}, {"orderId", orderId}};
    auto reply = co_await Post<Json>("/reward", std::move(report));
    if (!IsSuccess(reply)) LogFailure("The reward was not booked", reply);
    co_return !reply.error && reply.data && reply.statusCode < 500;
}

Task<std::optional<std::vector<Order>>> PaymentService::PaidOrders() {
    CloudStorage::Player player = MV::Player();
    std::string url = Address("/rewardIssuance") +
                      Format("?gameAppId={0}&openId={1}", Web::Escape(player.appId), Web::Escape(player.openId));
    auto reply = co_await Http::Get<ApiResponse<std::vector<Order>>>(url, {}, Signed());
    if (IsSuccess(reply)) co_return reply.data->data;
    LogFailure("The paid orders are not known", reply);
    co_return std::nullopt;
}

Task<bool> PaymentService::PayForTest(std::string orderId) {
    Json::Object payment{{"gameAppId", MV::Player().appId}, {"orderId", orderId}};
    auto reply = co_await Post<Json>("/test", std::move(payment));
    // An earlier try went through, and only its answer was lost.
    bool wasPaid = !reply.error && reply.data && reply.data->errCode == alreadyPaid;
    if (!wasPaid && !IsSuccess(reply)) LogFailure("The payment failed", reply);
    co_return wasPaid || IsSuccess(reply);
}

}  // namespace Mistvale::IAP
