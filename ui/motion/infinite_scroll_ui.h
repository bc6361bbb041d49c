#pragma once
#include "ui/kit/fill.h"

// Lets the pattern of a sheet drift in any direction, in game time.
class InfiniteScrollUI : public Component {
public:
    Ref<Tessaro::Fill> sheet;
    Vec2 scrollSpeed{0.5f, 0};

    void OnFrame() override {
        if (sheet) sheet->Change([&](Tessaro::FillLook& l) { l.patternOffset += scrollSpeed * Time::Delta(); });
    }
};
