#include "field/combat/shots/laser_man_timer.h"

#include "engine/motion/transform_tweens.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "ui/format_number.h"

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
    timerText->SetText(FormatNumber::Decimal(timeTargetFactor, "0.#"));
    slider->SetQuietly(timeTarget > 0 ? timeTargetFactor / timeTarget : 0);
}

void LaserManTimer::StopTimer() {
    if (!std::exchange(initialized, false)) return;
    Tweens::Kill(panel);
    Tweens::Scale(panel, 0, 0.25f).OnComplete([panel = panel] { panel->SetActive(false); });
}
