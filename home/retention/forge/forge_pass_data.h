#pragma once
#include "engine/data/instant.h"

// Until when the forge pass holds, and how far it has reached.
struct ForgePassData {
    Instant expirationDateTime;  // none: never bought, or run out
    int lastDRForgeLevel = 0;    // levels up to here keep what the pass adds
    using SaveData = ForgePassData;

    static void Fields(auto& field) {
        field("expirationDateTime", &ForgePassData::expirationDateTime);
        field("lastDRForgeLevel", &ForgePassData::lastDRForgeLevel);
    }
};
