#include "field/battle/away_from_game_controller.h"

#include <chrono>

#include "engine/app/application.h"
#include "field/battle/lost_game_pop_up.h"
#include "field/battle/no_internet_controller.h"

namespace {

// The game's own clocks stand still while it is minimised.
double RealNow() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}  // namespace

void AwayFromGameController::OnInitialized() { Application::onPaused.Add(this, &AwayFromGameController::OnPaused); }

void AwayFromGameController::OnPaused(bool isAway) {
    if (isAway) {
        if (awaySince < 0 && LostGamePopUp::IsBattleAtStake()) awaySince = RealNow();
        return;
    }
    const bool wasTooLong = awaySince >= 0 && RealNow() - awaySince >= double(awayTimeLimit);
    awaySince = -1;
    if (!wasTooLong || !LostGamePopUp::IsBattleAtStake()) return;
    if (auto network = NoInternetController::Instance()) network->Stop();
    if (popUpLostGame) popUpLostGame->SetActive(true);
}
