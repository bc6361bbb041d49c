#pragma once

// What a battle did to the player's trophies, kept until the menu has shown and paid it.
struct ArenaProgressConclusionData {
    // As the save document holds it.
    struct SaveData {
        int arenaIndex = -1;  // -1: nothing to show
        int previousTrophiesInArena = 0;
        int newTrophiesInArena = 0;  // at most where the arena ends
        bool isArenaCompleted = false;
        int extraTrophies = 0;  // those beyond the end

        SaveData() = default;
        SaveData(int arenaIndex, int previousTrophiesInArena, int newTrophiesInArena, bool isArenaCompleted,
                 int extraTrophies)
            : arenaIndex(arenaIndex),
              previousTrophiesInArena(previousTrophiesInArena),
              newTrophiesInArena(newTrophiesInArena),
              isArenaCompleted(isArenaCompleted),
              extraTrophies(extraTrophies) {}

        static void Fields(auto& field) {
            using S = SaveData;
            field("arenaIndex", &S::arenaIndex)("previousTrophiesInArena", &S::previousTrophiesInArena);
            field("newTrophiesInArena", &S::newTrophiesInArena)("isArenaCompleted", &S::isArenaCompleted);
            field("extraTrophies", &S::extraTrophies);
        }
        friend bool operator==(const SaveData&, const SaveData&) = default;
    };

    int arenaIndex = -1;
    int previousTrophiesInArena = 0;
    int newTrophiesInArena = 0;
    bool isArenaCompleted = false;
    int extraTrophies = 0;

    ArenaProgressConclusionData() = default;
    explicit ArenaProgressConclusionData(const SaveData& saved)
        : arenaIndex(saved.arenaIndex),
          previousTrophiesInArena(saved.previousTrophiesInArena),
          newTrophiesInArena(saved.newTrophiesInArena),
          isArenaCompleted(saved.isArenaCompleted),
          extraTrophies(saved.extraTrophies) {}

    bool IsEmpty() const { return *this == ArenaProgressConclusionData(); }
    friend bool operator==(const ArenaProgressConclusionData&, const ArenaProgressConclusionData&) = default;
};
