// How a card is levelled up from its page.
#include "core/save/save_controller.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/log.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainers_controller.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "home/retention/tutorial/timed_unit_tutorial_controller.h"
#include "player/cards/card_controller.h"
#include "player/cards/rv_upgrade_status.h"
#include "player/career/game_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

// Videos and payments take turns, beginning with a video after the very first level.
void RememberPayment(const std::string& cardId, bool isFromRV) {
    auto save = SaveController::Instance();
    auto list = save->Load<std::vector<RVUpgradeStatus>>("RVUpgradeStatus", false);
    const auto known = std::ranges::find(list, cardId, &RVUpgradeStatus::ID);
    if (known != list.end())
        known->canShowRV = !isFromRV;
    else
        list.push_back({cardId, true});
    save->Save("RVUpgradeStatus", false, list);
}

}  // namespace

void UnitPanel::OnLevelUpClicked(bool isFromRV) {
    auto cards = CardController::Instance();
    const bool isPaid =
        isFromRV ? cards->GetRequiredPiecesForUpgrade(cachedData->level) <=
                       cachedData->unusedPieces + CurrencyController::Instance()->GetAmount(CurrencyType::WildCard)
                 : cards->CanUpgrade(cachedData);
    if (!isPaid || IsTraining()) return Log::Warning("Button should be disabled");
    const int level = cachedData->level;
    const int coins = isFromRV ? 0 : cards->GetRequiredCoinForUpgrade(level);
    if (!Pay(coins, isFromRV ? 0 : cards->GetRequiredPiecesForUpgrade(level), 1)) return;
    if (auto analytics = AnalyticsController::Instance(); analytics && coins > 0)
        analytics->TrackCoinCostEvent(coins, "角色升级");

    const int target = StartTraining(level + 1);
    cards->UpgradeUnit(cachedData, isFromRV, target);
    SetData(cachedData);
    ForgeExpParticlePanel::Reward(levelUpButton->Object());
    PlayFlash();
    if (auto tutorial = TutorialController::Instance()) {
        for (int step : {MenuLesson::FirstLevel, MenuLesson::LeaveCard, MenuLesson::LevelWithWildCards})
            tutorial->CompleteTutorial(step);
    }
    RememberPayment(cachedData->cardID, isFromRV);
    HandleShouldShowRV(!isFromRV);
    ChangePanels(target >= 0);
}

void UnitPanel::OnMaxLevelUpClicked() {
    auto cards = CardController::Instance();
    const int levels = cards->GetMaxUpgradeLevels(cachedData), level = cachedData->level;
    if (levels < 1 || IsTraining()) return Log::Warning("Max Level Up button should be disabled");
    const int coins = cards->GetTotalCoinCostForMaxUpgrade(level, levels);
    if (!Pay(coins, cards->GetTotalPiecesCostForMaxUpgrade(level, levels), levels)) return;
    const int target = StartTraining(level + levels);
    cards->MaxUpgradeUnit(cachedData, levels, target);
    SetData(cachedData);
    ForgeExpParticlePanel::Reward(levelUpButton->Object(), levels);
    PlayFlash();
    ChangePanels(target >= 0);
}

bool UnitPanel::Pay(int coins, int pieces, int levels) {
    if (!CurrencyController::Instance()->Pay({.coins = coins}, PlacementType::Unit_Upgrade)) return false;
    GameController::Instance()->DetectUnitUpgrade(cachedData->cardID, cachedData->level, coins, pieces);
    for (int i = 0; i < levels; ++i) QuestsProgressListener::UnitLevelUp();
    SoundController::Play(SoundType::PurchaseChimes);
    VibrationsController::VibrateSoft();
    return true;
}

// The level to come, or -1 when the unit has it at once: nobody is free to train it.
int UnitPanel::StartTraining(int targetLevel) const {
    if (abVariant != AbVariant::Experiment || TrainersController::Instance()->GetAvaiableTrainer() < 0) return -1;
    TimedUnitsUpgradeController::Instance()->StartUpgradingProgress(cachedData->cardID, targetLevel);
    return targetLevel;
}

void UnitPanel::ChangePanels(bool isTraining) {
    if (auto lesson = TimedUnitTutorialController::Instance) lesson->OnLevelUpClicked();
    auto panels = PanelController::Instance();
    if (auto units = panels->GetPanel<UnitsPanel>()) units->UpdateCards();
    auto levelUp = panels->GetPanel<UnitLevelUpPanel>();
    if (abVariant != AbVariant::Experiment || !levelUp) return;
    if (!isTraining) return levelUp->SetData(cachedData);
    panels->CloseSinglePanel(levelUp);
    auto training = panels->GetPanel<UnitUpgradingPanel>();
    panels->OpenSinglePanel(training);
    training->SetData(cachedData);
}
