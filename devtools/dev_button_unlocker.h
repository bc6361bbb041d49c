#pragma once
#include <vector>

#include "engine/object/component.h"

// Four taps on the corners of a panel show what only developers shall find in it: upper left, lower left, lower right,
// and upper left again. Any other tap in it begins anew.
class DevButtonUnlocker : public Component {
public:
    static constexpr float Corner = 60;  // as long as its sides are

    std::vector<Ref<SceneObject>> devButtons;  // set by the scene, and hidden at first

    void OnEnabled() override { tapped = 0; }
    void OnFrame() override;

private:
    size_t tapped = 0;
};
