#include "home/shell/top_bar_panel.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/retention/leaderboard/global_leaderboard_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_panel.h"
#include "home/retention/profile/profile_info_panel.h"
#include "home/retention/quests/quests_panel.h"
#include "home/shell/top_bar_panel_iap.h"
#include "home/store/iap/store_controller.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"

namespace {

struct Screen {
    bool (*isOpen)();
    CurrencySetupType spends;
    bool leadsHome = true;
};
// From the one that covers all others down to the menu.
const Screen screens[] = {
    {PanelController::IsOpen<ChestOpeningPanel>, CurrencySetupType::ChestOpening, false},
    {PanelController::IsOpen<TopBarPanelIAP>, CurrencySetupType::Shop},
    {PanelController::IsOpen<UnitsPanel>, CurrencySetupType::Units},
    {PanelController::IsOpen<CastlePanel>, CurrencySetupType::Castle},
    {PanelController::IsOpen<UtilitiesPanel>, CurrencySetupType::Utilities},
    {PanelController::IsOpen<WeeklyLeaderboardPanel>, CurrencySetupType::Leaderboard},
    {PanelController::IsOpen<QuestsPanel>, CurrencySetupType::Quests},
    {PanelController::IsOpen<GlobalLeaderboardPanel>, CurrencySetupType::None},
    {PanelController::IsOpen<ProfileInfoPanel>, CurrencySetupType::MainMenu},
    {PanelController::IsOpen<MenuPanel>, CurrencySetupType::MainMenu, false},
};

}  // namespace

void TopBarPanel::Init() {
    Panel::Init();
    currencySetups = Object()->GetAllInChildren<UICurrencySetup>(SceneObject::Inactive::Included);
    SetCurrencySetup(CurrencySetupType::MainMenu);
    if (auto currencies = CurrencyController::Instance())
        currencies->onShownChanged.Add(this, &TopBarPanel::AnimateCurrencyChange);
    onAnyOpenedOrClosed.Add(this, &TopBarPanel::FollowScreens);
}

// While one screen gives way to the next, the bar stays as it is.
void TopBarPanel::FollowScreens() {
    const auto top = std::ranges::find_if(screens, [](const Screen& screen) { return screen.isOpen(); });
    if (top == std::end(screens)) return;
    SetCurrencySetup(top->spends);
    if (IsHomeButtonActive() != top->leadsHome) ToggleHomeButton(top->leadsHome);
}

Ref<UICurrencySetup> TopBarPanel::GetCurrencySetup(CurrencySetupType type) const {
    for (const auto& setup : currencySetups)
        if (setup->CompareSetupType(type)) return setup;
    return nullptr;
}

void TopBarPanel::SetCurrencySetup(CurrencySetupType type) {
    if (activeCurrencySetup && activeCurrencySetup->CompareSetupType(type)) return;
    for (const auto& setup : currencySetups) {
        bool isWanted = setup->CompareSetupType(type);
        setup->Object()->SetActive(isWanted);
        if (isWanted) activeCurrencySetup = setup;
    }
    if (activeCurrencySetup) activeCurrencySetup->OpenSetup();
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
    if (auto tutorial = TutorialController::Instance()) tutorial->CompleteTutorial(MenuLesson::LeaveUnits);
}

void TopBarPanel::OpenMenuPanel() {
    PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
    if (auto menu = MainMenuController::Instance()) menu->CloseCastleBuilder();
    if (auto card = PanelController::Find<BuildingPartInfoPanel>()) card->Close();
    if (auto card = PanelController::Find<TimedBuildingInProgressPanel>()) card->Close();
}
