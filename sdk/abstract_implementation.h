#pragma once
#include <map>

#include "core/developer_rights.h"
#include "engine/base/date_time.h"
#include "engine/base/enum_names.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/object/task.h"
#include "sdk/entrance.h"
#include "sdk/host_features.h"
#include "sdk/runtime.h"

namespace Mistvale::Impl {

// A value that may come later than those who ask for it: who asks in time hears every change,
// who asks late is told at once.
template <class T>
class Awaited {
public:
    explicit Awaited(const char* name) : name(name) {}
    const T& Get() const { return value; }
    void Set(T newValue) {
        value = std::move(newValue);
        if constexpr (std::is_enum_v<T>)
            Log::Info(Format("[MV] Set{0}: {1}", name, ::NameOf(value)));
        else
            Log::Info(Format("[MV] Set{0}: {1}", name, value));
        auto snapshot = handlers;
        for (const Handler& handler : snapshot) handler();
    }
    void OnGet(Handler handler) {
        if (value != T{})
            handler();
        else
            handlers.push_back(std::move(handler));
    }

private:
    const char* name;
    T value{};
    std::vector<Handler> handlers;
};

// The platform that the game runs on, behind the facade MV: who plays, on what, and what the
// host can do. What is the same on every host stands here.
class AbstractImplementation : public HostFeatures {
public:
    RuntimeHost Host = RuntimeHost::Debugging;
    RuntimeEnv Env = HasDeveloperRights() ? RuntimeEnv::Develop : RuntimeEnv::Release;
    RuntimeNetWorkType NetWorkType = RuntimeNetWorkType::Wifi;
    Awaited<RuntimeOS> OS{"OS"};
    Awaited<RuntimeDeviceLevel> DeviceLevel{"DeviceLevel"};
    Awaited<UserSourceEnum> UserSource{"UserSource"};
    Awaited<std::string> OpenId{"OpenId"}, UnionId{"UnionId"}, MistId{"MistId"}, ClickId{"ClickId"}, Aid{"Aid"};
    // The advertisement that has brought the player, and the click on it.
    void SetMistId(const std::string& id);
    void SetClickId(const std::string& id);
    // What opens the data that the host keeps locked. Listeners hear of each new one, and end with their owner.
    void SetSessionKey(const std::string& key);
    template <class Owner>
    void OnGetSessionKey(Owner owner, std::function<void(const std::string&)> handler) {
        gotSessionKey.Add(owner, std::move(handler));
    }
    void OffGetSessionKey(const Referable* owner) { gotSessionKey.RemoveAllOf(owner); }
    std::string AppId, AppVersion, BaseLibraryVersion, SessionKey, SceneId;
    bool IsInitialized = false;
    bool IsLoggedIn() const { return !OpenId.Get().empty(); }
    DateTime FirstLoginDay;
    int64_t LoginDays = 0;
    int DailyShareCount = 0, LifeTimeShareCount = 0;
    // From which of the host's surfaces the game was opened. Whoever comes from a card of the feed first plays on it,
    // and enters the game later.
    Entrance IsFromShare, IsFromSidebar, IsFromDesktop, IsFromFavorite, IsFromGameCenter, IsFromFeed, IsFeedEnterGame;
    Entrance IsOfficialAccountJustFollowed;
    bool IsOnFeedCard() const { return IsFromFeed && !IsFeedEnterGame; }
    std::map<std::string, std::string> FromShareQuery;                      // what the share has said
    FeedChannelSceneEnum FeedChannelScene = FeedChannelSceneEnum::NewUser;  // what the feed's card was about
    // Whether the advertiser knows that the player has come, and that they have stayed.
    bool IsActivationReported = false, IsConversionReported = false;

    // Ends with IsInitialized set.
    virtual Task<> Init() = 0;
    virtual Task<> Login(bool forceLogin) = 0;
    virtual void Share(std::string templateId, std::string title, std::string desc, std::string imageUrl,
                       std::string query, Handler onSuccess, Handler onFail) = 0;
    virtual void ShowToast(const std::string& message) = 0;
    virtual void ShowLoading(const std::string& title, bool mask) = 0;
    virtual void HideLoading() = 0;
    virtual void VibrateShort() = 0;
    virtual void VibrateLong() = 0;
    virtual void SetClipboardData(const std::string& text) = 0;
    virtual std::string GetClipboardData() = 0;
    virtual void RequirePrivacyAuthorize(Handler onSuccess, Handler onFail) = 0;
    virtual void ReportGameStart() = 0;
    virtual void OpenCustomerService(int type) = 0;
    virtual void CheckFeedSubscribeStatus(int scene, BoolHandler onSuccess, Handler onFail) = 0;
    virtual void RequestFeedSubscribe(int scene, std::string contentId, BoolHandler onSuccess, Handler onFail) = 0;

    // How long ago the game first ran here; both days are remembered on the device.
    void SetupLoginDays();

    // The player's group in each of the service's experiments. Once the request has ended,
    // however it ended, GetABTest answers; 0 stands for no group.
    Task<> LoadABGroup(std::vector<std::string> keys);
    Task<int> GetABTest(std::string key);
    Task<bool> GetShareCount();
    // Somebody has come by a friend's share, which names the friend: {"from":"…"}. One's own doesn't count.
    Task<> ReportEnterFromShare(std::string shareQuery);

protected:
    // Knows the player of earlier times again. Not when the settings forbid it, nor before all was reported of them.
    bool LoginLocally(bool forceLoginOnce);

private:
    struct ABGroup {
        std::string key;
        int abTest = 0;
        static void Fields(auto& field) { field("key", &ABGroup::key)("abTest", &ABGroup::abTest); }
    };
    struct ABGroupResponse;
    struct ShareCountResponse;
    struct ShareQuery;

    Event<const std::string&> gotSessionKey;
    std::vector<ABGroup> groups;
    bool areGroupsLoaded = false;
};

}  // namespace Mistvale::Impl
