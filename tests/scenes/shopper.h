#pragma once
#include "engine/math/random.h"
#include "field/castle/castle_maker.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainers_controller.h"
#include "home/progression/utilities/helper_item_info_panel.h"
#include "home/progression/utilities/wheel_info_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/quests/quest_controller.h"
#include "home/workshop/editor/add_castle_part.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/upgrade_castle_part.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/cards/card_controller.h"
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
        Fetch();
        Train();
        Build();
        Equip();
        Teach();
    }

    void Fetch() {
        auto quests = QuestController::Instance();
        for (const auto& list : {quests->activeDailyQuests, quests->activeWeeklyQuests})
            for (const auto& quest : list) quests->ClaimQuest(quest);
        quests->TryClaimDailyBonus();
        auto chests = MenuDailyWinRewardsTracker::Instance();
        if (chests->allRewardsLocked) chests->OnRefreshDailiesClicked();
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
            RunningGame::PlayFor(0.5);
            panels->CloseSinglePanel<UnitPanel>();
        }
    }

    // A further block, as long as an engineer is free. Better ones must leave enough for the next.
    void Build() {
        auto editor = CastleBuildingController::Instance();
        const int above = editor->GetAdditionPrice(), beside = editor->GetSideAdditionPrice();
        editor->ShowCastleAdditions(false);
        Choose<AddCastlePart>(
            [&](const AddCastlePart& tag) { return CanPay({.wood = tag.addPoint.y < 0.5f ? beside : above}); });
        const auto levels = editor->castleMaker->WhereCanUpgrade();
        editor->ShowUpgradeAdditions();
        Choose<UpgradeCastlePart>([&](const UpgradeCastlePart& tag) {
            const auto block = std::ranges::find(levels, tag.addPoint, [](Vec3 cell) { return cell.XY(); });
            const int wood = CastleBuildingController::GetUpgradeWoodPrice(int(block->z) - 1);
            return 3 * wood <= std::min(above, beside) && CanPay({.coins = 3 * wood, .wood = wood});
        });
    }

    // Whatever the forge has found, and can be paid.
    void Equip() {
        auto utilities = UtilitiesController::Instance();
        const auto unlock = [](const auto& panel, const auto& item, const auto& saved) {
            const auto price = item->GetPricesForLevel(1);
            if (!saved || !saved->discovered || saved->level > 0) return;
            if (!CanPay({.coins = price.coins, .wood = price.wood})) return;
            panel->SetData(item);
            panel->Unlock();
        };
        for (const auto& helper : utilities->helperItemsData)
            unlock(PanelController::Find<HelperItemInfoPanel>(), helper, utilities->GetHelperItemSaveData(*helper));
        for (const auto& wheel : utilities->wheelsData)
            unlock(PanelController::Find<WheelInfoPanel>(), wheel, utilities->GetWheelSaveData(*wheel));
    }

    // Gems go to whoever learns for the least.
    void Teach() {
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
    static bool CanPay(const Price& price) { return CurrencyController::Instance()->CanPay(price); }

    template <class Tag, class Condition>
    void Choose(Condition isWanted) {
        std::vector<Ref<Tag>> tags;
        for (const auto& object : CastleBuildingController::Instance()->castleAdditionIndicators)
            if (auto tag = object->Get<Tag>(); tag && isWanted(*tag)) tags.push_back(tag);
        if (!tags.empty() && EngineersController::Instance()->GetAvaiableEngineer() >= 0)
            tags[size_t(chance.Range(0, int(tags.size())))]->TriggerPanelData(false);
        RunningGame::PlayFor(0.5);
        CastleBuildingController::Instance()->RemoveCastleIndicators();
    }

    RandomSource chance{1};
};
