#include "field/combat/power_ups/power_up.h"

#include <algorithm>

#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/label.h"
#include "field/combat/power_ups/power_up_controller.h"

void PowerUp::OnStarted() {
    if (portalHolder) startScale = portalHolder->transform.LocalScale();
    Refresh();
}

int PowerUp::CheckPowerUp(Ref<SceneObject> projectile) {
    constexpr int forEver = 99;
    if (amountText && amount == 0) return 0;
    if (std::ranges::count(poweredUp, projectile)) return 0;
    poweredUp.push_back(projectile);
    const int result = amount;
    if (isPermanent)
        amount = amount < 0 ? -forEver : forEver;
    else
        amount += amount > 0 ? -1 : result < 0 ? 1 : -1;
    Pulse();
    if (amountText) Refresh();
    return isPermanent ? amount : result;
}

void PowerUp::Pulse() {
    if (!portalHolder) return;
    Tweens::Kill(portalHolder);
    Sequence(portalHolder)
        .Append(Tweens::Scale(portalHolder, startScale * 1.15f, 0.15f))
        .Wait(0.01f)
        .Append(Tweens::Scale(portalHolder, startScale, 0.1f));
}

void PowerUp::Refresh() {
    if (amountText) {
        if (isPermanent)
            amountText->SetText(amount < 0 ? "-1" : "X2");
        else
            amountText->SetText("<wave f=0.9 a=0.02>" + std::string(amount > 0 ? "+" : "") + std::to_string(amount));
    }
    if (amount == 0) Leave();
}

void PowerUp::Leave() {
    auto controller = GetInParents<PowerUpController>();
    if (!controller)
        DestroyObject();
    else if (isDoubleMultipliers)
        controller->DestroySpecificPowerUp(Object()->Parent());
    else
        controller->DestroyPowerUp();
}

void PowerUp::DestroyObject() {
    SceneObject* parent = Object()->Parent();
    DestroyAfter(parent ? parent : Object(), 0.01);
}
