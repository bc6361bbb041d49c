#pragma once
#include "core/mono_singleton.h"

// The forge: it collects experience from upgrades, and its levels will give rewards.
class ForgeController : public MonoSingleton<ForgeController> {
public:
    // As the save document holds it.
    struct Progress {
        int accumulatedExp = 0;  // behind the levels reached
        int storedExp = 0;       // earned, and not yet spent on a level
        static void Fields(auto& field) {
            field("accumulatedExp", &Progress::accumulatedExp)("storedExp", &Progress::storedExp);
        }
    };
    Progress progress;

    void StoreExp();
    int GetStoredExp() const { return progress.storedExp; }
    int GetCurrentLevel() const { return 0; }

protected:
    void OnInitialized() override;
};
