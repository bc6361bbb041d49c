#include "field/battle/turn_clock.h"

#include "core/localization/localization.h"
#include "engine/math/numbers.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "field/battle/hud/world_space_ui.h"
#include "ui/kit/background.h"

void TurnClock::Show(bool shown, PlayingSide side) {
    if (!shown || !isRunning) timer = maxTimeForTurn;
    isRunning = shown;
    if (shown) {
        localizedSeconds = Quillon::Distribution::Localization::GetTranslation("clock_seconds");
        UpdateTimerBackgroundColor(side);
    }
    if (timerAnim) timerAnim->Set("Active", shown);
}

void TurnClock::UpdateTimerBackgroundColor(PlayingSide side) {
    auto markers = WorldSpaceUI::Instance();
    if (!markers || !timerColorBackground) return;
    const Gradient& colors = markers->GetCastleHealthBarColor(side);
    timerColorBackground->Change([&](Tessaro::BackgroundLook& look) {
        look.enableGradient = true;
        look.gradientFrom = colors.At(0);
        look.gradientTo = colors.At(1);
    });
}

void TurnClock::Run() {
    if (!isRunning || isHeld) return;
    timer -= Time::Delta();
    if (timer <= 0) {
        timer = 0;
        onExpired();
    }
    ShowTime();
}

int TurnClock::SecondsShown(float timer) { return RoundToInt(double(std::max(timer, 0.f)) * 100) / 100; }

float TurnClock::SliderShown(float share) { return share <= 0 ? 0 : std::min(share, 1.f) * 0.95f + 0.05f; }

void TurnClock::ShowTime() {
    if (timerField) timerField->SetText(std::to_string(SecondsShown(timer)) + localizedSeconds);
    if (timerSlider) timerSlider->SetQuietly(SliderShown(timer / maxTimeForTurn));
}
