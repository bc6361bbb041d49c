#pragma once
#include "engine/object/scene_object.h"

class ImageView;
class Label;

// The card of a trainer within another panel: the level, the speed, and what the next level costs.
class UITrainerPanel : public Component {
public:
    // Set by the scene.
    Ref<Label> trainerNameText, levelText, trainerSpeedText, gemsToUpgradeText;
    Ref<ImageView> trainerImage, trainerBg;
    Ref<SceneObject> gemsLevelUpHolder, maxLevelHolder;

    // Below 0 the card stays as it is.
    void SetData(int index);
    void SetTrainerBackground(int level) const;
    void TriggerUpgrade();

private:
    int trainerIndex = 0;
};
