/*
 * Save records for wheels, helper items and the equipped set, plain values without any rules of
 * their own. Limits, lookups and the moment of saving are left to whoever holds them. Fields names
 * each member for a visitor, and the visitor must return something callable, because the calls are
 * chained.
 */
#pragma once
#include <optional>
#include <string>

// How far the player has come with one wheel. Levels count from 1; 0 is locked.
struct WheelSaveData {
    // Standing first, the id alone can start a record: WheelSaveData{id} is undiscovered, locked
    // and at level 0.
    std::string wheelId;
    int level = 0;
    bool discovered = false;
    bool unlocked = false;

    void Discover() { discovered = true; }
    void Unlock() { unlocked = true, level = 1; }
    // There is no upper limit here; the caller must keep to the maximum level.
    void Upgrade() { ++level; }
    void SetLevel(int newLevel) { level = newLevel; }

    static void Fields(auto& field) {
        using W = WheelSaveData;
        field("wheelId", &W::wheelId)("level", &W::level)("discovered", &W::discovered)("unlocked", &W::unlocked);
    }
};

// The same for a helper item.
struct HelperItemSaveData {
    std::string itemId;
    int level = 0;
    bool discovered = false;
    bool unlocked = false;

    void Discover() { discovered = true; }
    void Unlock() { unlocked = true, level = 1; }
    void Upgrade() { ++level; }
    // Only the level changes: setting 3 on a locked item leaves unlocked false.
    void SetLevel(int newLevel) { level = newLevel; }

    static void Fields(auto& field) {
        using H = HelperItemSaveData;
        field("itemId", &H::itemId)("level", &H::level)("discovered", &H::discovered)("unlocked", &H::unlocked);
    }
};

// What the player takes into battle.
struct UtilitiesEquippedSaveData {
    // No value means an empty slot. The wheel has no such state and starts with a name instead.
    std::optional<std::string> offensiveHelperItem, defensiveHelperItem;
    std::string wheelId = "WOODY";

    static void Fields(auto& field) {
        using E = UtilitiesEquippedSaveData;
        field("offensiveHelperItem", &E::offensiveHelperItem)("defensiveHelperItem", &E::defensiveHelperItem);
        field("wheelId", &E::wheelId);
    }
};
