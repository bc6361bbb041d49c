#pragma once
#include "engine/object/scene_object.h"

// The window of the chain offers, and how each of their events dresses it.
void AddChainOffers(Ref<SceneObject> controllers);
