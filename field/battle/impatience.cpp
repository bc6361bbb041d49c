#include "field/battle/impatience.h"

#include "core/usual_pace.h"
#include "engine/input/input.h"
#include "field/battle/battle_controller.h"

void Impatience::OnWoken() {
    BattleController::onEnded.Add(this, [this](bool) {
        isOver = true;
        EndHurry();
    });
}

bool Impatience::IsOnlyShowing() const {
    auto battle = BattleController::Instance();
    const bool isRollingIn = battle->playerReady && battle->enemyReady && !battle->matchStarted;
    return isRollingIn || (battle->endedMatch && !isOver);
}

void Impatience::OnFrame() {
    if (Time::Scale() == 0) return;  // the game stands still, and somebody else lets it go on
    if (!IsOnlyShowing()) return EndHurry();
    if (isHurrying || !Input::IsPressed()) return;
    isHurrying = true;
    Time::SetScale(hurriedScale);
}

void Impatience::EndHurry() {
    if (std::exchange(isHurrying, false)) Time::SetScale(UsualPace::TimeScale());
}
