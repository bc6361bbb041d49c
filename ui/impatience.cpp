#include "ui/impatience.h"

#include "core/usual_pace.h"
#include "engine/input/input.h"
#include "engine/ui/pointer.h"

void Impatience::OnFrame() {
    if (Time::Scale() == 0) return;  // the game stands still, and somebody else lets it go on
    if (!isOnlyShowing || !isOnlyShowing()) return Calm();
    if (isHurrying || !Input::IsPressed()) return;
    isHurrying = true;
    if (bringsButtons) Pointer::ExpectSecondTap(Input::Pointer());
    Time::SetScale(hurriedScale);
}

void Impatience::Calm() {
    if (std::exchange(isHurrying, false)) Time::SetScale(UsualPace::TimeScale());
}
