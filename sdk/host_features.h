#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace Mistvale::Impl {

using Handler = std::function<void()>;
using BoolHandler = std::function<void(bool)>;

// What a host around the game may offer beside it: its sidebar, a shelf of favourites, a leaderboard, clubs. A desktop
// has no such host. Each wish becomes a line in the log, and whoever asks gets the answer with which the game goes on.
class HostFeatures {
public:
    virtual ~HostFeatures() = default;

    virtual void NavigateToSideBar();
    virtual bool IsSideBarUsable() { return true; }
    virtual void AddToDesktop();
    virtual bool HasAddedToDesktop() { return true; }
    virtual void AddToFavorite();
    virtual bool HasAddedToFavorite() { return true; }
    virtual void FollowOfficialAccount(Handler onSuccess, Handler onFail);
    virtual bool HasFollowedOfficialAccount() { return true; }

    virtual void ShowGameClubButton(int left, int top, int width, int height);
    virtual void HideGameClubButton();
    virtual void NavigateToGameCenter(const std::string& chInfo);
    virtual bool HasAddedGameCenter() { return true; }

    virtual void SetLeaderboardScore(int score, const std::string& name);
    virtual void ShowLeaderboard(int x, int y, int width, int height);
    virtual void HideLeaderboard();

    virtual void StartRecording();
    virtual void StopRecording();
    virtual void ShareRecording(Handler onSuccess, Handler onFail);
    float LastRecordingDuration = 0;  // seconds

    virtual void CheckSession(Handler onSuccess, Handler onFail);
    virtual void ReportGameAction(const std::string& actionCode);
    // What the player has reached, for the cards by which the host brings them back.
    virtual void StoreFeedData(int scene, const std::string& contentId, const std::string& timeStampMs);
    // The host's own, where the game has none. It gives a text back when the player confirms it.
    virtual void ShowKeyboard();
    virtual void HideKeyboard();
    virtual void OnKeyboardComplete(std::function<void(const std::string&)> onSuccess);
    // Brings the game back by itself after so many seconds.
    virtual void PullBack(float delaySeconds);

    // Short messages to the player, by their templates. One that was subscribed counts until the game is closed.
    // Whether the player wants them: one of them, or all.
    virtual bool SubscribeMessage(const std::vector<std::string>& templateIds, bool successWhenAllAccept);
    bool IsMessageSubscribed(const std::vector<std::string>& templateIds) const;

private:
    std::set<std::string> subscribedMessages;
};

}  // namespace Mistvale::Impl
