#pragma once
#include "engine/math/numbers.h"

// What a finished battle is worth. It is saved as soon as the result is known, so that the reward survives a crash
// between the end of the battle and the pay-out.
struct GameConclusionData {
    struct SaveData {
        int arenaIndex = 0;  // where the battle was played
        bool win = false;
        int coins = 0;
        int wood = 0;
        int trophies = 0;  // won or lost, never negative
        bool wasDoubled = false;
        float multiplier = 2;  // counts only when it was doubled

        SaveData() = default;
        SaveData(int arenaIndex, bool win, int trophies, int coins, int wood, bool wasDoubled, float multiplier = 2)
            : arenaIndex(arenaIndex),
              win(win),
              coins(coins),
              wood(wood),
              trophies(trophies),
              wasDoubled(wasDoubled),
              multiplier(multiplier) {}

        static void Fields(auto& field) {
            field("arenaIndex", &SaveData::arenaIndex)("win", &SaveData::win)("coins", &SaveData::coins);
            field("wood", &SaveData::wood)("trophies", &SaveData::trophies)("wasDoubled", &SaveData::wasDoubled);
            field("multiplier", &SaveData::multiplier);
        }
    };

    int arenaIndex = 0;
    bool win = false;
    int trophies = 0;
    int coins = 0;
    bool wasDoubled = false;  // the player has watched a video for more
    float multiplier = 2;
    int wood = 0;

    explicit GameConclusionData(const SaveData& saved)
        : arenaIndex(saved.arenaIndex),
          win(saved.win),
          trophies(saved.trophies),
          coins(saved.coins),
          wasDoubled(saved.wasDoubled),
          multiplier(saved.multiplier),
          wood(saved.wood) {}

    // What the video adds to an amount.
    int Bonus(int amount) const { return wasDoubled ? RoundToInt(double(amount) * multiplier) - amount : 0; }
};
