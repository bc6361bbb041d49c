#pragma once
#include <cmath>

#include "ui/kit/background.h"

// Turns the pattern of a plate.
class InfiniteRotateBackground : public Component {
public:
    Ref<Tessaro::Background> background;
    float rotationAngle = 90;  // degrees a second

    void StartRotation() { isRotating = true; }
    void StopRotation() { isRotating = false; }

    void OnEnabled() override { StartRotation(); }
    void OnDisabled() override { StopRotation(); }
    void OnFrame() override {
        if (!isRotating || !background) return;
        float angle = std::fmod(background->Wish().patternRotation + rotationAngle * Time::Delta(), 360.f);
        background->Change([&](Tessaro::BackgroundLook& l) { l.patternRotation = angle; });
    }

private:
    bool isRotating = false;
};
