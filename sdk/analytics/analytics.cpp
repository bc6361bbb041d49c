#include "sdk/analytics/analytics.h"

#include "core/developer_rights.h"
#include "engine/app/application.h"
#include "engine/base/class_state.h"
#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/codec/hash.h"
#include "engine/data/preferences.h"
#include "engine/net/web.h"
#include "engine/object/scene.h"
#include "sdk/analytics/duration_reporter.h"
#include "sdk/analytics/first_revenue.h"
#include "sdk/analytics/remote_message_queue.h"
#include "sdk/analytics/tracking.h"
#include "sdk/http.h"
#include "sdk/lasting_id.h"
#include "sdk/mv.h"
#include "sdk/remote_config.h"

namespace Mistvale {
namespace {

using GravityEngine::Gravity;

constexpr const char* sdkVersion = "1.0.0";

// As the queue keeps it.
struct AnalyticEvent {
    std::string name, data;
    int64_t createdAt = 0;  // seconds since 1970

    static void Fields(auto& field) {
        using E = AnalyticEvent;
        field("name", &E::name)("data", &E::data)("createdAt", &E::createdAt);
    }
};

int64_t GetTimestamp() { return int64_t(DeviceClock::UtcNow().ToUnix()); }

const char* NameOf(RuntimeOS os) {
    static constexpr const char* names[] = {"unknown", "android", "ios", "windows", "mac"};
    return names[size_t(os)];
}

// By which of the host's scenes the game was ever opened here.
std::string SceneIds(const std::string& latest) {
    constexpr const char* key = "Analytics.SceneIds";
    std::string all = Preferences::Device().GetString(key);
    if (all.find(latest) != std::string::npos) return all;
    all += (all.empty() ? "" : ",") + latest;
    Preferences::Device().SetString(key, all);
    return all;
}

// Known keys keep their place.
template <class Value>
void Put(std::vector<std::pair<std::string, Value>>& all, const std::string& key, const Value& value) {
    auto known = std::find_if(all.begin(), all.end(), [&](const auto& one) { return one.first == key; });
    if (known == all.end())
        all.emplace_back(key, value);
    else
        known->second = value;
}

}  // namespace

struct Analytics::State {
    bool isInitialized = false, isTracking = false, isDebugging = false;
    bool logChineseEventName = true, logEnglishEventName = false;
    Ref<RemoteMessageQueue> queue;
    std::vector<std::pair<std::string, std::string>> baseParams;  // of every request
    Properties superProperties;
};

Analytics::State& Analytics::Now() {
    static ClassState<State> state;
    return *state;
}

void Analytics::Init() {
    State& state = Now();
    if (std::exchange(state.isInitialized, true)) return;
    const RemoteConfig& config = RemoteConfig::Instance();
    Impl::AbstractImplementation& platform = MV::Platform();
    state.isTracking = config.enableAliyunTrack;
    IAA::Tracking::HandleTrackingParams();
    if (HasDeveloperRights()) IAA::Tracking::Init();
    SetBaseParams();
    UpdateGravitySuperProperties("login_days", platform.LoginDays + 1);

    auto reporter = SceneObject::Create("Analytics");
    Scene::KeepThroughLoads(reporter);
    state.queue = reporter->Add<RemoteMessageQueue>();
    state.queue->minLevel = config.logLevel;
    state.queue->isPersisted = !platform.IsFromFeed;
    state.queue->Open("[Analytics]", Send);
    // Who only plays on a card of the host's feed is not heard of before they enter the game.
    if (!platform.IsOnFeedCard()) state.queue->StartSending();
    platform.IsFeedEnterGame.OnEnter(state.queue, [queue = state.queue] { queue->StartSending(); });
    platform.IsFromDesktop.OnEnter(state.queue, LogDesktopEnter);
    platform.IsFromFavorite.OnEnter(state.queue, LogFavoriteEnter);
    platform.IsOfficialAccountJustFollowed.OnEnter(state.queue, LogFollowComplete);
    reporter->Add<DurationReporter>();
    Application::onPaused.Add(state.queue, FirstRevenue::OnPaused);
    LogStart();
}

void Analytics::SetBaseParams() {
    Impl::AbstractImplementation& platform = MV::Platform();
    Now().baseParams = {{"sdkVer", sdkVersion},
                        {"appid", platform.AppId},
                        {"cversion", platform.AppVersion},
                        {"appVersion", platform.AppVersion},
                        {"playerId", LastingId("Analytics.PlayerId")},
                        {"sessionId", NewGuid()},
                        {"loginDays", std::to_string(platform.LoginDays + 1)},
                        {"os", NameOf(platform.OS.Get())},
                        {"sceneIds", SceneIds(platform.SceneId)},
                        {"openId", platform.OpenId.Get()}};
    onBaseUrlChange();
    // These come later, or never.
    platform.MistId.OnGet([] {
        SetBaseParam("channel", MV::Platform().MistId.Get());
        SetBaseParam("mistId", MV::Platform().MistId.Get());
    });
    platform.ClickId.OnGet([] { SetBaseParam("clickId", MV::Platform().ClickId.Get()); });
    platform.UnionId.OnGet([] { SetBaseParam("unionId", MV::Platform().UnionId.Get()); });
    platform.Aid.OnGet([] { SetBaseParam("aid", MV::Platform().Aid.Get()); });
    platform.UserSource.OnGet([] {
        const bool isBrought = MV::Platform().UserSource.Get() == UserSourceEnum::Advertisement;
        SetBaseParam("engine", isBrought ? "zt" : "na");
    });
}

void Analytics::SetBaseParam(const std::string& key, const std::string& value) {
    Put(Now().baseParams, key, value);
    onBaseUrlChange();
}

void Analytics::EnableEventNames(bool chinese, bool english) {
    Now().logChineseEventName = chinese;
    Now().logEnglishEventName = english;
}

void Analytics::SetLogLevel(int level) {
    if (Now().queue) Now().queue->minLevel = level;
}

std::string Analytics::BaseUrl() {
    std::string url = RemoteConfig::Instance().LogStoreUrl() + "?version=1.4.0&APIVersion=0.6.0";
    for (const auto& [key, value] : Now().baseParams) url += "&" + key + "=" + Web::Escape(value);
    return url;
}

void Analytics::EnableDebugging(bool isOn) {
    Now().isDebugging = isOn;
    if (Now().queue) Now().queue->isDebugging = isOn;
}

void Analytics::LogEvent(const Names& names, const Properties& data) { LogEvent(names, data, data); }

void Analytics::LogEvent(const Names& names, const Properties& data, const Properties& englishData) {
    auto textOf = [](const Properties& properties) { return properties.empty() ? "" : Json(properties).Text(); };
    if (Now().logChineseEventName) Enqueue(names.chinese, textOf(data));
    if (Now().logEnglishEventName) Enqueue(names.english, textOf(englishData));
}

void Analytics::Enqueue(const std::string& name, const std::string& data, int level) {
    const State& state = Now();
    if (state.isDebugging) Log::Info("[Analytics] LogEvent " + name + " " + data);
    if (state.isTracking && state.queue) state.queue->Enqueue(ToText(AnalyticEvent{name, data, GetTimestamp()}), level);
}

Task<bool> Analytics::Send(std::string message) {
    AnalyticEvent event;
    try {
        event = FromText<AnalyticEvent>(message);
    } catch (const JsonError& e) {
        Log::Warning(std::string("[Analytics] An unreadable event is passed over: ") + e.what());
        co_return true;
    }
    auto reply =
        co_await Http::Get<std::string>(BaseUrl() + Format("&createdAt={0}&event={1}&data={2}", event.createdAt,
                                                           Web::Escape(event.name), Web::Escape(event.data)));
    if (reply.error) Log::Warning("[Analytics] Failed to send: " + *reply.error);
    co_return !reply.error;
}

void Analytics::LogSessionDuration() {
    const std::string length = Format("{0:F2}", Time::UnscaledNow());
    if (Now().logChineseEventName) Send(ToText(AnalyticEvent{"时长", length, GetTimestamp()}));
    if (Now().logEnglishEventName) Enqueue("session-duration", Json(Properties{{"label", length}}).Text(), 0);
}

void Analytics::LogGravityEvent(const std::string& eventName, const Properties& properties) {
    if (Now().isDebugging) Log::Info("[Analytics] LogEvent " + eventName + " " + Json(properties).Text());
    Gravity::TrackCustomEvent(eventName, properties);
}

void Analytics::UpdateGravitySuperProperties(const std::string& key, const Json& value) {
    Properties& all = Now().superProperties;
    Put(all, key, value);
    Gravity::SetSuperProperties(all);
}

}  // namespace Mistvale
