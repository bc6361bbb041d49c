#pragma once
#include "core/global_events.h"
#include "engine/object/scene_object.h"

class CastleManager;

// A castle that can drive: the rig with its two ground contacts, the castle that sways on it, and all that the castle
// needs to be built, shot at and burnt down. It is empty until its CastleMaker builds.
Ref<CastleManager> AddCastleRig(PlayingSide side, Vec2 position);
