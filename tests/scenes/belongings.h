#pragma once
#include <gtest/gtest.h>

#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"

// What a player has, to be compared with what another one has.
struct Belongings {
    std::vector<int> purse;
    int pieces = 0, units = 0, trophies = 0, arena = 0, lesson = 0;
    bool operator==(const Belongings&) const = default;

    static Belongings Now() {
        Belongings now;
        using enum CurrencyType;
        for (auto type : {Coin, Wood, Gems, WildCard})
            now.purse.push_back(CurrencyController::Instance()->GetAmount(type));
        for (const auto& [id, pieces] : CardController::Instance()->GetTotalPiecesForUnlockedCards()) {
            now.pieces += pieces;
            ++now.units;
        }
        now.trophies = ArenaProgressionController::Instance()->GetCurrentTrophies();
        now.arena = CurrentArena();
        now.lesson = TutorialController::Instance()->tutorialIndex;
        return now;
    }

    friend void PrintTo(const Belongings& all, std::ostream* out) {
        *out << "purse " << testing::PrintToString(all.purse) << ", " << all.pieces << " pieces for " << all.units
             << " units, " << all.trophies << " trophies in arena " << all.arena + 1 << ", lesson " << all.lesson;
    }
};
