#include "field/battle/away_from_game_controller.h"

#include <chrono>

#include "engine/app/application.h"
#include "field/battle/lost_game_pop_up.h"
#include "field/battle/no_internet_controller.h"
#include "player/career/game_controller.h"

namespace {

// The battle's own clock stands still meanwhile.
double RealNow() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}  // namespace

void AwayFromGameController::OnInitialized() { Application::onPaused.Add(this, &AwayFromGameController::OnPaused); }

void AwayFromGameController::OnPaused(bool isAway) {
    if (isAway) {
        if (awaySince < 0 && LostGamePopUp::IsBattleAtStake()) awaySince = RealNow();
        isPlayerAway = true;
        return;
    }
    GoOn();
    const bool wasTooLong = awaySince >= 0 && RealNow() - awaySince >= double(awayTimeLimit);
    awaySince = -1;
    if (!wasTooLong || !LostGamePopUp::IsBattleAtStake()) return;
    if (auto network = NoInternetController::Instance()) network->Stop();
    if (popUpLostGame) popUpLostGame->SetActive(true);
}

// It also stops a battle that begins meanwhile. Whoever wanted to change the speed gets it when the player is back.
void AwayFromGameController::OnFrame() {
    if (!isPlayerAway || Time::Scale() == 0) return;
    if (GameController::Instance()->gameSection != GameSection::inGame) return;
    scaleBefore = Time::Scale();
    Time::SetScale(0);
}

void AwayFromGameController::GoOn() {
    auto network = NoInternetController::Instance();
    const bool isFrozen = network && network->isInternetLost;  // it goes on with the network
    if (std::exchange(isPlayerAway, false) && Time::Scale() == 0 && !isFrozen) Time::SetScale(scaleBefore);
}
