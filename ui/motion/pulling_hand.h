#pragma once
#include <algorithm>
#include <cmath>

#include "engine/math/numbers.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/ui_rect.h"

// Shows without words how to pull: a hand presses, draws back, and lets go, again and again.
class PullingHand : public Component {
public:
    Ref<UiRect> hand;
    Ref<CanvasGroup> group;  // of all that comes and goes with it
    Vec2 way{-300, 0};

    void OnEnabled() override {
        time = 0;
        OnFrame();  // or it would be seen for a moment where it was last
    }
    void OnFrame() override {
        constexpr float press = 0.3f, pull = 0.9f, hold = 0.6f, fade = 0.25f, rest = 0.3f;
        time = std::fmod(time + Time::Delta(), press + pull + hold + fade + rest);
        float drawn = Clamp01((time - press) / pull);
        float gone = Clamp01((time - press - pull - hold) / fade);
        hand->SetAnchoredPosition(way * (drawn * drawn * (3 - 2 * drawn)));
        hand->Place().SetLocalScale(Vec3(1, 1, 1) * (1.25f - 0.25f * Clamp01(time / press) + 0.25f * gone));
        group->opacity = std::min(Clamp01(2 * time / press), 1 - gone);
    }

private:
    float time = 0;
};
