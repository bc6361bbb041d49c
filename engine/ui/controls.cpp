/*
 * Turns touches into clicks, switches and values. Set tells the listeners of a change while
 * SetQuietly only shows it, and a touch on a slider goes through Set.
 */
#include "engine/ui/controls.h"

#include <algorithm>
#include <cmath>

void Button::OnClicked(const PointerTouch&) {
    if (!IsInteractable()) return onRefused();
    // What onClick runs may destroy this button, so its life is checked before its members are
    // used again.
    Ref<Button> self = this;
    onClick();
    if (self) onClickNow();
}

void Toggle::Set(bool on) {
    if (on == isOn) return;
    SetQuietly(on);
    onChanged(on);
}

void Toggle::SetQuietly(bool on) {
    isOn = on;
    if (mark) mark->SetActive(on);
}

void Slider::Set(float newValue) {
    float before = value;
    SetQuietly(newValue);
    // Compared after rounding and clamping: a whole slider at 3 that is pulled to 3.4 stays at 3
    // and tells nobody.
    if (value != before) onChanged(value);
}

void Slider::SetQuietly(float newValue) {
    value = std::clamp(isWhole ? std::nearbyint(newValue) : newValue, minimum, maximum);
    ShowValue();
}

void Slider::OnEnabled() {
    Selectable::OnEnabled();
    ShowValue();
}

void Slider::OnPressed(const PointerTouch& touch) {
    Selectable::OnPressed(touch);
    Follow(touch);
}

void Slider::Follow(const PointerTouch& touch) {
    if (!IsInteractable()) return;
    Rect area = Get<UiRect>()->Local();
    float share = (Place().ToLocal(touch.position).x - area.x) / area.width;
    Set(minimum + (maximum - minimum) * std::clamp(share, 0.f, 1.f));
}

void Slider::ShowValue() {
    // An empty range would divide by zero.
    float share = maximum > minimum ? (value - minimum) / (maximum - minimum) : 0;
    if (fill) fill->SetAnchors(fill->AnchorMin(), {share, fill->AnchorMax().y});
    if (handle) handle->SetAnchors({share, handle->AnchorMin().y}, {share, handle->AnchorMax().y});
}
