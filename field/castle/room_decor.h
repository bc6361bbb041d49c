#pragma once
#include <vector>

#include "engine/math/color.h"
#include "engine/object/scene_object.h"

class SpriteRenderer;

// Furnishes every room of a castle in its own way. The same room always looks the same.
class RoomDecor : public Component {
public:
    std::vector<Ref<SceneObject>> things;  // one of them stays
    Ref<SpriteRenderer> niche;
    Ref<SceneObject> hangingWall;  // for the lower half of a room beside the castle, open on the right
    std::vector<Color> colors;

    void OnStarted() override;

private:
    void ShowHangingWall();
};
