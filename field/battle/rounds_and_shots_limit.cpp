#include "field/battle/rounds_and_shots_limit.h"

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/roster/units_controller.h"
#include "field/combat/units/agent.h"
#include "ui/panel_controller.h"

using Quillon::Distribution::Localization;

namespace {

int ShotsOf(const std::vector<Ref<Agent>>& units) {
    int shots = 0;
    for (const auto& unit : units) shots += unit->shotsLeft;
    return shots;
}

Ref<MainIngamePanel> Panel() { return PanelController::Find<MainIngamePanel>(); }

}  // namespace

void RoundsAndShotsLimit::OnInitialized() {
    abActive = Ravelok::BattleSettings::GetConfig()->useRoundsAndShotsLimitCombat;
}

void RoundsAndShotsLimit::SetRounds(int customRounds) {
    rounds = customRounds;
    if (auto units = UnitsController::Instance(); units && customRounds < 0)
        rounds = 2 * std::min(ShotsOf(units->playerUnits), ShotsOf(units->enemyUnits));
    startingRounds = rounds;
    if (roundsOverText)
        roundsOverText->SetText(
            Format("{0} {1}/{2}", Localization::GetTranslation("ingame_top_round"), rounds, rounds));
    RefreshRoundsInfo();
}

void RoundsAndShotsLimit::ReduceRound() {
    --rounds;
    RefreshRoundsInfo();
}

void RoundsAndShotsLimit::RefreshRoundsInfo() {
    if (auto panel = Panel()) panel->UpdateRounds(GetCurrentRound(), startingRounds);
}

void RoundsAndShotsLimit::TriggerRoundsText() {
    if (auto panel = Panel()) panel->ToggleRounds(abActive || Ravelok::BattleSettings::GetConfig()->roundsLimit);
}

void RoundsAndShotsLimit::ShowRoundInfo() {
    if (!roundInfo) return;
    roundInfoText->SetText(rounds == 1 ? Localization::GetTranslation("ingame_lastRound")
                                       : Format(Localization::GetTranslation("ingame_roundRemain"), rounds));
    roundInfo->SetActive(false);
    roundInfo->SetActive(true);
}
