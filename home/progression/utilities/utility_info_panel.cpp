#include "home/progression/utilities/utility_info_panel.h"

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "ui/format_number.h"
#include "ui/vibrations_controller.h"

using Quillon::Distribution::Localization;

namespace {

void Improved() {
    VibrationsController::VibrateSoft();
    SoundController::Play(SoundType::Upgrade);
}

}  // namespace

void UtilityInfoPanel::SetButtonPrices(int coins, int wood, int gems) {
    coinCostField->SetText(FormatNumber::Format(coins));
    woodCostField->SetText(FormatNumber::Format(wood));
    gemsCostField->SetText(FormatNumber::Format(gems));
}

void UtilityInfoPanel::ShowStep(const Step& next) {
    step = next;
    const std::string lv = Localization::GetTranslation("generic_lv");
    const bool isOwned = step.level > 0;
    const bool canUnlock = !isOwned && step.isDiscovered, canLevelUp = isOwned && step.canGrow;
    levelField->SetText(isOwned ? Format("{0} {1}", lv, step.level) : Localization::GetTranslation("generic_locked"));
    levelUpButton->Object()->SetActive(canUnlock);
    levelUpButtonGems->Object()->SetActive(canLevelUp);
    noBtnGO->SetActive(!canUnlock && !canLevelUp);
    levelUpTitleField->Object()->SetActive(canUnlock || canLevelUp);
    if (canUnlock || canLevelUp) {
        auto purse = CurrencyController::Instance();
        levelUpTitleField->SetText(Localization::GetTranslation(canUnlock ? "generic_unlock" : "generic_levelUp"));
        SetButtonPrices(step.coins, step.wood, step.gems);
        levelUpButton->isInteractable = purse->CanPay({.coins = step.coins, .wood = step.wood});
        levelUpButtonGems->isInteractable = purse->CanPay({.gems = step.gems});
    } else if (isOwned) {
        noBtnDescField->SetText(Localization::GetTranslation("utilityInfo_text_maxLevel"));
    } else {
        noBtnDescField->SetText(
            Format("{0}\n{1} {2}", Localization::GetTranslation("utilityInfo_text_reachForge"), lv, step.forgeLevel));
    }
}

bool UtilityInfoPanel::PayUnlock(PlacementType placement, const std::string& report) {
    if (!CurrencyController::Instance()->Pay({.coins = step.coins, .wood = step.wood}, placement)) return false;
    if (auto reports = AnalyticsController::Instance()) {
        reports->TrackCoinCostEvent(step.coins, report);
        reports->TrackWoodCostEvent(step.wood, report);
    }
    Improved();
    return true;
}

bool UtilityInfoPanel::PayLevelUp(PlacementType placement, const std::string& report) {
    if (!CurrencyController::Instance()->Pay({.gems = step.gems}, placement)) return false;
    if (auto reports = AnalyticsController::Instance()) reports->TrackGemCostEvent(step.gems, report);
    Improved();
    return true;
}
