#include "home/retention/leaderboard/weekly_leaderboard_button_handler.h"

#include "core/sound_players/sound_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_panel.h"
#include "home/shell/top_bar_panel.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

// The counter shows the amount with the first piece that lands on it.
void Play(const Ref<UiParticles>& flight, CurrencyType type, SoundType sound) {
    if (auto bar = PanelController::Find<TopBarPanel>()) flight->target = bar->GetCurrencyIconRect(type);
    flight->onFirstArrived.Clear();
    flight->onFirstArrived.Add(flight, [type] { CurrencyController::Instance()->UpdateShown(type, "WLB"); });
    SoundController::Play(sound);
    VibrationsController::VibrateSoft();
    flight->Play();
}

Until Landed(const Ref<UiParticles>& flight) {
    return Until([flight] { return !flight || !flight->IsActiveAndEnabled() || !flight->IsFlying(); });
}

}  // namespace

Routine WeeklyLeaderboardButtonHandler::PlayRewardParticles() {
    Play(coinsPI, CurrencyType::Coin, SoundType::PopPositiveOne);
    co_await Landed(coinsPI);
    Play(woodPI, CurrencyType::Wood, SoundType::PopPositiveTwo);
    co_await Landed(woodPI);
}

void WeeklyLeaderboardButtonHandler::OpenLeaderboard() {
    PanelController::Instance()->SetActivePanels({typeid(WeeklyLeaderboardPanel)});
}
