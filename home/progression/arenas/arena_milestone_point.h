#pragma once
#include "home/progression/arenas/arena_unlock.h"

struct ArenaReward;

// One reward on the map of the arenas: on the way through an arena, or for reaching one.
class ArenaMilestonePoint : public Component {
public:
    float pathProgress = 0;  // along the way of its island

    // Set by the scene. The first child of each marker is its claimed look.
    Ref<SceneObject> normalMilestonePoint, unlockMilestonePoint;
    Ref<UiRect> rewardRect;
    Ref<SceneObject> normalRewardParent, normalRewardCollectedGO;
    Ref<ImageView> rewardImage;
    Ref<Label> rewardAmountField;
    Ref<SceneObject> unlockRewardParent, unlockedRewardCollectedGO;
    Ref<ArenaUnlockDisplay> unlockReward;
    bool isUnlockRewardPoint = false;

    void SetArenaReward(const ArenaReward& reward, bool claimed);
    void SetUnlockReward(int arenaIndexOfUnlock, bool claimed);
    // Makes way for the castle.
    void SetRewardYPosition(bool moveUp);

private:
    void ShowKind(bool isUnlock, bool claimed);
};
