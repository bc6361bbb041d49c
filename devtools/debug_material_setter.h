#pragma once
#include <algorithm>
#include <memory>

#include "engine/draw/renderers.h"
#include "field/battlefield/arena_background.h"

// Lays the look of an arena's background over the sprite on the same object, to see how it does.
class DebugMaterialSetter : public Component {
public:
    bool useSharedMaterial = true;                     // so that all who share it change
    std::shared_ptr<Material> targetMaterialOverride;  // written into instead

    int DebugArenaIndex() const { return debugArenaIndex; }
    void SetDebugArenaIndex(int index) { debugArenaIndex = std::max(index, 0); }

    Material* GetTargetMaterial();
    // False when there is nothing to show, or nothing to show it on.
    bool ApplyFromSO(const std::shared_ptr<const ArenaBackgroundSO>& background);

    // From the arenas' file as it is now; none when there is no such arena, or the file is wrong.
    static std::shared_ptr<const ArenaBackgroundSO> ReadBackground(int arena);

private:
    int debugArenaIndex = 0;
};
