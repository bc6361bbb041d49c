#pragma once
#include <optional>
#include <vector>

#include "engine/math/rect.h"
#include "engine/object/scene_object.h"

class BoxCollider;

// Measures objects by where they stand, and lays a box around them.
struct ChildrenBounds2D {
    struct Result {
        Ref<SceneObject> bottomLeft, bottomRight, topLeft, topRight;  // those that stand right in a corner
        Rect rectWorld;
        Ref<BoxCollider> collider;  // none: there was nothing to measure
    };
    using Objects = std::vector<Ref<SceneObject>>;

    // The roots themselves don't count. Without `colliderGO` a new object carries the box.
    static Result BuildFromChildren(const Objects& roots, bool includeInactive, float padding,
                                    Ref<SceneObject> colliderGO, float colliderZ, std::optional<int> colliderLayer,
                                    bool makeTrigger);
};

struct ColliderUtils {
    static float GetWorldArea(Ref<BoxCollider> box);
};

// Keeps a box around a castle, or around the marks of the castle editor, for whoever frames them.
class BoundsMaker : public Component {
public:
    ChildrenBounds2D::Objects roots;
    Ref<SceneObject> existingBox;
    float padding = 0.25f;

    Ref<BoxCollider> GetBoxCollider2D();
};
