#pragma once
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/retention/leaderboard/weekly_leaderboard_data.h"

class UiParticles;
class WLBRotatingInfo;

// A card that shows what one milestone of the week earns, and whether the player stands high
// enough for it.
class WLBRewardInfoItem : public Component {
public:
    // Set by the scene; descriptionField, rotatingInfo and unlockPI may be absent.
    Ref<Label> titleField, descriptionField, coinsField, woodField;
    Ref<ImageView> coinsImage, woodImage;
    Ref<WLBRotatingInfo> rotatingInfo;
    Ref<SceneObject> collectedGO, unlockedGO, lockedGO;
    Ref<UiParticles> unlockPI;
    bool animatedVersion = false;  // belongs to the panel after a battle

    int cachedMinimumRank = 0;
    bool descriptionFlip = false;

    void SetData(const EndOfWeekReward& rewardData, int playersRank);
    void AnimateRewardUnlock();
    void ChangeDescription();

private:
    void ShowState(bool isLocked);
};
