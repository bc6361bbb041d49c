#pragma once
#include "engine/ui/canvas.h"
#include "home/progression/arenas/arena_milestone_point.h"

class CastleHandleTag;
class UIPathSlider;

// Where the player's castle is on the map.
struct ActiveCastleHandleData {
    Ref<UiRect> rect;
    int arenaIndex = -1;
    float pathProgress = 0;
};

// One arena on the map: an island, with a winding way from reward to reward.
class APArenaItem : public Component {
public:
    // Set by the scene.
    int arenaIndex = 0;
    Ref<SceneObject> renderRoot;
    bool showArenaUnlockReward = false, showNextArenaUnlockReward = false;
    Ref<SceneObject> milestonePointsParent;
    Ref<UiRect> arenaTitleRect;
    Ref<CastleHandleTag> castleHandle;
    Ref<UIPathSlider> pathSlider;
    float pathProgressRewardTriggerDistance = 0.1f;

    std::vector<Ref<ArenaMilestonePoint>> milestonePoints;

    Ref<SceneObject> RenderRoot() const { return renderRoot ? renderRoot : Ref<SceneObject>(Object()); }

    void Prepare(const Ref<SceneObject>& milestoneTemplate);
    void SetData();
    void UpdateMilestonePointsRewardPositions(const ActiveCastleHandleData& castle);

private:
    void ShowCastle(int trophies);
};
