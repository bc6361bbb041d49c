#include "field/battlefield/camera_magnifier.h"

#include "engine/math/numbers.h"
#include "field/combat/projectile_controller.h"

void MagnifierView::OnLateFrame() {
    auto aim = ProjectileController::Instance();
    bool isAiming = aim && aim->isTouching && aim->enoughForceToFire;
    constexpr float fadeSeconds = 0.15f;
    group->opacity = MoveTowards(group->opacity, isAiming ? 1 : 0, Time::UnscaledDelta() / fadeSeconds);
    lens->SetEnabled(group->opacity > 0);
    if (!isAiming) return;
    lens->Place().SetPosition(aim->firingPosition + offset);
    if (auto main = Camera::Main()) lens->background = main->background;
}
