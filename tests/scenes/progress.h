#pragma once
#include <string>
#include <vector>

#include "core/save/save_controller.h"
#include "engine/math/random.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_save.h"
#include "home/retention/forge/forge_data.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/catalogue/wheel_data.h"
#include "player/utilities/utilities_controller.h"

// How far a player has got.
struct Progress {
    int arena = 0, trophies = 0;
    int moreBlocks = 0, upgrades = 0;  // of his castle
    std::vector<std::string> deck;     // empty: what everybody begins with
    int unitLevel = 0;
    size_t wheel = 0;
    int improvements = 0;  // that the forge has counted: what it has found by then stands on the castle
    float winIndex = 0;    // what opponents know of him

    void Write(SaveController& save) const {
        save.Save("CurrentArenaIndex", false, arena);
        save.Save("CurrentTrophies", false, trophies);
        save.Save("HighestTrophyCount", false, trophies);
        PlayerStats::SaveData stats{.gameAmount = 10 * arena, .winStreakDifficulty = arena};
        save.Save("PlayerStats", false, stats);
        save.Save("HumanLikeBotStats_v2", false, Ravelok::HumanLikeBots::HumanLikeBotStats{.winIndex = winIndex});
        save.Save("Progress", false, ForgeData{.accumulatedExp = improvements});
        // Seen long ago: it would come instead of an offer that is drawn by chance, and change the luck of all battles.
        Mistvale::GameDataManager::Instance()->SetInt("HasForceShowSpecialOfferV2", 1);
        CastleSave::Save(Castle());
    }
    CastleGrid Castle() const {
        auto any = [](const auto& cells) { return cells[size_t(Random::Range(0, int(cells.size())))]; };
        CastleGrid grid = CastleGrid::NewGame();
        for (int i = 0; i < moreBlocks && !grid.WhereCanAdd().empty(); ++i) grid.Set(any(grid.WhereCanAdd()), 1);
        for (int i = 0; i < upgrades; ++i) {
            auto cells = grid.WhereCanUpgrade(CastleBuildElements::Levels());
            if (cells.empty()) break;
            auto cell = any(cells);
            grid.Set(cell, grid.At(cell) + 1);
        }
        return grid;
    }
    void TakeDeck() const {
        auto cards = CardController::Instance();
        auto castle = CastleBuildingController::Instance();
        auto indexOf = [](const std::string& id) { return UnitsHolder::Instance()->GetUnitIndexById(id); };
        for (const auto& card : deck.empty() ? CardController::Cards() : cards->GetEquippedCards()) {
            cards->UnequipUnit(card->cardID);
            castle->RemoveUnit(indexOf(card->cardID));
        }
        for (size_t slot = 0; slot < deck.size(); ++slot) {
            cards->GetUnitCardData(deck[slot])->level = unitLevel;
            cards->UnlockSpecificCard(cards->GetUnitCardData(deck[slot]));
            cards->EquipUnit(deck[slot], int(slot));
            castle->AddNewUnit(indexOf(deck[slot]), true);
        }
        UtilitiesController::Instance()->SetEquippedWheelType(WheelData::All()[wheel]->ID);
        TakeHelpers();
    }
    // One that fires and one that protects.
    void TakeHelpers() const {
        auto utilities = UtilitiesController::Instance();
        for (auto type : {HelperItemType::Offensive, HelperItemType::Defensive}) {
            const auto found = utilities->GetPossibleHelperItemIdsForOpponent(type);
            if (found.empty()) continue;
            const std::string& id = found[wheel % found.size()];
            utilities->UnlockHelperItem(id, "", "");
            type == HelperItemType::Offensive ? utilities->SetEquippedOffensiveHelperItem(id)
                                              : utilities->SetEquippedDefensiveHelperItem(id);
        }
    }
};
