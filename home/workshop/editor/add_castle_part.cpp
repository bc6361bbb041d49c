#include "home/workshop/editor/add_castle_part.h"

#include "field/castle/castle_maker.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/editor/price_text.h"
#include "home/workshop/editor/upgrade_castle_part.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "ui/panel_controller.h"

void AddCastlePart::OnEnabled() {
    if (auto purse = CurrencyController::Instance()) purse->onCurrencyChange.Add(this, &AddCastlePart::RefreshPriceUI);
}
void AddCastlePart::OnDisabled() {
    if (auto purse = CurrencyController::Instance())
        purse->onCurrencyChange.Remove(this, &AddCastlePart::RefreshPriceUI);
}

void AddCastlePart::Init(bool isLocked, int woodPrice, int, bool isTutorialLocked, bool showTutorial) {
    locked = isLocked;
    tutorialLocked = isTutorialLocked;
    price = woodPrice;
    if (tutorialPointer) tutorialPointer->SetActive(showTutorial);
    PriceText::Show(priceText, price, CurrencyType::Wood);
    if (unlockedHolder) unlockedHolder->SetActive(!locked);
    if (lockedHolder) lockedHolder->SetActive(locked);
    if (tutorialLocked) Object()->SetActive(false);
}

void AddCastlePart::RefreshPriceUI() { PriceText::Recolour(priceText, price, CurrencyType::Wood); }

void AddCastlePart::DisableTutorialPointer() {
    if (tutorialPointer) tutorialPointer->SetActive(false);
}

void AddCastlePart::DetectClick() {
    if (locked || tutorialLocked) return;
    auto editor = CastleBuildingController::Instance();
    editor->DisableTutorialPointers();
    auto jobs = TimedCastleBuildingController::Instance();
    if (!jobs || !jobs->abActive) return void(TriggerPanelData(false));
    if (auto upgrade = Get<UpgradeCastlePart>(); upgrade && editor->castleMaker->WhereCanAddElement().empty())
        return upgrade->DetectClick();
    auto panels = PanelController::Instance();
    auto card = panels->GetPanel<BuildingPartInfoPanel>();
    if (!card) return;
    panels->OpenSinglePanel(card);
    card->SetData(Object(), 0, 0, price, 1, false);
}

bool AddCastlePart::TriggerPanelData(bool instant) {
    if (!CurrencyController::Instance()->Pay({.wood = price}, PlacementType::Castle_Buy)) return false;
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackWoodCostEvent(price, "城堡建设");
    if (auto panel = CastlePanel::Instance()) panel->SetPositionAndPlay(Place().Position());
    auto editor = CastleBuildingController::Instance();
    if (forUpgrading)
        editor->UpgradeElement(addPoint, false, instant, 0, false);
    else
        editor->AddPartAtIndex(addPoint, instant, false);
    return true;
}
