#pragma once
#include "engine/object/scene_object.h"
#include "home/progression/cards/deck_controller.h"

class Label;

// A free place of the deck, or one that still waits to be opened.
class MenuUnitEmptySlot : public Component {
public:
    // Set by the scene.
    Ref<Label> unlockConditionField;
    Ref<SceneObject> lockedContentGO;

    void SetData(const DeckSlotRequirement& dsr, bool locked);
};
