/*
 * Records of how far the player has come with each wheel and helper item, and of what is equipped.
 * Both progress records inherit the level and flags and add only the id they are found by. Each
 * Fields hands names and member pointers to a visitor, so one list serves whatever walks the
 * record.
 */
#pragma once
#include <optional>
#include <string>

// How far the player has come with a wheel or a helper item. Levels count from 1; 0 is locked.
struct UtilityProgress {
    int level = 0;
    bool discovered = false;
    bool unlocked = false;

    void Discover() { discovered = true; }
    // Sets the level to 1 whatever it was: called on an item at level 4, it would take three
    // levels away.
    void Unlock() { unlocked = true, level = 1; }
    void Upgrade() { ++level; }
    void SetLevel(int newLevel) { level = newLevel; }

    static void Fields(auto& field) {
        using P = UtilityProgress;
        field("level", &P::level)("discovered", &P::discovered)("unlocked", &P::unlocked);
    }
};

struct WheelSaveData : UtilityProgress {
    std::string wheelId;

    static void Fields(auto& field) {
        field("wheelId", &WheelSaveData::wheelId);
        // These pointers belong to the base struct, so the visitor must accept members of a base
        // as well as the record's own.
        UtilityProgress::Fields(field);
    }
};

struct HelperItemSaveData : UtilityProgress {
    std::string itemId;

    static void Fields(auto& field) {
        field("itemId", &HelperItemSaveData::itemId);
        UtilityProgress::Fields(field);
    }
};

// What the player takes into battle.
struct UtilitiesEquippedSaveData {
    std::optional<std::string> offensiveHelperItem, defensiveHelperItem;
    std::string wheelId = "WOODY";

    static void Fields(auto& field) {
        using E = UtilitiesEquippedSaveData;
        field("offensiveHelperItem", &E::offensiveHelperItem)("defensiveHelperItem", &E::defensiveHelperItem);
        field("wheelId", &E::wheelId);
    }
};
