#pragma once
#include "core/global_events.h"
#include "engine/motion/tween.h"
#include "engine/object/component.h"

class Label;
class UiRect;
namespace Tessaro {
class Background;
}

// How much of a castle still stands: a bar with a number that counts down. It runs on real time, since a battle may
// be slowed or stopped.
class IngameCastleHealthHandler : public Component {
public:
    // Set by the scene.
    Ref<Label> castleHealthField;
    Ref<UiRect> damageBg, currentBg;
    Ref<Tessaro::Background> currentFill;
    bool fillFromRight = false;

    float minDuration = 0.25f, maxDuration = 2;
    float currentDisplayedPercent = 100;
    float damageDelay = 0.75f, damageLerpDuration = 0.35f;
    float currentPercent = 1;

    void TakeDamage(float newPercent);
    void SetColors(PlayingSide side);

private:
    void CountTo(float percent);
    void ShowBar(UiRect& bar, float share) const;

    Tween count, trail;
    float trailing = 1;
};
