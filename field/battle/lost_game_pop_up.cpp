/*
 * Freezes time when the pop-up is enabled, and restarts the scene after secondsShown real seconds.
 */
#include "field/battle/lost_game_pop_up.h"

#include "field/battle/battle_controller.h"
#include "player/career/game_controller.h"
#include "player/lessons/tutorial_controller.h"

bool LostGamePopUp::IsBattleAtStake() {
    return GameController::Instance()->gameSection == GameSection::inGame &&
           !TutorialController::Instance()->IsStaged(StagedBattle::Aiming) && !BattleController::Instance()->endedMatch;
}

void LostGamePopUp::OnEnabled() {
    Time::SetScale(0);
    // Counted in real time, since a time scale of 0 would hold up a scaled timer forever.
    AfterReal(secondsShown, [this] { Restart(); });
}

void LostGamePopUp::Restart() { GameController::Instance()->RestartScene(); }
