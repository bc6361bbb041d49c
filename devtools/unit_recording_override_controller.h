#pragma once
#include "core/mono_singleton.h"

// The arena and the map that a film of the game is recorded on.
struct UROArena {
    int arenaIndex = 0, mapIndex = 0;
    int GetArenaIndex() const { return arenaIndex; }
    int GetMapIndex() const { return mapIndex; }
};

// While it is on, every battle is fought on that map.
class UnitRecordingOverrideController : public MonoSingleton<UnitRecordingOverrideController> {
public:
    bool USE_UNIT_RECORDING_OVERRIDE = false;
    UROArena URO_ARENA;
    bool Inited = false;

protected:
    void OnInitialized() override { Inited = USE_UNIT_RECORDING_OVERRIDE; }
};
