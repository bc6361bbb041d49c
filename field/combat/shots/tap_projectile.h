#pragma once
#include "field/combat/projectile.h"

// One that the player sets off with a tap while it flies. The battle's screen says so.
class TapProjectile : public Projectile {
protected:
    virtual bool WaitsForTap() const = 0;
    static bool IsTapped();
    void ShowTapHint(bool isShown) const;

    void OnLaunched() override { ShowTapHint(true); }
    void PlayEndEffects(bool isPortal) override;
};
