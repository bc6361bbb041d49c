#include "sdk/analytics/media_attribution.h"

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/preferences.h"
#include "engine/net/web.h"
#include "sdk/endpoints.h"
#include "sdk/mv.h"
#include "sdk/remote_config.h"

namespace Mistvale::MediaAttribution {
namespace {

// Earlier versions of the game kept it under another name.
std::string Remembered(const char* key, const char* olderKey) {
    Preferences& device = Preferences::Device();
    if (!device.GetString(key).empty()) return device.GetString(key);
    const std::string older = device.GetString(olderKey);
    if (!older.empty()) device.SetString(key, older);
    return older;
}

void ReplaceForDebugging(Attribution::Player& player) {
    const RemoteConfig& config = RemoteConfig::Instance();
    if (!config.GetCustomBool("DebugAttribution")) return;
    if (MV::Platform().Env == RuntimeEnv::Release)
        return Log::Info("[Attribution] Debugging not allowed in production environment.");
    player.mistId = config.GetCustomString("MistIdForDebug");
    player.clickId = config.GetCustomString("ClickIdForDebug");
    Log::Info(Format("[Attribution] Debugging setup: mistId={0}, clickId={1}", player.mistId, player.clickId));
}

}  // namespace

bool Attribution::Player::WasBrought() const {
    return !appId.empty() && !openId.empty() && !clickId.empty() && !mistId.empty();
}

bool Attribution::UseNewAttribution() { return RemoteConfig::Instance().GetCustomBool("UserNewAttribution"); }

Task<bool> Attribution::Init(Player player) {
    ReplaceForDebugging(player);
    if (!player.WasBrought()) {
        Log::Info("[Attribution] No advertisement has brought this player.");
        co_return false;
    }
    const WebRequest report{.method = "POST",
                            .url = Endpoints::Base() + "/api/douyin/trackActive",
                            .headers = {{"Content-Type", "application/json"}},
                            .body = ToText(player)};
    const WebReply reply = co_await Web::Send(report);
    const bool isHeard = reply.error.empty() && reply.status == 200;
    if (isHeard)
        Log::Info("[Attribution] Reported active successfully.");
    else
        Log::Error(Format("[Attribution] Failed to report active: {0} {1}", reply.status, reply.error));
    co_return isHeard;
}

Task<bool> Attribution::AutoSetup() {
    const Impl::AbstractImplementation& platform = MV::Platform();
    Player player{
        .appId = platform.AppId, .openId = platform.OpenId.Get(), .os = std::string(::NameOf(platform.OS.Get()))};
    player.mistId = Remembered("Attribution.MistId", "IAA.Trakcing.MistId");
    player.clickId = Remembered("Attribution.ClickId", "IAA.Trakcing.ClickId");
    return Init(player);
}

}  // namespace Mistvale::MediaAttribution
