#include "sdk/analytics/tracking.h"

#include "engine/base/log.h"
#include "engine/codec/hash.h"
#include "engine/data/preferences.h"
#include "sdk/api_response.h"
#include "sdk/debugging_features.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/mv.h"

namespace Mistvale {
namespace {

constexpr const char *registeredKey = "IAP.Tracking.RegisterTracked", *ordersKey = "IAP.Trakcing.Orders";

}  // namespace

void IAA::Tracking::Init() {
    Impl::AbstractImplementation& platform = MV::Platform();
    if (platform.ClickId.Get().empty()) platform.SetClickId(NewGuid());
    if (platform.MistId.Get().empty()) platform.SetMistId(NewGuid());
    TrackActive();
}

void IAA::Tracking::HandleTrackingParams() {
    const std::string& mistId = *DebuggingFeatures::DebuggingMistId;
    if (mistId.empty()) return;
    Log::Info("[IAA.Tracking] Debugging IAA tracking.");
    MV::Platform().SetMistId(mistId);
    MV::Platform().SetClickId("debugging-click-id");
    MV::Platform().UserSource.Set(UserSourceEnum::Advertisement);
}

void IAA::Tracking::TrackEvent(const std::string& type) { Log::Info("[IAA.Tracking] track event: " + type); }

void IAP::Tracking::TrackActivation() { Log::Info("[IAP.Tracking] TrackActivation: doing nothing"); }
void IAP::Tracking::TrackOrder(const Order&) { Log::Info("[IAP.Tracking] TrackOrder: doing nothing"); }

void IAP::Tracking::SaveOrders(const std::vector<Order>& orders) {
    Preferences::Device().SetString(ordersKey, ToText(orders));
}

std::vector<IAP::Order> IAP::Tracking::LoadOrders() {
    const std::string text = Preferences::Device().GetString(ordersKey);
    return text.empty() ? std::vector<Order>() : FromText<std::vector<Order>>(text, ordersKey);
}

Task<bool> IAP::Tracking::TrackRegister() {
    if (Preferences::Device().GetInt(registeredKey) == 1) {
        Log::Info("[IAP.Tracking] TrackRegister: doing nothing because register already tracked.");
        co_return true;
    }
    const CloudStorage::Player player = MV::Player();
    const std::string body = Json(Json::Object{{"appId", player.appId}, {"openId", player.openId}}).Text();
    auto reply = co_await Http::Post<ApiResponse<Json>>(Endpoints::Base() + "/attribution/api/v1/tencent/register",
                                                        Http::HeadersJson, body);
    const bool isKnown = !reply.error && reply.data && reply.data->errCode == 0;
    if (isKnown) Preferences::Device().SetInt(registeredKey, 1);
    Log::Info(std::string("[IAP.Tracking] The service knows the player: ") + (isKnown ? "yes" : "no"));
    co_return isKnown;
}

}  // namespace Mistvale
