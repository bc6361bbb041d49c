#include "sdk/desktop_implementation.h"

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "engine/base/log.h"
#include "engine/codec/hash.h"
#include "engine/data/preferences.h"
#include "sdk/lasting_id.h"
#include "sdk/remote_config.h"
#include "sdk/secrets.h"

namespace Mistvale::Impl {
namespace {

// The player's save lies in the cloud under this id. So it is kept in two files: one that is damaged makes no stranger
// of them.
constexpr const char* playerKey = "MV.OpenId";
std::string PlayersId() {
    std::string id = Preferences::Device().GetString(playerKey);
    if (id.empty()) id = KeptSecret(playerKey);
    if (id.empty()) id = NewGuid();
    Preferences::Device().SetString(playerKey, id);
    KeepSecret(playerKey, id);
    return id;
}

}  // namespace

Task<> DesktopImplementation::Init() {
    Log::Info("[MV] Init");
    SetupLoginDays();
    RemoteConfig& config = RemoteConfig::Instance();
    AppVersion = config.fallbackAppVersion.empty() ? "debug" : config.fallbackAppVersion;
    AppId = config.appId;
    Log::Info("[MV] AppId=" + AppId + " AppVersion=" + AppVersion);
    OS.Set(RuntimeOS::Windows);
    DeviceLevel.Set(RuntimeDeviceLevel::Unknown);
    NetWorkType = RuntimeNetWorkType::Unknown;
    SceneId = "0";  // opened by itself
    co_await config.Load();
    OpenId.Set(PlayersId());
    SetSessionKey(LastingId("MV.SessionKey"));
    IsInitialized = true;
    co_await NextFrame();
}

void DesktopImplementation::ForgetPlayer() {
    Preferences::Device().DeleteAll();
    KeepSecret(playerKey, "");
}

Task<> DesktopImplementation::Login(bool forceLogin) {
    LoginLocally(forceLogin);
    co_await NextFrame();
}

// Nobody here passes words on to friends, so the player gets them to paste.
void DesktopImplementation::Share(std::string, std::string title, std::string, std::string, std::string,
                                  Handler onSuccess, Handler) {
    if (!title.empty()) SetClipboardData(title);
    if (onSuccess) onSuccess();
}

void DesktopImplementation::ShowToast(const std::string& message) {
    Log::Info("[MV] ShowToast: " + message);
    if (showToast) showToast(message);
}

void DesktopImplementation::ShowLoading(const std::string& title, bool) { Log::Info("[MV] ShowLoading: " + title); }
void DesktopImplementation::HideLoading() { Log::Info("[MV] HideLoading"); }

void DesktopImplementation::SetClipboardData(const std::string& text) {
    if (setClipboard) setClipboard(text);
}
std::string DesktopImplementation::GetClipboardData() { return getClipboard ? getClipboard() : ""; }

void DesktopImplementation::RequirePrivacyAuthorize(Handler onSuccess, Handler) {
    if (onSuccess) onSuccess();
}

void DesktopImplementation::ReportGameStart() { Log::Info("[MV] ReportGameStart"); }

// Nobody answers here. The player has at hand whose save it is about, and learns where to write if there is such a
// place. Where there is a support of its own, its page opens by itself.
void DesktopImplementation::OpenCustomerService(int) {
    Log::Info("[MV] OpenCustomerService");
    using Quillon::Distribution::Localization;
    const auto settings = Ravelok::GeneralSettings::GetConfig();
    const std::string& address = settings->supportLink;
    SetClipboardData(OpenId.Get());
    if (address.empty()) return ShowToast(Localization::GetTranslation("save_blocked_id_alone"));
    ShowToast(Format(Localization::GetTranslation("save_blocked_id_copied"), address));
    if (settings->enableSupport && openPage) openPage(address);
}

void DesktopImplementation::CheckFeedSubscribeStatus(int, BoolHandler, Handler) {
    Log::Info("[MV] CheckFeedSubscribeStatus.");
}
void DesktopImplementation::RequestFeedSubscribe(int, std::string, BoolHandler, Handler) {
    Log::Info("[MV] RequestFeedSubscribe.");
}

}  // namespace Mistvale::Impl
