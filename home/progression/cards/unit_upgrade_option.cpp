#include "home/progression/cards/unit_upgrade_option.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "player/cards/card_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/motion/disabled_button_click_catcher.h"
#include "ui/panel_controller.h"

namespace {

enum ButtonIndex { Pay, Video, Gems };

std::string Level(int level) {
    return Format("{0} {1}", Quillon::Distribution::Localization::GetTranslation("generic_lv"), level + 1);
}
std::string Priced(int amount, bool canPay) { return (canPay ? "" : "<color=red>") + FormatNumber::Format(amount); }
void Switch(const Ref<DisabledButtonClickCatcher>& catcher, bool isOn) {
    if (catcher) catcher->SetEnabled(isOn);
}

}  // namespace

void UnitUpgradeOption::SetData(const MenuUnitItem::Card& cardData, int levelsToUpgrade, int availableTrainer) {
    auto cards = CardController::Instance();
    auto purse = CurrencyController::Instance();
    auto jobs = TimedUnitsUpgradeController::Instance();
    const int level = cardData->level, unused = cardData->unusedPieces;
    currentLevelField->SetText(Level(level));
    nextLevelField->SetText(Level(level + levelsToUpgrade));

    Price price{cards->GetTotalCoinCostForMaxUpgrade(level, levelsToUpgrade),
                cards->GetTotalPiecesCostForMaxUpgrade(level, levelsToUpgrade)};
    price.missing = std::max(price.pieces - unused, 0);
    price.hasCoins = purse->HasEnough(CurrencyType::Coin, price.coins);
    price.hasPieces = purse->HasEnough(CurrencyType::WildCard, price.missing);
    const bool hasVideo = levelsToUpgrade == 1 && rvUpgradeButtonGO && cards->IsRVAvailableForUnit(cardData->cardID);

    piecesSlider->ToggleWildCards(price.missing > 0 && price.hasPieces);
    piecesSlider->SetData(float(unused) / float(std::max(price.pieces, 1)));
    piecesField->SetText(FormatNumber::Share(unused, price.pieces));
    Switch(normalUpgradeDBCC, false);
    Switch(gemsUpgradeDBCC, false);

    const bool canUpgrade = price.hasPieces && (price.hasCoins || (hasVideo && availableTrainer >= 0));
    const int seconds = jobs->GetUpgradeTimeInSeconds(availableTrainer, level, levelsToUpgrade);
    Show(upgradeArrow, canUpgrade);
    Show(timeHolder, availableTrainer >= 0);
    upgradeTimeField->SetText(FormatNumber::FormatTime(seconds));
    if (availableTrainer < 0)
        OfferForGems(price, canUpgrade, seconds);
    else
        OfferTraining(price, canUpgrade);
    if (auto line = resourcesNeededHolder->Parent()->Get<LayoutGroup>()) line->LayOutSoon();
}

void UnitUpgradeOption::OfferTraining(const Price& price, bool canUpgrade) {
    const bool isForVideo = canUpgrade && !price.hasCoins;
    ToggleButton(isForVideo ? Video : Pay);
    Show(resourcesNeededHolder, isForVideo);
    rnCoinsCostField->SetText(Priced(price.coins, price.hasCoins));
    Show(rnWildCardsHolder, price.missing > 0);
    rnWildCardsCostField->SetText(std::to_string(price.missing));
    upgradeCoinsCostField->SetText(Priced(price.coins, price.hasCoins));
    Show(upgradeWildCardsHolder, canUpgrade && price.missing > 0);
    upgradeWildCardsCostField->SetText(std::to_string(price.missing));
    if (auto line = upgradeWildCardsHolder->GetInParents<LayoutGroup>()) line->LayOutSoon();
    upgradeButton->isInteractable = canUpgrade;
    Switch(normalUpgradeDBCC, !canUpgrade && price.hasCoins);
}

// Nobody is free to train: for gems it goes without.
void UnitUpgradeOption::OfferForGems(const Price& price, bool canUpgrade, int seconds) {
    Show(resourcesNeededHolder, true);
    rnCoinsCostField->SetText(Priced(price.coins, price.hasCoins));
    Show(rnWildCardsHolder, price.missing > 0);
    rnWildCardsCostField->SetText(Priced(price.missing, price.hasPieces));
    ToggleButton(Gems);
    const DateTime end = Mistvale::NetworkDateTime::Now() + TimeSpan::FromSeconds(seconds);
    cachedGemsCost = 2 * TimedUnitsUpgradeController::Instance()->GetGemsToInstantlyUnlock(end);
    const bool hasGems = CurrencyController::Instance()->HasEnough(CurrencyType::Gems, cachedGemsCost);
    upgradeGemsCostField->SetText(Priced(cachedGemsCost, hasGems || !canUpgrade));
    upgradeWithGemsButton->isInteractable = canUpgrade;
    Switch(gemsUpgradeDBCC, !canUpgrade);
    upgradeWithGemsButton->onClickNow.Clear();
    upgradeWithGemsButton->onClickNow.Add(this, &UnitUpgradeOption::UpgradeWithGems);
}

void UnitUpgradeOption::ToggleButton(int index) {
    upgradeButton->Object()->SetActive(index == Pay);
    Show(rvUpgradeButtonGO, index == Video);
    upgradeWithGemsButton->Object()->SetActive(index == Gems);
}

void UnitUpgradeOption::UpgradeWithGems() {
    if (!CurrencyController::Instance()->Pay({.gems = cachedGemsCost}, PlacementType::Unit_Upgrade)) return;
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackGemCostEvent(cachedGemsCost, "升级卡牌");
    auto panel = PanelController::Find<UnitLevelUpPanel>();
    if (isForOneLevel)
        panel->OnOneLevelUpgradeWithGems();
    else
        panel->OnMaxLevelUpgradeWithGems();
}
