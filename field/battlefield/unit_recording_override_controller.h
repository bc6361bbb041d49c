#pragma once
#include <optional>

#include "core/mono_singleton.h"
#include "engine/base/class_state.h"

// The arena and the map that a film of the game is recorded on.
struct UROArena {
    int arenaIndex = 0, mapIndex = 0;
    int GetArenaIndex() const { return arenaIndex; }
    int GetMapIndex() const { return mapIndex; }
};

// While it is on, every battle is fought on that map.
class UnitRecordingOverrideController : public MonoSingleton<UnitRecordingOverrideController> {
public:
    // What a developer has asked for lasts until the game is closed.
    static inline ClassState<std::optional<UROArena>> wanted;

    bool USE_UNIT_RECORDING_OVERRIDE = false;
    UROArena URO_ARENA;
    bool Inited = false;

protected:
    void OnInitialized() override {
        if (*wanted) URO_ARENA = **wanted;
        Inited = USE_UNIT_RECORDING_OVERRIDE || *wanted;
    }
};
