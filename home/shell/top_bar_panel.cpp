#include "home/shell/top_bar_panel.h"

#include "engine/motion/tween.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/menu_panel.h"
#include "home/store/iap/store_controller.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"

void TopBarPanel::Init() {
    Panel::Init();
    currencySetups = Object()->GetAllInChildren<UICurrencySetup>(SceneObject::Inactive::Included);
    SetCurrencySetup(CurrencySetupType::MainMenu);
    if (auto currencies = CurrencyController::Instance())
        currencies->onShownChanged.Add(this, &TopBarPanel::AnimateCurrencyChange);
}

Ref<UICurrencySetup> TopBarPanel::GetCurrencySetup(CurrencySetupType type) const {
    for (const auto& setup : currencySetups)
        if (setup->CompareSetupType(type)) return setup;
    return nullptr;
}

void TopBarPanel::SetCurrencySetup(CurrencySetupType type) {
    if (activeCurrencySetup && activeCurrencySetup->CompareSetupType(type)) return;
    SetCanvasOverrideSorting(type == CurrencySetupType::Shop || type == CurrencySetupType::ChestOpening);
    for (const auto& setup : currencySetups) {
        bool isWanted = setup->CompareSetupType(type);
        setup->Object()->SetActive(isWanted);
        if (isWanted) activeCurrencySetup = setup;
    }
    if (activeCurrencySetup) activeCurrencySetup->OpenSetup();
}

void TopBarPanel::SetCanvasOverrideSorting(bool toggle) {
    auto canvas = Get<Canvas>();
    if (!canvas) return;
    canvas->overridesOrder = toggle;
    if (toggle) canvas->order = 1;
}

Ref<UiRect> TopBarPanel::GetForgeIconRect() {
    Ref<UICurrencySetup> menu = GetCurrencySetup(CurrencySetupType::MainMenu);
    if (!activeCurrencySetup) activeCurrencySetup = menu;
    return activeCurrencySetup->forgeIconRect ? activeCurrencySetup->forgeIconRect : menu->forgeIconRect;
}

void TopBarPanel::ToggleHomeButton(bool toggle) {
    Ref<UiRect> rect = homeButton->Get<UiRect>();
    homeButton->isInteractable = toggle;
    Tweens::Kill(rect);
    auto slide = [&](float x, Ease ease) {
        Tweens::To(rect, &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition, Vec2(x, rect->AnchoredPosition().y),
                   0.5f)
            .Eased(ease);
    };
    if (toggle) homeButton->Object()->SetActive(true);
    slide(toggle ? 0 : 400, toggle ? Ease::OutBack : Ease::InBack);
    if (!toggle) homeButton->Object()->SetActive(false);
}

void TopBarPanel::OnHomeClicked() {
    auto castle = CastleBuildingController::Instance();
    if (castle && castle->isMoveTutorial) return;
    OpenMenuPanel();
    if (auto store = Tessaro::Internal::IAP::StoreController::Instance()) store->CloseShop(false);
    if (auto tutorial = TutorialController::Instance()) tutorial->CompleteTutorial(6, false);
}

void TopBarPanel::OpenMenuPanel() {
    PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
    if (auto menu = MainMenuController::Instance()) menu->CloseCastleBuilder();
    if (auto card = PanelController::Instance()->GetPanel<BuildingPartInfoPanel>()) card->Close();
    if (auto card = PanelController::Instance()->GetPanel<TimedBuildingInProgressPanel>()) card->Close();
}
