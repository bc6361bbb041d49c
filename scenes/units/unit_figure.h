#pragma once
#include <string>

#include "engine/object/scene_object.h"

// The template of a unit. All units share one skeleton, so that one way of aiming, hopping and cheering serves them
// all; the pictures of that name make it a character.
Ref<SceneObject> MakeUnit(const std::string& figure);
