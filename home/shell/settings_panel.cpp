#include "home/shell/settings_panel.h"

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "engine/data/preferences.h"
#include "engine/motion/tween.h"
#include "field/battle/battle_controller.h"
#include "field/battle/turn_clock.h"
#include "home/retention/leaderboard/global_leaderboard_panel.h"
#include "home/retention/local_notification_controller.h"
#include "home/retention/profile/profile_info_panel.h"
#include "player/career/game_controller.h"
#include "sdk/mv.h"
#include "ui/panel_controller.h"
#include "ui/pause_menu_controller.h"
#include "ui/scene_reloader.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr float WindowTweenDuration = 0.5f, WindowTargetWidth = 880;

}  // namespace

void SettingsPanel::Switch::Show(bool toggle) {
    isOn = toggle;
    on->SetActive(toggle);
    off->SetActive(!toggle);
}

void SettingsPanel::Init() {
    Panel::Init();
    Quillon::Distribution::Localization::languageChanged.Add(this, &SettingsPanel::LanguageChanged);
}

void SettingsPanel::LanguageChanged() {
    if (auto reloader = SceneReloader::Instance()) reloader->RestartScene(1);
}

void SettingsPanel::Open(float animTime, bool animateFade) {
    const bool isInMenu = GameController::Instance()->gameSection == GameSection::mainMenu;
    if (profileButtonGO) profileButtonGO->SetActive(isInMenu);
    if (languageButtonGO) languageButtonGO->SetActive(isInMenu);
    if (leaderboardButtonGO)
        leaderboardButtonGO->SetActive(isInMenu &&
                                       Ravelok::MatchMakingSettings::GetConfig()->enableGlobalLeaderboardMatchMaking);
    auto settings = PauseMenuController::Instance();
    sfx.Show(settings->GetSoundEnabled());
    music.Show(settings->GetMusicEnabled());
    vibration.Show(settings->GetVibrationsEnabled());
    // Off where the desktop can't show any. Once it can, they are as the player has left them.
    const auto reminders = LocalNotificationController::Instance();
    notifications.Show(settings->GetNotificationsEnabled() && reminders && reminders->IsInitialized());
    performance.Show(settings->GetPerformanceEnabled());
    ShowBattles();
    if (windowRect) windowRect->SetSize({0, windowRect->Size().y});
    Panel::Open(animTime, animateFade);
    Unroll(WindowTargetWidth, Ease::OutCubic);
    ToggleBackButton(true);
    HoldTurn(true);
}

void SettingsPanel::Close(float, bool animateFade) {
    if (isOpen) HoldTurn(false);
    Unroll(0, Ease::InCubic);
    Panel::Close(WindowTweenDuration, animateFade);
    ToggleBackButton(false);
}

// Nobody loses a turn of a battle here.
void SettingsPanel::HoldTurn(bool isHeld) {
    const auto battle = BattleController::Instance();
    if (const auto clock = battle ? battle->Get<TurnClock>() : nullptr) clock->isHeld = isHeld;
}

void SettingsPanel::Unroll(float width, Ease ease) {
    if (!windowRect) return;
    Tweens::Kill(windowRect);
    Tweens::To(windowRect, &UiRect::Size, &UiRect::SetSize, Vec2(width, windowRect->Size().y), WindowTweenDuration)
        .Eased(ease);
}

void SettingsPanel::ToggleBackButton(bool toggle) {
    if (!backButton) return;
    auto rect = backButton->Get<UiRect>();
    if (toggle) backButton->Object()->SetActive(true);
    backButton->isInteractable = toggle;
    Tweens::Kill(rect);
    Vec2 goal{toggle ? -470.f : 500.f, rect->AnchoredPosition().y};
    Tweens::To(rect, &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition, goal, 0.75f)
        .Eased(toggle ? Ease::OutBack : Ease::InBack);
    if (!toggle) backButton->Object()->SetActive(false);
}

void SettingsPanel::ShowBattles() {
    auto game = GameController::Instance();
    int wins = game ? game->GetWins() : 0, losses = game ? game->GetLoses() : 0, games = wins + losses;
    float share = games > 0 ? float(wins) / float(games) : 0;
    winsSlider->SetQuietly(share);
    lossesSlider->SetQuietly(games > 0 ? 1 - share : 0);
    winsAmountText->SetText(std::to_string(wins));
    lossesAmountText->SetText(std::to_string(losses));
}

void SettingsPanel::ToggleSFX() {
    // Music that was never switched by itself would go with the sounds.
    if (sfx.isOn) PauseMenuController::Instance()->ToggleMusic(music.isOn);
    sfx.Show(!sfx.isOn);
    PauseMenuController::Instance()->ToggleSFX(sfx.isOn);
    if (sfx.isOn) GameController::Instance()->PlayClick();
}

void SettingsPanel::ToggleMusic() {
    music.Show(!music.isOn);
    PauseMenuController::Instance()->ToggleMusic(music.isOn);
}

void SettingsPanel::ToggleVibration() {
    vibration.Show(!vibration.isOn);
    PauseMenuController::Instance()->ToggleVibration(vibration.isOn);
    if (vibration.isOn) VibrationsController::VibrateSoft();
}

void SettingsPanel::TogglePerformance() {
    performance.Show(!performance.isOn);
    PauseMenuController::Instance()->TogglePerformance(performance.isOn);
}

void SettingsPanel::ToggleNotifications() {
    auto service = LocalNotificationController::Instance();
    if (notifications.isOn && service) service->ClearNotifications();
    notifications.Show(!notifications.isOn);
    PauseMenuController::Instance()->ToggleNotifications(notifications.isOn);
    if (!notifications.isOn || !service || service->IsInitialized()) return;
    service->RequestAuthorization([self = Ref<SettingsPanel>(this)](bool isGranted) {
        if (!isGranted && self) self->notifications.Show(false);  // the wish is kept
    });
}

void SettingsPanel::ForceClose() { PanelController::Instance()->CloseSinglePanel<SettingsPanel>(); }
void SettingsPanel::OpenProfileInfoPanel() { PanelController::Instance()->SetActivePanels({typeid(ProfileInfoPanel)}); }
void SettingsPanel::OpenCustomServer() { Mistvale::MV::Platform().OpenCustomerService(2); }
void SettingsPanel::OpenGlobalLeaderboard() {
    PanelController::Instance()->SetActivePanels({typeid(GlobalLeaderboardPanel)});
}

std::string SettingsPanel::GetActiveLanguage() { return Preferences::Device().GetString("AppLanguage", "EN"); }
