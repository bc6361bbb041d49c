#pragma once
#include "core/global_events.h"
#include "engine/object/component.h"

// Spins what was thrown with a twist, each side its own way round.
class BoomerangRotator : public Component {
public:
    float speed = 40;  // degrees a second
    float direction = 1;

    void Init(PlayingSide side) { direction = side == PlayingSide::Player ? -1 : 1; }
    void OnFrame() override { Place().SetLocalAngle(Place().LocalAngle() + speed * direction * Time::Delta()); }
};
