#pragma once
#include <limits>

#include "engine/math/random.h"
#include "field/castle/castle_maker.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/cards/deck_controller.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainers_controller.h"
#include "home/progression/utilities/helper_item_info_panel.h"
#include "home/progression/utilities/wheel_info_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/retention/streak/login_streak_rewards_panel.h"
#include "home/workshop/editor/add_castle_part.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/upgrade_castle_part.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/catalogue/wheel_data.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/game_scene.h"
#include "ui/panel_controller.h"

// Between two battles: fetches what is waiting, and spends it as a sensible player does. Those who fight come first,
// then the castle grows, and the rest goes into walls, helpers and wheels.
class Shopper {
public:
    void Spend() {
        FillDeck();
        Equip();
        Train();
        Build();
        TeachTrainers();
    }

    void Fetch() {
        ClaimQuests();
        auto chests = MenuDailyWinRewardsTracker::Instance();
        if (chests->allRewardsLocked) chests->OnRefreshDailiesClicked();
        auto calendar = LoginStreakController::Instance();
        if (calendar->HasClaimableReward()) calendar->ClaimReward();
        RunningGame::PlayFor(1);
        PanelController::Instance()->CloseSinglePanel<LoginStreakRewardsPanel>();
    }

    void ClaimQuests() {
        auto quests = QuestController::Instance();
        for (const auto& list : {quests->activeDailyQuests, quests->activeWeeklyQuests})
            for (const auto& quest : list) quests->ClaimQuest(quest);
        quests->TryClaimDailyBonus();
    }

    void FillDeck() {
        auto cards = CardController::Instance();
        auto editor = CastleBuildingController::Instance();
        const int slots = DeckController::Instance()->GetNumberOfDeckSlotsAvailable(
            ArenaProgressionController::Instance()->GetCurrentArenaIndex(), editor->GetCastleChunks());
        for (int slot = int(cards->GetEquippedCards().size()); slot < slots; ++slot) {
            const auto card = cards->GetUnlockedUnequippedCardWithHighestLevel();
            if (!card) return;
            cards->EquipUnit(card->cardID, slot);
            editor->AddNewUnit(UnitsHolder::Instance()->GetUnitIndexById(card->cardID), true);
        }
    }

    void Train() {
        auto cards = CardController::Instance();
        auto panels = PanelController::Instance();
        for (const auto& card : cards->GetEquippedCards()) {
            if (!cards->CanUpgrade(card) || TimedUnitsUpgradeController::Instance()->CheckIfUpgrading(card->cardID))
                continue;
            panels->OpenSinglePanel<UnitPanel>();
            panels->GetPanel<UnitPanel>()->SetData(card);
            panels->GetPanel<UnitPanel>()->OnLevelUpClicked(false);
            RunningGame::PlayFor(0.7);
            panels->CloseSinglePanel<UnitPanel>();
        }
    }

    static int PriceOfBlock(Vec2 cell) {
        auto editor = CastleBuildingController::Instance();
        return cell.y < 0.5f ? editor->GetSideAdditionPrice() : editor->GetAdditionPrice();
    }
    // The cheapest that can be built; none costs more than any purse holds.
    static int PriceOfNextBlock() {
        int least = std::numeric_limits<int>::max();
        for (Vec2 cell : CastleBuildingController::Instance()->castleMaker->WhereCanAddElement())
            least = std::min(least, PriceOfBlock(cell));
        return least;
    }

