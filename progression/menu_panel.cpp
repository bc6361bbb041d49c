/*
 * Fills the menu's first screen and leads on to the settings, castle and unit screens. Opening
 * sets the top bar, opens the base panel and then brings the player's name, icon and arena up to
 * date, before the login streak and the offers get their turn. Name and icon are also refreshed by
 * events while the game runs. Other controllers are looked up at each use, so nothing here keeps a
 * pointer to them.
 */
#include "progression/menu_panel.h"

#include "battle/arena_progression_controller.h"
#include "battlefield/map_controller.h"
#include "castle/castle_panel.h"
#include "core/game/game_controller.h"
#include "core/game/main_menu_controller.h"
#include "core/game/so_holder.h"
#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "progression/arena_data.h"
#include "progression/menu_daily_win_rewards_tracker.h"
#include "progression/trainers_panel.h"
#include "progression/units_panel.h"
#include "retention/login_streak_controller.h"
#include "retention/profile_info_controller.h"
#include "store/pop_up_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/shell/settings_panel.h"
#include "ui/shell/top_bar_panel.h"

void MenuPanel::Init() {
    Panel::Init();
    if (auto game = GameController::Instance())
        game->OnNameChange.Add(this, [this](const std::string&) { ShowPlayer(); });
    if (auto profile = ProfileInfoController::Instance())
        profile->OnProfileIconChanged.Add(this, &MenuPanel::ShowPlayer);
}

void MenuPanel::Open(float animTime, bool animateFade) {
    if (auto bar = PanelController::Instance()->GetPanel<TopBarPanel>()) {
        bar->SetCurrencySetup(CurrencySetupType::MainMenu);
        // This screen is home already, so the button that leads here is hidden. Close shows it
        // again for the screens that follow.
        bar->ToggleHomeButton(false);
    }
    Panel::Open(animTime, animateFade);
    ShowPlayer();
    HandleArenaProgressionSetup();
    if (auto days = MenuDailyWinRewardsTracker::Instance()) days->SetData();
    if (auto streak = LoginStreakController::Instance()) {
        streak->SetUIAndOpenPopUpIfNewDay(true);
        streak->ShowPopUpIfReady();
    }
    if (auto offers = PopUpController::Instance()) offers->OnMainMenuOpened();
}

void MenuPanel::Close(float animTime, bool animateFade) {
    Panel::Close(animTime, animateFade);
    if (auto bar = PanelController::Instance()->GetPanel<TopBarPanel>()) bar->ToggleHomeButton(true);
}

void MenuPanel::ShowPlayer() {
    // Scene fields may be unset and are then skipped, but the controllers behind them are taken as
    // present: they must exist before the panel is opened.
    if (profileIcon) profileIcon->SetData(ProfileInfoController::Instance()->GetEquippedIconData());
    if (nameField) nameField->SetText(GameController::Instance()->GetPlayerName());
}

// Where nothing else follows the way through the arenas.
void MenuPanel::ShowArena() {
    auto progress = ArenaProgressionController::Instance();
    int index = progress->GetCurrentArenaIndex(), trophies = progress->GetCurrentTrophies();
    // The map controller can be there without maps, and then the background is left alone.
    if (auto maps = MapController::Instance(); maps && !maps->maps.empty()) maps->SetMainMenuMapForArena(index);
    const ArenaData& arena = SOHolder::Instance()->GetArenaData(index);
    // An arena whose maxTrophies does not exceed its entry has no end: the field shows the bare
    // count and the bar is full. The same test keeps the division below from dividing by zero.
    bool hasEnd = arena.maxTrophies > arena.trophiesRequired;
    std::string count = FormatNumber::Format(trophies);
    if (trophiesField) trophiesField->SetText(hasEnd ? count + " / " + FormatNumber::Format(arena.maxTrophies) : count);
    if (arenaField)
        arenaField->SetText(
            Format(Quillon::Distribution::Localization::GetTranslation("menu_arena"), arena.arenaIndex + 1));
    // The share of this arena's own span, not of all trophies: in an arena from 100 to 300, 150
    // trophies give 50 / 200 = 0.25.
    float way =
        hasEnd ? float(trophies - arena.trophiesRequired) / float(arena.maxTrophies - arena.trophiesRequired) : 1;
    // Trophies can lie outside the arena's span, and the raw share with them: 80 in that same
    // arena would give -0.1, which becomes 0.
    if (arenaBar) arenaBar->SetQuietly(Clamp01(way));
}

void MenuPanel::OnSettingsButtonClicked() { PanelController::Instance()->OpenSinglePanel<SettingsPanel>(); }

void MenuPanel::OnCastleButtonClicked() {
    PanelController::Instance()->SetActivePanels({typeid(CastlePanel)});
    MainMenuController::Instance()->OpenCastleBuilder();
}

void MenuPanel::OnUnitsButtonClicked() {
    std::vector<std::type_index> screens{typeid(UnitsPanel)};
    // The trainers stand beside the unit cards only when upgrades take time; otherwise the units
    // screen opens alone.
    if (Ravelok::UnitProgression::GetConfig()->timedUpgrading) screens.push_back(typeid(TrainersPanel));
    PanelController::Instance()->SetActivePanels(screens);
    MainMenuController::Instance()->OpenCastleInterior();
}

void MenuPanel::ToggleBattleButtonInteractable(bool toggle) {
    if (battleButton) battleButton->isInteractable = toggle;
}

void MenuPanel::PunchScaleBattleButton() {
    Ref<SceneObject> button = battleButton->Object();
    Tweens::Kill(button);
    // A punch that is killed halfway may leave the button larger or smaller. Without going back to
    // full size, the next punch would start from there and the error would stay.
    button->transform.SetLocalScale(Vec3::One());
    Tweens::PunchScale(button, Vec3::One() * 0.25f, 0.75f, 2, 1).Delayed(0.25f);
}
