#pragma once
#include "engine/math/vector.h"
#include "engine/object/scene_object.h"

class Label;

// The tag over a cell where the player may add a block. It tells the price, takes the wood, and gives the order.
class AddCastlePart : public Component {
public:
    // Set by the scene.
    Ref<Label> priceText;
    Ref<SceneObject> unlockedHolder, lockedHolder;
    Ref<SceneObject> tutorialPointer;
    bool forUpgrading = false;  // raises the block of its cell instead

    Vec2 addPoint;  // its cell: column and row

    void Init(bool isLocked, int woodPrice, int level, bool isTutorialLocked, bool showTutorial);
    void RefreshPriceUI();
    void DisableTutorialPointer();
    // A tap. While works take their time, the player is told first how long.
    void DetectClick();
    // Pays and builds: at once, or as a job for the engineers. Tells whether it was paid.
    bool TriggerPanelData(bool instant);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool locked = false, tutorialLocked = false;
    int price = 0;
};
