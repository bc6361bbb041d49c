#pragma once
#include "engine/object/component.h"

// Shows, dims or locks everything below it together. Opacities multiply down the tree; one
// group that locks or lets touches pass is enough for all below it.
class CanvasGroup : public Component {
public:
    float opacity = 1;
    bool isInteractable = true;  // controls below react
    bool blocksInput = true;     // elements below catch touches; otherwise these fall through
    bool ignoresParents = false;

    // What all groups from this object upwards come to.
    struct Effect {
        float opacity = 1;
        bool isInteractable = true, blocksInput = true;
        Effect Below(const CanvasGroup& group) const;
    };
    static Effect At(const SceneObject& object);
};
