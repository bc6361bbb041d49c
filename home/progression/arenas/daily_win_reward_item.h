#pragma once
#include "engine/ui/image_view.h"
#include "engine/ui/layout.h"
#include "player/cards/chest_type.h"

// One chest of the daily row.
class DailyWinRewardItem : public Component {
public:
    // Set by the scene.
    Ref<LayoutElement> layoutElement;
    Ref<UiRect> backgroundRect;
    Ref<ImageView> rewardImage;
    Ref<SceneObject> lockedOverlay, collectedCheck;
    Ref<SceneObject> activeGlow;  // the next one to be won

    void SetData(Chests::ChestType chestType, bool collected);
    void ToggleCollected(bool on) { collectedCheck->SetActive(on); }
    void ToggleLocked(bool on);
    void SetActive(bool on) { activeGlow->SetActive(on); }
};
