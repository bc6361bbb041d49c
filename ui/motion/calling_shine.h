#pragma once
#include "ui/kit/background.h"

// As long as it is shown, a light sweeps over the plate that it lies on now and then: here is something to get.
class CallingShine : public Component {
public:
    void OnEnabled() override { Shine(true); }
    void OnDisabled() override { Shine(false); }

private:
    void Shine(bool isOn) {
        auto plate = GetInParents<Tessaro::Background>();
        if (!plate) return;
        plate->Change([isOn](Tessaro::BackgroundLook& l) {
            l.enableShine = isOn;
            l.shineWidthPercent = 14;
            l.shineDelay = 4;
        });
    }
};
