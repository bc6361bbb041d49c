#pragma once
#include <string>

#include "home/retention/leaderboard/weekly_leaderboard_list.h"

class Label;
class ProfileIcon;
class WLBPlayerItem;
class WLBRewardInfoItem;

// How the player stands against the rivals of this week, and what the ranks earn. While the
// player's own row is out of sight, a copy of it is pinned to the lower edge.
class WeeklyLeaderboardPanel : public WeeklyLeaderboardList {
public:
    // Set by the scene.
    Ref<Label> weekNumberField;
    Ref<WLBPlayerItem> playerItem;
    Ref<UiRect> playerShowcaseRect;  // holds the copy
    float hiddenYPos = -200, shownYPos = 0, showcaseTransitionDuration = 0.3f;
    Ref<ProfileIcon> profileIcon;
    Ref<Label> playerNameField, trophiesField, winsField, bestStreakField;
    std::vector<Ref<WLBRewardInfoItem>> rewardInfoItems;

    bool previousVisibilityState = true;

    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void OnFrame() override { ShowTimeLeft("wlb_timer", "<uppercase>"); }

    void SetPlayerInfo();
    void UpdateLeaderboardStandings();
    void SetRewardsInfo(int playersRank);
    void UpdatePlayerName(std::string newName);
    void UpdateProfileIcon();
    void OpenIconSelectionPanel();

    void OnScrollChanged();
    bool IsItemVisible(Ref<UiRect> item) const;
    void StartShowcaseMove(float targetY);

private:
    Routine MovePlayerShowcaseTo(float targetY);
    Ref<WLBPlayerItem> Showcase() const;
    void ShowShowcaseAt(float y);
    void ShowWeek();
    void ShowPlayerAt(int childIndex, int rank, int points);

    RoutineHandle showcaseMove;
};
