/*
 * Holds what is the same on every host: remembering the player and their first day on the device,
 * and asking the service for experiment groups and share counts. Local login and the setters put
 * values into awaited fields, whose listeners run at once, inside the call. The requests are
 * coroutines that use the open id, so they belong after login, and the group request also sends
 * the login days, which SetupLoginDays must have counted before. A failed request is logged and
 * leaves the earlier values in place.
 */
#include "sdk/abstract_implementation.h"

#include <algorithm>

#include "engine/base/device_clock.h"
#include "engine/data/preferences.h"
#include "engine/net/web.h"
#include "sdk/analytics/analytics.h"
#include "sdk/api_response.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/remote_config.h"

namespace Mistvale::Impl {
namespace {

// These spellings are what devices have stored. Under another one the saved day would not be
// found, and the count would start again.
constexpr const char* firstDayKey = "MV.FistLoginDay";
constexpr const char* lastDayKey = "MV.LastLoginDay";
constexpr const char* olderFirstDayKey = "Analytics.FistLoginDay";

// A date alone; none for a text that is no date.
DateTime ReadDay(const std::string& text) {
    // A text that can't be read becomes an empty date, which SetupLoginDays takes as a sign to try
    // the next source.
    try {
        return DateTime::FromIso(text).Date();
    } catch (const std::exception&) {
        return {};
    }
}

std::string DayText(DateTime day) { return day.Text("yyyy-MM-dd"); }

// Earlier versions kept seconds since 1970. Their days began eight hours ahead of UTC.
DateTime TakeOlderFirstDay() {
    Preferences& device = Preferences::Device();
    std::string seconds = device.GetString(olderFirstDayKey);
    if (seconds.empty()) return {};
    // The old entry is read only once. From then on the day lives under the new key, where
    // SetupLoginDays writes it straight away.
    device.Delete(olderFirstDayKey);
    // 28800 seconds are the eight hours. A first start at 20:00 UTC therefore counts for the
    // following day.
    return DateTime::FromUnix(std::atof(seconds.c_str()) + 28800).Date();
}

}  // namespace

struct AbstractImplementation::ABGroupResponse {
    std::vector<ABGroup> group;
    static void Fields(auto& field) { field("group", &ABGroupResponse::group); }
};

struct AbstractImplementation::ShareQuery {
    std::string from;  // the friend's open id
    static void Fields(auto& field) { field("from", &ShareQuery::from); }
};

struct AbstractImplementation::ShareCountResponse {
    int daily = 0, lifeTime = 0;
    static void Fields(auto& field) {
        field("daily", &ShareCountResponse::daily)("lifeTime", &ShareCountResponse::lifeTime);
    }
};

void AbstractImplementation::SetMistId(const std::string& id) {
    // Stored before it is announced, so a listener that looks on the device finds the new value.
    Preferences::Device().SetString("IAA.Trakcing.MistId", id);
    MistId.Set(id);
}

void AbstractImplementation::SetClickId(const std::string& id) {
    Preferences::Device().SetString("IAA.Trakcing.ClickId", id);
    ClickId.Set(id);
}

// The key itself is nobody's business.
void AbstractImplementation::SetSessionKey(const std::string& key) {
    Log::Info("[MV] SetSessionKey");
    // Set before the event, so listeners that read the field instead of the argument see the same
    // key.
    SessionKey = key;
    gotSessionKey(key);
}

// When forced, it returns before anything is read, and the two report flags stay as they were.
// Otherwise they are filled from the device even if the answer is false, so the caller can still
// see what remains to be reported.
bool AbstractImplementation::LoginLocally(bool forceLoginOnce) {
    Preferences& device = Preferences::Device();
    const bool isForced = forceLoginOnce || RemoteConfig::Instance().forceLogin;
    Log::Info(Format("[MV] LoginLocally: ForceLogin = {0}", isForced));
    if (isForced) return false;
    IsActivationReported = device.GetInt("MV.IsActiveReported") == 1;
    IsConversionReported = device.GetInt("MV.IsConversionReported") == 1;
    const std::string openId = device.GetString("MV.OpenId");
    if (!IsActivationReported || !IsConversionReported || openId.empty()) return false;
    Log::Info("[MV] The player is known from earlier times.");
    Analytics::LogLoginComplete("local");
    // From here on IsLoggedIn is true, and those who waited for the id run right now. The session
    // key follows only afterwards, so they can't count on it yet.
    OpenId.Set(openId);
    SetSessionKey(device.GetString("MV.SessionKey"));
    return true;
}

// The first day comes from the current key, else from the older one, else it is today, and is then
// written back so that later starts find it. The first day itself counts as 0: begun on the 1st,
// the 4th gives 3.
void AbstractImplementation::SetupLoginDays() {
    Preferences& device = Preferences::Device();
    DateTime today = DeviceClock::Now().Date();
    FirstLoginDay = ReadDay(device.GetString(firstDayKey));
    if (FirstLoginDay.IsNone()) FirstLoginDay = TakeOlderFirstDay();
    if (FirstLoginDay.IsNone()) FirstLoginDay = today;
    device.SetString(firstDayKey, DayText(FirstLoginDay));
    // Whoever sets the clock back has not played for less than no time.
    LoginDays = std::max<int64_t>((today - FirstLoginDay).Days(), 0);
    // Logged before the last day is overwritten, so the line shows the day of the previous start.
    Log::Info(
        Format("[MV] SetupLoginDays: {0} {1} {2}", DayText(FirstLoginDay), LoginDays, device.GetString(lastDayKey)));
    device.SetString(lastDayKey, DayText(today));
}

// The object must outlive the request, as its fields are written after the wait.
Task<> AbstractImplementation::LoadABGroup(std::vector<std::string> keys) {
    if (!keys.empty() && IsLoggedIn()) {
        std::string list;
        // Each key is escaped by itself, so the commas put between them remain separators.
        for (const std::string& key : keys) list += (list.empty() ? "" : ",") + Web::Escape(key);
        std::string url = Endpoints::Base() +
                          Format("/game/misc/api/app-group/player-group?appId={0}&openId={1}&keyList={2}&loginDays={3}",
                                 Web::Escape(AppId), Web::Escape(OpenId.Get()), list, LoginDays);
        Http::Options options{.timeout = 5};
        auto reply = co_await Http::Get<ApiResponse<ABGroupResponse>>(url, Http::HeadersJson, options);
        if (reply.error || !reply.data || reply.data->errCode != 0)
            Log::Warning(Format("[MV] Failed to get ABGroup from server: {0}",
                                reply.error.value_or(reply.data ? reply.data->errMsg : "")));
        else if (reply.data->data && !reply.data->data->group.empty())
            groups = reply.data->data->group;
        // This also runs after a failed or empty answer. Groups from an earlier call are then
        // still here and are passed to analytics again.
        for (const ABGroup& group : groups) {
            Log::Info(Format("[MV] Get abGroup from server: {0} = {1}", group.key, group.abTest));
            Analytics::UpdateGravitySuperProperties(group.key, group.abTest);
        }
    }
    // Outside the condition on purpose: with no keys, without login or after an error, GetABTest
    // would otherwise wait forever.
    areGroupsLoaded = true;
}

Task<int> AbstractImplementation::GetABTest(std::string key) {
    // Waits without a time limit, so LoadABGroup has to be called at some point. If a key occurs
    // twice, the first entry wins.
    co_await Until([this] { return areGroupsLoaded; });
    for (const ABGroup& group : groups)
        if (group.key == key) co_return group.abTest;
    co_return 0;
}

Task<> AbstractImplementation::ReportEnterFromShare(std::string shareQuery) {
    std::string from;
    try {
        from = FromText<ShareQuery>(shareQuery).from;
    } catch (const JsonError&) {
        co_return Log::Info("[MV] Bad share query: " + shareQuery);
    }
    // The comparison needs the open id, so the player must be logged in for their own share to be
    // recognised.
    if (from == OpenId.Get()) co_return Log::Info("[MV] This share is the player's own, doing nothing.");
    const std::string body = Json(Json::Object{{"appId", AppId}, {"openId", OpenId.Get()}, {"from", from}}).Text();
    auto reply = co_await Http::Post<ApiResponse<Json>>(Endpoints::Base() + "/share-count", Http::HeadersJson, body);
    if (reply.error || !reply.data || reply.data->errCode != 0)
        Log::Warning(Format("[MV] Failed to report share enter: {0}, {1}", from, reply.error.value_or("refused")));
    else
        Log::Info("[MV] Share enter reported: " + from);
}

Task<bool> AbstractImplementation::GetShareCount() {
    std::string url =
        Endpoints::Base() + Format("/share-count?appId={0}&openId={1}", Web::Escape(AppId), Web::Escape(OpenId.Get()));
    auto reply = co_await Http::Get<ApiResponse<ShareCountResponse>>(url);
    // Here the data itself is required as well, since the counts are read from it. Both are set
    // together or not at all, and false tells the caller that they are still the old ones.
    if (reply.error || !reply.data || reply.data->errCode != 0 || !reply.data->data) {
        Log::Warning("[MV] Failed to get share count: " + reply.error.value_or(""));
        co_return false;
    }
    DailyShareCount = reply.data->data->daily;
    LifeTimeShareCount = reply.data->data->lifeTime;
    co_return true;
}

}  // namespace Mistvale::Impl