    // A further block, as long as an engineer is free. Better ones must leave enough for it.
    void Build() {
        auto editor = CastleBuildingController::Instance();
        PanelController::Find<MenuPanel>()->OnCastleButtonClicked();
        const int next = PriceOfNextBlock();
        Choose<AddCastlePart>([](const AddCastlePart& tag) { return CanPay({.wood = PriceOfBlock(tag.addPoint)}); });
        const auto levels = editor->castleMaker->WhereCanUpgrade();
        editor->OpenCastleUpgradingScreen();
        Choose<UpgradeCastlePart>([&](const UpgradeCastlePart& tag) {
            const auto block = std::ranges::find(levels, tag.addPoint, [](Vec3 cell) { return cell.XY(); });
            const int wood = CastleBuildingController::GetUpgradeWoodPrice(int(block->z) - 1);
            const int coins = 3 * wood;
            const bool isTrifle = coins <= NextTraining() / 2, hasWoodToSpare = CanPay({.wood = 4 * wood});
            return wood <= next / 3 &&
                   CanPay({.coins = coins + (isTrifle || hasWoodToSpare ? 0 : NextTraining()), .wood = wood});
        });
        editor->HideCastleBuilder();
        PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
    }

    // Whatever the forge has found, and can be paid. Gems make it stronger.
    void Equip() {
        auto utilities = UtilitiesController::Instance();
        PanelController::Find<MenuPanel>()->OnUtilitiesButtonClicked();
        for (const auto& helper : utilities->helperItemsData)
            Improve<HelperItemInfoPanel>(helper, *utilities->GetHelperItemSaveData(*helper));
        for (const auto& wheel : utilities->wheelsData)
            Improve<WheelInfoPanel>(wheel, *utilities->GetWheelSaveData(*wheel));
        PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
    }

    void TeachTrainers() {
        auto trainers = TrainersController::Instance();
        for (int i = 0; i < int(trainers->trainersData.size()); ++i) {
            const TrainerData& trainer = trainers->GetTrainerData(i);
            const int gems = trainers->GetGemsNeededToUpgrade(trainer.level);
            if (!trainer.unlocked || trainer.level >= TrainersController::HighestLevel) continue;
            if (!CurrencyController::Instance()->Pay({.gems = gems}, PlacementType::Engineer_Upgrading)) continue;
            trainers->LevelUpTrainer(i, gems);
            ForgeController::Instance()->StoreExp();
        }
    }

private:
    template <class Panel>
    static void Improve(const auto& item, const UtilityProgress& progress) {
        const auto price = item->GetPricesForLevel(progress.level + 1);
        const bool isOwned = progress.level > 0, canGrow = progress.level < 5;
        const Price step = isOwned ? Price{.gems = price.gems} : Price{.coins = price.coins, .wood = price.wood};
        if (!progress.discovered || !canGrow || !CanPay(step)) return;
        auto panels = PanelController::Instance();
        panels->OpenSinglePanel<Panel>();
        panels->GetPanel<Panel>()->SetData(item);
        isOwned ? panels->GetPanel<Panel>()->LevelUp() : panels->GetPanel<Panel>()->Unlock();
        panels->CloseSinglePanel<Panel>();
    }

    static bool CanPay(const Price& price) { return CurrencyController::Instance()->CanPay(price); }

    // The coins that one of the deck will need next, and has the pieces for.
    static int NextTraining() {
        auto cards = CardController::Instance();
        int least = 0;
        for (const auto& card : cards->GetEquippedCards()) {
            const int coins = cards->GetRequiredCoinForUpgrade(card->level);
            if (card->unusedPieces >= cards->GetRequiredPiecesForUpgrade(card->level) && (least == 0 || coins < least))
                least = coins;
        }
        return least;
    }

    template <class Tag>
    static std::vector<Ref<Tag>> Tags() {
        std::vector<Ref<Tag>> tags;
        for (const auto& object : CastleBuildingController::Instance()->castleAdditionIndicators)
            if (auto tag = object->Get<Tag>()) tags.push_back(tag);
        return tags;
    }
    template <class Tag, class Condition>
    void Choose(Condition isWanted) {
        auto tags = Tags<Tag>();
        std::erase_if(tags, [&](const auto& tag) { return !isWanted(*tag); });
        if (!tags.empty() && EngineersController::Instance()->GetAvaiableEngineer() >= 0)
            tags[size_t(chance.Range(0, int(tags.size())))]->TriggerPanelData(false);
        RunningGame::PlayFor(0.7);
    }

    RandomSource chance{1};
};
