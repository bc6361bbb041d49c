#include "home/retention/leaderboard/weekly_leaderboard_button_handler.h"

#include "core/sound_players/sound_controller.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_panel.h"
#include "home/shell/top_bar_panel.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

void Tell(SoundType type) {
    SoundController::Play(type);
    VibrationsController::VibrateSoft();
}

// The counter shows the amount with the first piece that lands on it.
void Prepare(const Ref<UiParticles>& flight, CurrencyType type) {
    if (auto bar = PanelController::Find<TopBarPanel>()) flight->target = bar->GetCurrencyIconRect(type);
    flight->onFirstArrived.Clear();
    flight->onLastArrived.Clear();
    flight->onFirstArrived.Add(flight, [type] { CurrencyController::Instance()->UpdateShown(type, "WLB"); });
}

}  // namespace

void WeeklyLeaderboardButtonHandler::PlayRewardParticles() {
    Prepare(coinsPI, CurrencyType::Coin);
    Prepare(woodPI, CurrencyType::Wood);
    coinsPI->onLastArrived.Add(this, &WeeklyLeaderboardButtonHandler::OnCoinsLanded);
    woodPI->onLastArrived.Add(this, &WeeklyLeaderboardButtonHandler::OnWoodLanded);
    Tell(SoundType::PopPositiveOne);
    coinsPI->Play();
}

void WeeklyLeaderboardButtonHandler::OpenLeaderboard() {
    PanelController::Instance()->SetActivePanels({typeid(WeeklyLeaderboardPanel)});
}

void WeeklyLeaderboardButtonHandler::OnCoinsLanded() {
    coinsPI->onLastArrived.Clear();
    Tell(SoundType::PopPositiveTwo);
    woodPI->Play();
}

void WeeklyLeaderboardButtonHandler::OnWoodLanded() {
    woodPI->onLastArrived.Clear();
    if (auto conclusion = ConclusionController::Instance()) conclusion->SetContinueConclusion(true);
}
