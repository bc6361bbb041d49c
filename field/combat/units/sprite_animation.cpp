#include "field/combat/units/sprite_animation.h"

#include <algorithm>

void SpriteAnimation::OnEnabled() {
    playCoroutine.Stop();
    int count = Object()->ChildCount();
    if (count == 0) return;
    currentIndex = (startFrame % count + count) % count;
    Show(currentIndex);
    playCoroutine = Start(Play());
}

void SpriteAnimation::Show(int frame) {
    auto frames = Object()->Children();
    frame = std::clamp(frame, 0, int(frames.size()) - 1);
    for (int i = 0; i < int(frames.size()); ++i) frames[size_t(i)]->SetActive(i == frame);
}

Routine SpriteAnimation::Play() {
    while (true) {
        co_await Seconds(std::max(secondsPerFrame, 0.0001f));
        int count = Object()->ChildCount();
        if (count == 0) continue;
        currentIndex = (currentIndex + 1) % count;
        Show(currentIndex);
    }
}
