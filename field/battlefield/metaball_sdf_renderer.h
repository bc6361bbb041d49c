#pragma once
#include "engine/draw/light_renderers.h"
#include "engine/object/scene_object.h"

// Goo that sticks to a castle: all drops below the points' parent belong to one soft mass, with one rim around it.
class MetaballSDFRenderer : public Component {
public:
    Ref<SceneObject> pointsParent;
    bool recursive = true;  // also what lies deeper below it
    bool includeInactive = false;
    float uniformRadius = 0.4f;  // of every drop, as seen from the renderer
    Color fillColor = Color::Hex(0x7EE04A), outlineColor = Color::Hex(0x2B2140);
    int explicitOrderInLayer = 4;  // in front of the walls

    std::vector<Vec2> CollectPoints() const;  // in the world
    // Follows the drops.
    void Generate();

    void OnLateFrame() override { Generate(); }

private:
    std::vector<Ref<GooRenderer>> parts;  // as many as the drops need
};
