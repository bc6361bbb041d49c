#pragma once
#include <string>

#include "engine/object/component.h"

class ImageView;

// A piggy bank with a window in its belly, behind which the heap of gems grows. It blinks now and
// then, grins when gems fall in, and laughs when it is full.
class PiggyPicture : public Component {
public:
    // Set by the scene. The heap lies behind the body, whose window is a hole.
    Ref<ImageView> body, heap, face;
    Ref<SceneObject> belly, glass;
    float heapAtBottom = 0, heapAtTop = 0;  // where the heap lies in an empty and in a full belly

    void SetSprite(const std::string& name);
    // A broken one has no belly left to look into.
    void SetBroken(bool isBroken);
    void SetFill(float share, bool atOnce = false);
    void Grin();

    void OnEnabled() override;
    void OnFrame() override;

private:
    const char* Expression() const;
    void PlaceHeap();

    std::string expression;
    float fill = 0, shownFill = 0;
    float grinsUntil = 0, blinksAt = 2;
    bool isBroken = false;
};
