#pragma once

#include "engine/ui/controls.h"
#include "home/progression/arenas/arena_progress_point.h"
#include "home/progression/arenas/arena_unlock.h"
#include "player/arenas/arena_progress_conclusion_data.h"

struct ArenaData;

// How far the player has come in the arena, in the menu: the trophies on their bar, the next reward on
// the way, and what waits at its end. After a battle it counts on from where the player stood.
class MenuArenaProgressTracker : public Component {
public:
    // Set by the scene.
    Ref<Label> arenaNumberField, trophiesAmountField;
    Ref<UiRect> finalRewardCloudRect;
    Ref<ArenaUnlockDisplay> finalReward;
    Ref<UiParticles> wildCardsPI;
    Ref<SceneObject> finalRewardCollectedGO, infinityGO;
    Ref<Slider> progressSlider;
    Vec2 shownHiddenYPos{36, -400};
    Ref<SceneObject> arenaPolygonGO, colosseumImageGO, torchImageGO;
    Ref<UiRect> trackRect;
    std::vector<Ref<ArenaProgressPoint>> progressPoints;

    void SetData(bool hasCompletedLevel);
    void SetData(const ArenaProgressConclusionData& apcd);
    void AnimateProgression(const ArenaProgressConclusionData& apcd, float duration);
    bool IsCounting() const { return counting.IsRunning(); }
    // How full the bar of the last arena is, which has no end.
    static float CalculateFinalArenaProgress(int currentTrophies, int trophiesGainedPerWin, int startingTrophies);
    static float ProgressOf(const ArenaData& arena, int trophies);
    void SetRewardsData(const ArenaData& arenaData);
    void ShowNextReward(const ArenaReward* reward);
    void SwitchArena();

    void OpenArenaProgressionPanelAtCurrentProgress() { OpenMap(true); }
    void OpenArenaProgressionPanelAtNextBigReward() { OpenMap(false); }

private:
    void Draw(int arenaIndex, int trophies);
    void ShowTrophies(int trophies);
    void SetFinalReward();
    void LayOutPoints();
    Routine CountUp(ArenaProgressConclusionData record, float duration);
    void ClaimUpTo(int from, int trophies, size_t& next);
    Routine Celebrate(ArenaProgressConclusionData record);
    Routine SwitchArenaIE();
    static void OpenMap(bool atCurrentProgress);

    const ArenaData* cachedArenaData = nullptr;
    RoutineHandle counting;  // also on into the next arena
};
