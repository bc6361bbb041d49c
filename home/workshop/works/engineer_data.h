#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/known_things.h"

struct Sprite;

// What is saved about an engineer.
struct EngineerData {
    std::string engineerName, engineerNameCN;  // the key, and what the player reads
    bool unlocked = false;
    int level = 0;  // shown one higher
    int unlockAtArena = 0;

    static void Fields(auto& field) {
        field("engineerName", &EngineerData::engineerName, Known::Picture.In("castle/engineer_"));
        field("engineerNameCN", &EngineerData::engineerNameCN);
        field("unlocked", &EngineerData::unlocked)("level", &EngineerData::level);
        field("unlockAtArena", &EngineerData::unlockAtArena, Known::Arena);
    }
};

struct EngineerVisualData {
    std::string engineerName;
    std::shared_ptr<const Sprite> engineerIcon, engineerVisual;
};

// Who a new player begins with: Assets<EngineerRoster>::Load("config/castle_engineers").
struct EngineerRoster {
    std::vector<EngineerData> engineers;

    static void Fields(auto& field) { field("engineers", &EngineerRoster::engineers); }
};
