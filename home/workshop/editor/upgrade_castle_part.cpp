#include "home/workshop/editor/upgrade_castle_part.h"

#include "core/tes_log.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "home/store/iap/store_controller.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/editor/price_text.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/ads/iaa.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

void UpgradeCastlePart::OnEnabled() {
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    isNoRVActive = store && store->NoRVOwned();
    SetAdAvailable(true);
    if (auto purse = CurrencyController::Instance())
        purse->onCurrencyChange.Add(this, &UpgradeCastlePart::RefreshPriceUI);
}
void UpgradeCastlePart::OnDisabled() {
    if (auto purse = CurrencyController::Instance())
        purse->onCurrencyChange.Remove(this, &UpgradeCastlePart::RefreshPriceUI);
}

void UpgradeCastlePart::Init(int woodPrice, int coinsPrice, bool tutorial, bool _canShowRv, int _level, Vec2 cell) {
    auto jobs = TimedCastleBuildingController::Instance();
    level = _level;
    canShowRV = _canShowRv && !(jobs && jobs->abActive);
    position = cell;
    price = woodPrice;
    moneyPrice = coinsPrice;
    cachedInstant = false;
    Show(tutorialPointer, tutorial);
    PriceText::Show(priceText, price, CurrencyType::Wood);
    PriceText::Show(moneyPriceText, moneyPrice, CurrencyType::Coin);

    auto purse = CurrencyController::Instance();
    const bool canPay = purse && purse->CanPay({.coins = moneyPrice, .wood = price});
    if (!canPay && canShowRV) return ShowRVUI();
    Show(RVUI, false);
    Show(normalUI, true);
    isRVButton = false;
}

void UpgradeCastlePart::RefreshPriceUI() {
    PriceText::Recolour(priceText, price, CurrencyType::Wood);
    PriceText::Recolour(moneyPriceText, moneyPrice, CurrencyType::Coin);
}

void UpgradeCastlePart::DisableTutorialPointer() { Show(tutorialPointer, false); }

void UpgradeCastlePart::DetectClick() {
    CastleBuildingController::Instance()->DisableTutorialPointers();
    auto jobs = TimedCastleBuildingController::Instance();
    if (!jobs || !jobs->abActive) return void(TriggerPanelData(false));
    auto panels = PanelController::Instance();
    auto card = panels->GetPanel<BuildingPartInfoPanel>();
    if (!card) return;
    panels->OpenSinglePanel(card);
    card->SetData(Object(), 1, moneyPrice, price, level, isRVButton);
}

bool UpgradeCastlePart::TriggerPanelData(bool instant) {
    if (isRVButton) {
        if (!rvAvailable) TesLog::Log("RV not available yet, please wait…", *this);
        OnRVClick();
        return false;
    }
    cachedInstant = instant;
    return SpendAndUpgrade();
}

bool UpgradeCastlePart::SpendAndUpgrade() {
    const Price whole{.coins = moneyPrice, .wood = price};
    if (!CurrencyController::Instance()->Pay(whole, PlacementType::Castle_Upgrade)) return false;
    auto editor = CastleBuildingController::Instance();
    editor->UpdateLastUpgradedCastleLevel(level);
    if (auto analytics = AnalyticsController::Instance()) {
        analytics->TrackWoodCostEvent(price, "城堡升级");
        analytics->TrackCoinCostEvent(moneyPrice, "城堡升级");
    }
    if (auto panel = CastlePanel::Instance()) panel->SetPositionAndPlay(Place().Position());
    editor->UpgradeElement(addPoint, false, cachedInstant, level - 1, false);
    return true;
}

// The free one.

void UpgradeCastlePart::ShowRVUI() {
    Show(RVUI, true);
    Show(normalUI, false);
    isRVButton = true;
    Object()->name = "RV_BUILD_CASTLE";
}

void UpgradeCastlePart::SetAdAvailable(bool available) {
    rvAvailable = available;
    if (!available) {
        Show(watchAdIcon, false);
        return StartSpinner();
    }
    StopSpinner();
    Show(noRVBoughtUI, isNoRVActive);
    Show(watchAdIcon, !isNoRVActive);
}

void UpgradeCastlePart::StartSpinner() {
    if (!spinner) return;
    spinner->SetActive(true);
    Tweens::Kill(spinner);
    Tweens::Spin(spinner, {0, 0, -360}, 1).Eased(Ease::Linear).Repeated(Forever);
}

void UpgradeCastlePart::StopSpinner() {
    if (!spinner) return;
    Tweens::Kill(spinner);
    spinner->SetActive(false);
}

void UpgradeCastlePart::OnRVClick() {
    if (Object()->IsActive() && rvAvailable) ShowRVWithDelay();
}

void UpgradeCastlePart::ShowRVWithDelay() {
    if (isNoRVActive) return OnRVWatched(true);
    // The tag may be gone when the video ends.
    Ref<UpgradeCastlePart> self(this);
    const auto tell = [self](bool isWatched) {
        if (self) self->OnRVWatched(isWatched);
    };
    Mistvale::IAA::IAA::ShowRewardedVideoAd(
        tell,
        [self, tell](int) {
            if (self) TesLog::LogError("广告播放失败", *self);
            tell(false);
        },
        "升级城堡广告点测试");
}

void UpgradeCastlePart::OnRVWatched(bool success) {
    if (!success) return TesLog::Log("RV failed or closed", *this);
    QuestsProgressListener::RVWatch();
    if (auto panel = CastlePanel::Instance()) panel->SetPositionAndPlay(Place().Position());
    // The upgrade removes all tags, and this one with them.
    const Ref<UpgradeCastlePart> self(this);
    auto editor = CastleBuildingController::Instance();
    editor->UpgradeElement(addPoint, false, false, 0, false);
    VibrationsController::VibrateVictory();
    editor->UpdateLastUpgradedCastleLevel(-1);
    if (!self) return;
    Show(RVUI, false);
    Show(normalUI, true);
    StopSpinner();
    Show(watchAdIcon, true);
    if (!isNoRVActive) rvAvailable = false;
}
