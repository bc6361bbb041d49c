#pragma once
#include "engine/motion/sequence.h"
#include "home/retention/leaderboard/weekly_leaderboard_list.h"

class Label;
class WLBPlayerItem;
class WLBRewardInfoItem;

// Shows after a won battle what the new point has changed. When it has moved the player up, their
// row lifts off its old place, the list rolls by below it, and it drops into its new place;
// rewards that it passes light up. Otherwise the points alone go up by one.
class AnimatedWeeklyLeaderboardPanel : public WeeklyLeaderboardList {
public:
    // Set by the scene.
    Ref<UiRect> background;
    Ref<SceneObject> clickBlockerGO, closeIcon;
    Ref<Label> botPartField;
    std::vector<Ref<WLBRewardInfoItem>> rewardInfoItems;
    Ref<WLBPlayerItem> newPositionPlayerItem, oldPositionPlayerItem;  // in the list
    Ref<WLBPlayerItem> animatedPlayerItem;                            // flies above it
    float oldPlayerItemExpandedHeight = 120, oldPlayerItemShrinkDuration = 0.05f;
    float scrollDistanceThreshold = 1500;  // from here on the way takes its longest time
    float milestoneZonePixels = 200;       // within which the list rolls slowly past a reward
    Ease debugEase = Ease::OutBack;

    bool isInited = false;

    void Init() override;
    void OnDemandInit();
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void OnFrame() override { ShowTimeLeft("wlb_animated_timer"); }
    void ForceClose();

    void ToggleBlocker(bool toggle) { clickBlockerGO->SetActive(toggle); }
    void EnableScrollRect(bool enable) { scrollRect->followsTouch = enable; }
    void ToggleBetweenCalculatingAndClose(bool isCalculating);
    void UpdateLeaderboardStandings();
    void SetRewardMilestones(int playersRankBefore);

    void AnimatePlayerRankChange(Ref<WLBPlayerItem> playerItemOld, Ref<WLBPlayerItem> playerItemNew);
    void ShowPointsChange();
    void ShrinkOldPlayerItem(Ref<WLBPlayerItem> playerItemOld);
    Sequence CreateMilestoneAwareScrollTween(Ref<WLBPlayerItem> playerItemOld, Ref<WLBPlayerItem> playerItemNew,
                                             float baseDuration, Ease defaultEase);
    std::vector<Ref<UiRect>> GetMilestonesBetween(Ref<UiRect> from, Ref<UiRect> to) const;
    void TriggerMilestoneCenter(Ref<UiRect> milestoneRT);
    float GetCenteredNormalizedY(Ref<UiRect> rt) const { return CalculateFocusedScrollPosition(rt, false).y; }
    static Rect GetWorldRect(Ref<UiRect> rt);

private:
    Routine FlyToNewRank(Ref<WLBPlayerItem> playerItemOld, Ref<WLBPlayerItem> playerItemNew);
    Routine BumpPoints();
    void WatchMilestones();
    float ScrollY() const { return scrollRect->NormalizedPosition().y; }
    void ScrollTo(float y) { scrollRect->SetNormalizedPosition({0, y}); }

    // A divider that the list rolls past, and where the list stands when it is in the middle.
    struct Passed {
        Ref<UiRect> milestone;
        float position;
        bool isPassed = false;
    };
    std::vector<Passed> watched;
    float previousScroll = 0;
    bool movesUp = true;
};
