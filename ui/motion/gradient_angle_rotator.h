#pragma once
#include "engine/motion/tween.h"
#include "ui/kit/fill.h"

// Turns the colours of a sheet about its middle, in real time.
class GradientAngleRotator : public Component {
public:
    float cycleDuration = 3;

    void StartRotation() {
        turn.Kill();
        Ref<Tessaro::Fill> sheet = Get<Tessaro::Fill>();
        if (!sheet) return;
        auto show = [sheet](float angle) { sheet->Change([&](Tessaro::FillLook& l) { l.gradientAngle = angle; }); };
        turn = Tweens::Between<float>(this, sheet->Look().gradientAngle, 360, cycleDuration, show)
                   .Eased(Ease::Linear)
                   .InRealTime()
                   .OnComplete([this, show] {
                       show(0);
                       StartRotation();
                   });
    }

    void OnEnabled() override { StartRotation(); }
    void OnDisabled() override { turn.Kill(); }

private:
    Tween turn;
};
