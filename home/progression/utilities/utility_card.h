#pragma once
#include <memory>

#include "engine/object/scene_object.h"

class ImageView;
struct Sprite;

// What the cards of helper items and of wheels have in common.
class UtilityCard : public Component {
public:
    // Set by the template.
    Ref<ImageView> picture;
    Ref<SceneObject> selected, equippedGO;
    Ref<SceneObject> lockedGO;  // a shade over what the player doesn't own
    Ref<SceneObject> lockGO;    // on what the forge has not reached yet
    Ref<SceneObject> notifyDot;

    void ToggleSelectedBorder(bool on) { selected->SetActive(on); }

protected:
    struct State {
        std::shared_ptr<const Sprite> sprite;
        bool isDiscovered = false, isUnlocked = false, isEquipped = false, canImprove = false;
    };
    void Show(const State& state);
    // Owned, but not taken into battle yet.
    bool CanBeEquipped() const { return !lockedGO->IsActive() && !equippedGO->IsActive(); }
};
