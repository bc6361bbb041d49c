#pragma once
#include "engine/object/scene_object.h"

class EngineersController;

// Portraits and figures of everybody on the roster.
void AddEngineers(EngineersController& controller);
