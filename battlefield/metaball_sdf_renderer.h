#pragma once
#include "engine/object/scene_object.h"

// Goo that sticks to a castle: all drops below the points' parent belong to one soft mass.
class MetaballSDFRenderer : public Component {
public:
    Ref<SceneObject> pointsParent;
};
