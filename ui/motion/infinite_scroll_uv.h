#pragma once
#include "ui/kit/fill.h"

// Lets the pattern of a sheet drift sideways in real time, a whole picture in 1 / scrollSpeed
// seconds.
class InfiniteScrollUV : public Component {
public:
    Ref<Tessaro::Fill> sheet;
    float scrollSpeed = 0.1f;
    bool isScrollingRight = true;
    bool resetUVRect = false;  // back to the beginning when it stops

    void StartScrolling() { isScrolling = true; }
    void StopScrolling() {
        isScrolling = false;
        if (resetUVRect && sheet) sheet->Change([](Tessaro::FillLook& l) { l.patternOffset = {}; });
    }

    void OnEnabled() override { StartScrolling(); }
    void OnDisabled() override { StopScrolling(); }
    void OnFrame() override {
        if (!isScrolling || !sheet) return;
        float way = (isScrollingRight ? scrollSpeed : -scrollSpeed) * Time::UnscaledDelta();
        sheet->Change([&](Tessaro::FillLook& l) { l.patternOffset.x += way; });
    }

private:
    bool isScrolling = false;
};
