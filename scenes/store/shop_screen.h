#pragma once
#include "engine/object/scene_object.h"

// The shop: four pages under an awning, full of things to buy. It takes its place between the
// menu and the bars along the top.
void AddShop(Ref<SceneObject> controllers);
