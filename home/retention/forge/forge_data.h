#pragma once

// The experience of the forge.
struct ForgeData {
    int accumulatedExp = 0;  // counted into levels
    int storedExp = 0;       // earned, and not counted yet
    using SaveData = ForgeData;

    void StoreExp() { ++storedExp; }
    static void Fields(auto& field) {
        field("accumulatedExp", &ForgeData::accumulatedExp)("storedExp", &ForgeData::storedExp);
    }
};
