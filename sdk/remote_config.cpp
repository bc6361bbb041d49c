#include "sdk/remote_config.h"

#include <charconv>

#include "engine/base/class_state.h"
#include "engine/base/enum_names.h"
#include "engine/base/format.h"
#include "engine/base/letters.h"
#include "engine/base/log.h"
#include "engine/data/assets.h"
#include "sdk/analytics/analytics.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/runtime.h"

namespace Mistvale {
namespace {

ClassState<std::shared_ptr<RemoteConfig>> instance;
const Http::Headers uncached = {{"cache-control", "no-cache"}};

// The whole text as a number, blanks around it aside.
template <class Number>
Number Parse(const std::string& text, Number absent) {
    size_t first = text.find_first_not_of(' '), last = text.find_last_not_of(' ');
    if (first == std::string::npos) return absent;
    if (text[first] == '+') ++first;
    const char* end = text.data() + last + 1;
    Number number{};
    auto read = std::from_chars(text.data() + first, end, number);
    return read.ec == std::errc() && read.ptr == end ? number : absent;
}

}  // namespace

void RemoteConfig::Check() const { OwnFiles::ExpectSome(appId, "appId"); }

RemoteConfig& RemoteConfig::Instance() {
    if (!*instance) {
        auto shipped = Assets<RemoteConfig>::Load("config/remote_config");
        *instance = shipped ? std::make_shared<RemoteConfig>(*shipped) : std::make_shared<RemoteConfig>();
    }
    return **instance;
}

const std::string* RemoteConfig::FindCustom(std::string_view key) const {
    for (const CustomData& custom : customData)
        if (custom.key == key) return &custom.value;
    return nullptr;
}

std::string RemoteConfig::GetCustomString(std::string_view key, std::string_view absent) const {
    if (const std::string* found = FindCustom(key)) return *found;
    Log::Info("[RemoteConfig] Custom data not found: " + std::string(key));
    return std::string(absent);
}

int RemoteConfig::GetCustomInt(std::string_view key, int absent) const { return Parse(GetCustomString(key), absent); }
int64_t RemoteConfig::GetCustomLong(std::string_view key, int64_t absent) const {
    return Parse(GetCustomString(key), absent);
}
float RemoteConfig::GetCustomFloat(std::string_view key, float absent) const {
    return Parse(GetCustomString(key), absent);
}

bool RemoteConfig::GetCustomBool(std::string_view key, bool absent) const {
    if (!HasCustomData(key)) return absent;
    const std::string text = ToLower(GetCustomString(key));
    return text == "1" || text == "true";
}

std::string RemoteConfig::LogStoreUrl() const {
    const auto group = ValueCalled<ProjectGroup>(projectGroup).value_or(ProjectGroup::Unknown);
    return group < ProjectGroup::DevOnly ? Endpoints::LogStore() : Endpoints::TestLogStore();
}

std::string RemoteConfig::CdnUrl() const { return Endpoints::RemoteConfig(appId).front(); }

Task<bool> RemoteConfig::Load() {
    int passes = autoRetryCount > 0 ? autoRetryCount : 3;
    for (int pass = 1; !co_await LoadOnce(); ++pass) {
        if (!forceLoadRemote) {
            Log::Warning("[RemoteConfig] Using local default values.");
            Analytics::LogRemoteConfigLoadFail();
            co_return false;
        }
        co_await RealSeconds(1);
        if (pass % passes != 0) continue;
        Log::Warning("[RemoteConfig] The game waits for its configuration.");
        if (!LoadFailSuspend) continue;
        reLoadRemoteContinue = false;
        LoadFailSuspend(*this);
        co_await Until([this] { return reLoadRemoteContinue; });
    }
    Analytics::LogRemoteConfigLoadComplete();
    co_return true;
}

Task<bool> RemoteConfig::LoadOnce() {
    std::vector<std::string> urls = Endpoints::RemoteConfig(appId);
    for (const std::string& url : urls)
        if (co_await LoadFrom(url)) co_return true;
    co_return false;
}

Task<bool> RemoteConfig::LoadFrom(std::string url) {
    Log::Info("[RemoteConfig] Load: " + url);
    Http::Options options{.timeout = 5};
    auto reply = co_await Http::Get<std::string>(url, uncached, options);
    if (reply.error || reply.statusCode != 200 || !reply.data) {
        Log::Info(Format("[RemoteConfig] Failed to load RemoteConfig from {0}: {1}", url,
                         reply.error.value_or(std::to_string(reply.statusCode))));
        co_return false;
    }
    Apply(*reply.data);
    co_return true;
}

void RemoteConfig::Apply(const std::string& text) {
    try {
        Json json = Json::Parse(text);
        RemoteConfig copy;
        copy.adIdConfig = adIdConfig;
        copy.shareTemplateIds = shareTemplateIds;
        copy.shareTitles = shareTitles;
        copy.shareImageUrls = shareImageUrls;
        // New videos don't go by the old labels.
        const Json* ads = json.Find("adIdConfig");
        if (ads && ads->Find("rewardedVideoAdIds")) copy.adIdConfig.rewardedVideoAdConfigs.clear();
        FromJson(json, copy);
        copy.projectGroup = projectGroup;
        copy.forceLoadRemote = forceLoadRemote;
        copy.autoRetryCount = autoRetryCount;
        if (copy.exchangeRate <= 0) copy.exchangeRate = 100;
        auto& videos = copy.adIdConfig.rewardedVideoAdConfigs;
        if (videos.empty())
            for (const std::string& id : copy.adIdConfig.rewardedVideoAdIds)
                videos.push_back({Format("video{0}", videos.size()), id});
        *this = std::move(copy);
        Log::Info("[RemoteConfig] RemoteConfig loaded");
    } catch (const std::exception& e) {
        Log::Warning(Format("[RemoteConfig] Failed to deserialize data: {0}", e.what()));
        Log::Warning("[RemoteConfig] Using local default values.");
    }
}

}  // namespace Mistvale
