#pragma once
#include <algorithm>

#include "engine/math/numbers.h"
#include "engine/ui/canvas.h"

// Gives an upright canvas more height on short and wide screens, so that its layout keeps
// its room at the sides: 1080 x 1920 becomes 1080 x 2560 on a 4:3 screen.
class DynamicCanvasScaler : public Component {
public:
    Vec2 baseReferenceResolution{1080, 1920};

    void OnEnabled() override {
        auto canvas = Get<Canvas>();
        if (!canvas) return;
        constexpr float basePortraitRatio = 16 / 9.f;
        Vec2 screen = Canvas::ScreenSize();
        float ratio = std::max(screen.x, screen.y) / std::min(screen.x, screen.y);
        float stretch = std::max(basePortraitRatio / ratio, 1.f);
        canvas->reference = {baseReferenceResolution.x, std::nearbyint(baseReferenceResolution.y * stretch)};
        Canvas::SetScreenSize(screen);
    }
};
