#pragma once
#include "engine/draw/goo_renderer.h"
#include "engine/object/scene_object.h"

// Goo that sticks to a castle: all drops below the points' parent belong to one soft mass, with one rim around it.
class MetaballSDFRenderer : public Component, public GooLook {
public:
    Ref<SceneObject> pointsParent;
    bool recursive = true;  // also what lies deeper below it
    bool includeInactive = false;
    float uniformRadius = 0.4f;  // of every drop, as seen from the renderer
    bool updateEveryFrame = true;

    // In front of what it is drawn: another picture, if there is one.
    enum class SortControl { Explicit = 0, RelativeToSprite = 1 };
    SortControl sortControl = SortControl::RelativeToSprite;
    Ref<Renderer> relativeTo;
    int relativeOrderOffset = 1;
    bool placeAboveTarget = true;  // or behind it
    int explicitSortingLayer = 0, explicitOrderInLayer = 4;

    std::vector<Vec2> CollectPoints() const;  // in the world
    // Follows the drops.
    void Generate();

    void OnEnabled() override { Generate(); }
    void OnLateFrame() override {
        if (updateEveryFrame) Generate();
    }

private:
    void ApplySorting(GooRenderer& part) const;

    std::vector<Ref<GooRenderer>> parts;  // as many as the drops need
};
