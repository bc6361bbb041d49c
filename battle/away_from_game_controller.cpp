/*
 * Times how long the game stays minimised during a battle and restarts the scene on return if the
 * limit was reached. The same event reports leaving and coming back, and awaySince carries the
 * start from one to the other.
 */
#include "battle/away_from_game_controller.h"

#include <chrono>

#include "core/game/game_controller.h"
#include "engine/app/application.h"
#include "retention/tutorial/tutorial_controller.h"

namespace {

// The game's own clocks stand still while it is minimised.
double RealNow() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}  // namespace

void AwayFromGameController::OnInitialized() { Application::onPaused.Add(this, &AwayFromGameController::OnPaused); }

bool AwayFromGameController::IsInGame() const {
    return !onlyInGame || GameController::Instance()->gameSection == GameSection::inGame;
}

void AwayFromGameController::OnPaused(bool isAway) {
    if (isAway) {
        // A second pause event keeps the first start time.
        if (awaySince < 0 && IsInGame()) awaySince = RealNow();
        return;
    }
    bool wasTooLong = awaySince >= 0 && RealNow() - awaySince >= double(awayTimeLimit);
    // Cleared on each return, so the next absence is timed afresh.
    awaySince = -1;
    bool isFirstLesson = TutorialController::Instance()->gameElementTutorialIndex == 0;
    if (wasTooLong && IsInGame() && !isFirstLesson) GameController::Instance()->RestartScene();
}
