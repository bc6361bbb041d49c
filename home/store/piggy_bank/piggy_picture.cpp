#include "home/store/piggy_bank/piggy_picture.h"

#include <cmath>

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/ui/image_view.h"

namespace {

constexpr float fillPerSecond = 0.6f;
constexpr float grinSeconds = 0.9f, blinkSeconds = 0.13f;

}  // namespace

void PiggyPicture::SetSprite(const std::string& name) { body->SetSprite(Sprite::Find(name)); }

void PiggyPicture::SetBroken(bool broken) {
    isBroken = broken;
    belly->SetActive(!isBroken);
    glass->SetActive(!isBroken);
}

void PiggyPicture::SetFill(float share, bool atOnce) {
    fill = share;
    if (atOnce) shownFill = fill;
    PlaceHeap();
}

// The heap is narrow at its top, so that the first gems raise it most.
void PiggyPicture::PlaceHeap() {
    heap->Get<UiRect>()->SetAnchoredPosition({0, Lerp(heapAtBottom, heapAtTop, std::pow(shownFill, 0.7f))});
}

void PiggyPicture::Grin() { grinsUntil = float(Time::Now()) + grinSeconds; }

void PiggyPicture::OnEnabled() { SetFill(fill, true); }

const char* PiggyPicture::Expression() const {
    const float now = float(Time::Now());
    if (isBroken || fill >= 1) return "joy";
    if (now < grinsUntil) return "grin";
    return now > blinksAt ? "blink" : "calm";
}

void PiggyPicture::OnFrame() {
    if (shownFill != fill) {
        shownFill = MoveTowards(shownFill, fill, fillPerSecond * Time::Delta());
        PlaceHeap();
    }
    if (Time::Now() > blinksAt + blinkSeconds) blinksAt = float(Time::Now()) + Random::ForTheEye().Range(1.5f, 5.f);
    if (expression == Expression()) return;
    expression = Expression();
    face->SetSprite(Sprite::Find("piggy/face_" + expression));
}
