#pragma once
#include <vector>

#include "player/career/profile_icon.h"
#include "ui/kit/icon.h"

// One picture in the choice of icons. A tap takes it, or tells how to get it.
class ProfileIconEntry : public ProfileIcon {
public:
    std::vector<Ref<SceneObject>> selectedObjects;  // shown while it is the player's own
    Ref<SceneObject> notifyDot;                     // shown while it is new

    using ProfileIcon::SetData;
    void SetData(int orderIndex) override;
    void ToggleSelected();
    void ToggleNotifyDot(bool toggle);
    void OnSelected();
};
