#include "home/shell/toast.h"

#include "engine/motion/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/label.h"

namespace {

void Fade(Ref<CanvasGroup> group, float opacity) {
    Tweens::Kill(group);
    Tweens::To(group, &CanvasGroup::opacity, opacity, 0.25f).InRealTime();
}

}  // namespace

void Toast::Show(const std::string& message) {
    text->SetText(message);
    showing.Stop();
    showing = Start(Appear());
}

Routine Toast::Appear() {
    Fade(group, 1);
    co_await RealSeconds(2.5);
    Fade(group, 0);
}
