#pragma once
#include <string>

#include "engine/data/record.h"
#include "engine/object/event.h"
#include "engine/object/task.h"
#include "sdk/analytics/gravity.h"

namespace Mistvale {

namespace IAP {
struct Order;
}

// What the makers want to know about how the game is played. Each event goes to their log
// store, one request at a time, through a queue that outlives the game. An event holds ids,
// names of the game's own and numbers: never a key, and never what the player has typed.
//
//     Analytics::LogUserGuide("first shot", 3);
//
// Most events have a Chinese and an English name. Which of them are sent can be switched.
class Analytics {
public:
    using Properties = Json::Object;

    // Once the SDK has started. Events before that go nowhere.
    static void Init();

    static void EnableEventNames(bool chinese, bool english);
    // What matters less than this is not sent.
    static void SetLogLevel(int level);
    // With which every request begins: where it goes, and who plays.
    static std::string BaseUrl();
    static inline Event<> onBaseUrlChange;  // more has become known of who plays
    // Events are also written to the log.
    static void EnableDebugging(bool isOn = true);

    // The way through the game.
    static void LogGameStart();
    static void LogKeyBehaviour();
    static void LogUserGuide(const std::string& label, int step);
    static void LogLevelStart(int level);
    static void LogLevelQuit(int level);
    static void LogLevelComplete(int level);
    static void LogLevelFail(int level);
    static void LogLevelRevive(int level);
    static void LogLevelRestart(int level);
    static void LogLevelUseBooster(const std::string& label, int level);
    static void LogLevel(const std::string& label, int level);
    static void LogUIClick(const std::string& label);
    static void LogPlayTime(int duration);  // seconds
    // Sent past the queue: there is no later for it.
    static void LogSessionDuration();

    // Signing in, and the settings of the service.
    static void LogLoginRequest();
    static void LogLoginComplete(const std::string& data);
    static void LogLoginFail(const std::string& serverResponse);
    static void LogDuplicatedUser(int count);
    static void LogTrackingSend(const std::string& eventType);
    static void LogTrackingResponse(const std::string& eventType);
    static void LogRemoteConfigLoadComplete();
    static void LogRemoteConfigLoadFail();

    // Videos.
    static void LogRvRequest(const std::string& label);
    static void LogRvShow(const std::string& label);
    static void LogRvComplete(const std::string& label);
    static void LogRvError(const std::string& label, int errCode);
    static void LogInterstitialShow(const std::string& label);
    static void LogInterstitialClose(const std::string& label);
    static void LogInterstitialError(const std::string& label, int errCode);

    // Purchases for money.
    static void LogPurchaseRequest(const std::string& label);
    static void LogPurchaseSuccess(const IAP::Order& order);

    static void LogShareRequest(const std::string& label);
    static void LogShareComplete(const std::string& label);
    // By which of the host's ways the player has come.
    static void LogDesktopEnter();
    static void LogFavoriteEnter();
    static void LogFollowComplete();

    // Nobody hears these as long as no vendor is attached. For an event of the game's own add a method above.
    static void LogGravityEvent(const std::string& eventName, const Properties& properties = {});
    static void UpdateGravitySuperProperties(const std::string& key, const Json& value);
    static void LogUtilities(const std::string& utilities, const std::string& type);

private:
    struct State;
    static State& Now();
    // An event by its two names.
    struct Names {
        std::string chinese, english;
    };
    static constexpr int VeryHighLevel = 1000;

    static void SetBaseParams();
    static void SetBaseParam(const std::string& key, const std::string& value);
    static void LogStart();
    static void LogLoginDays();
    static void LogEvent(const Names& names, const Properties& data = {});
    static void LogEvent(const Names& names, const Properties& data, const Properties& englishData);
    static void LogLevelEnd(const Names& names, int level);
    static void LogAd(const char* type, const std::string& label, const char* adType, int errCode = 0);
    static void Enqueue(const std::string& name, const std::string& data, int level = VeryHighLevel);
    // False when the log store can't be reached.
    static Task<bool> Send(std::string message);
};

}  // namespace Mistvale
