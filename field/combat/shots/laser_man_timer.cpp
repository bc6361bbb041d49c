#include "field/combat/shots/laser_man_timer.h"

#include "engine/math/numbers.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"

void LaserManTimer::Init(float seconds) {
    if (std::exchange(initialized, true)) return;
    timeTarget = timeTargetFactor = seconds;
    Tweens::Kill(panel);
    panel->transform.SetLocalScale({});
    panel->SetActive(true);
    Tweens::Scale(panel, 1, 0.25f);
    UpdateVisual();
}

void LaserManTimer::OnFrame() {
    if (!initialized) return;
    timeTargetFactor = std::max(timeTargetFactor - Time::Delta(), 0.f);
    if (timeTargetFactor <= 0) StopTimer();
    UpdateVisual();
}

void LaserManTimer::UpdateVisual() {
    const int tenths = RoundToInt(double(timeTargetFactor) * 10);
    std::string text = std::to_string(tenths / 10);
    if (tenths % 10) text += "." + std::to_string(tenths % 10);
    timerText->SetText(text);
    slider->SetQuietly(timeTarget > 0 ? timeTargetFactor / timeTarget : 0);
}

void LaserManTimer::StopTimer() {
    if (!std::exchange(initialized, false)) return;
    Tweens::Kill(panel);
    Tweens::Scale(panel, 0, 0.25f).OnComplete([panel = panel] { panel->SetActive(false); });
}
