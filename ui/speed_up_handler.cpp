#include "ui/speed_up_handler.h"

#include <algorithm>

#include "core/usual_pace.h"
#include "engine/math/numbers.h"

void SpeedUpHandler::SpeedUpProcess() {
    targetTimeScale = std::min(maxScale, targetTimeScale + step);
    Time::SetScale(targetTimeScale);
    decayRoutine.Stop();
    decayRoutine = Start(Decay(targetTimeScale));
}

void SpeedUpHandler::ResetTimeScale() {
    decayRoutine.Stop();
    if (targetTimeScale > 1) EndSpeedUp();
}

void SpeedUpHandler::EndSpeedUp() {
    targetTimeScale = 1;
    Time::SetScale(UsualPace::TimeScale());
}

// The faster it runs, the longer it lasts and the more gently it ends.
Routine SpeedUpHandler::Decay(float from) {
    co_await RealSeconds(from * 0.5f);
    float seconds = std::max(from - 1, 0.0001f);
    for (float elapsed = 0; elapsed < seconds; co_await NextFrame()) {
        if (Time::Scale() == 0) continue;  // the game stands still, and somebody else lets it go on
        Time::SetScale(Lerp(from, 1, elapsed / seconds));
        elapsed += Time::UnscaledDelta();
    }
    EndSpeedUp();
}
