/*
 * Checks the connection about once a second, freezes the game when it is lost and counts down
 * while it stays away. Watch calls Freeze and GoOn; OnFrame runs the countdown, and when time is
 * up with a battle at stake it looks once more before LoseGame. Waits and countdown use real time,
 * since the time scale is 0 meanwhile.
 */
#include "field/battle/no_internet_controller.h"

#include <cmath>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/net/reachability.h"
#include "engine/ui/label.h"
#include "field/battle/lost_game_pop_up.h"
#include "sdk/endpoints.h"

void NoInternetController::OnInitialized() { Start(Watch()); }

bool NoInternetController::IsOnline() const {
    return !simulateInternetLoss && IsReachable(Mistvale::Endpoints::Base());
}

Routine NoInternetController::Watch() {
    constexpr float betweenLooks = 1, lastLook = 1;
    for (;;) {
        co_await RealSeconds(betweenLooks);
        // Nothing has changed: online and not lost, or offline and already lost.
        if (IsOnline() != isInternetLost) continue;
        if (!isInternetLost) {
            Freeze();
            continue;
        }
        // The countdown rests during the second look, so nobody loses while the network seems to
        // be back. If it isn't, the count goes on from the same time.
        isCountingDown = false;
        co_await RealSeconds(lastLook);
        if (IsOnline())
            GoOn();
        else
            isCountingDown = true;  // gone again
    }
}

void NoInternetController::Freeze() {
    isInternetLost = isCountingDown = true;
    timeRemaining = reconnectTimeLimit;
    scaleBefore = Time::Scale() > 0 ? Time::Scale() : 1;  // 0: the player is away
    Time::SetScale(0);
    if (noConnectionUI) noConnectionUI->SetActive(true);
    Log::Info(Format("Reconnect within {0} seconds, or you'll lose.", reconnectTimeLimit));
}

void NoInternetController::GoOn() {
    isInternetLost = isCountingDown = false;
    Time::SetScale(scaleBefore);
    if (noConnectionUI) noConnectionUI->SetActive(false);
    Log::Info("[NoInternetController] Reconnected");
}

void NoInternetController::OnFrame() {
    if (!isCountingDown) return;
    timeRemaining -= Time::UnscaledDelta();
    const bool isAtStake = LostGamePopUp::IsBattleAtStake();
    if (inGameUI) inGameUI->SetActive(isAtStake);
    // Rounded up, so 0.4 still shows 1, and 0 appears only when the time is over.
    if (countdownText) countdownText->SetText(std::to_string(std::max(0, int(std::ceil(timeRemaining)))));
    if (!isAtStake || timeRemaining > 0) return;
    // The connection may have come back since the last look.
    if (IsOnline())
        GoOn();
    else
        LoseGame();
}

void NoInternetController::LoseGame() {
    Stop();
    if (popUpLostGame) popUpLostGame->SetActive(true);
}

void NoInternetController::Stop() {
    StopAllRoutines();
    isCountingDown = false;
    if (noConnectionUI) noConnectionUI->SetActive(false);
}
