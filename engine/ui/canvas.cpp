/*
 * Fits canvases to the screen and lists what they show. A new screen size makes the outermost
 * screen canvases scale themselves. ShownGraphics walks the tree below each root, passing group
 * effect, order and clip down by value, so that a branch never changes its siblings, and then
 * sorts by order.
 */
#include "engine/ui/canvas.h"

#include <algorithm>

#include "engine/ui/graphic.h"
#include "engine/ui/mask.h"

namespace {

Vec2 screenSize{1600, 800};

// What both the mask and those around it leave to be seen.
Rect Narrowed(std::optional<Rect> clip, const Mask& mask) {
    auto corners = mask.Get<UiRect>()->WorldCorners();
    Vec2 inset = mask.Place().DirectionToWorld(Vec2{mask.inset, mask.inset}).XY();
    Rect own = Rect::FromCorners(corners[0].XY() + inset, corners[2].XY() - inset);
    return clip ? own.Common(*clip) : own;
}

void Collect(const SceneObject& object, CanvasGroup::Effect group, int order, std::optional<Rect> clip,
             std::vector<Canvas::Shown>& shown) {
    if (!object.IsActiveInHierarchy()) return;
    if (Ref<Canvas> canvas = object.Get<Canvas>(); canvas && canvas->overridesOrder) order = canvas->order;
    if (Ref<CanvasGroup> own = object.Get<CanvasGroup>(); own && own->IsEnabled()) group = group.Below(*own);
    if (Ref<Graphic> graphic = object.Get<Graphic>(); graphic && graphic->IsActiveAndEnabled())
        shown.push_back({graphic.Get(), group, order, clip});
    // The clip is narrowed only after the object's own graphic was listed, so a mask cuts what is
    // below it but not itself.
    if (Ref<Mask> mask = object.Get<Mask>()) clip = Narrowed(clip, *mask);
    for (int i = 0; i < object.ChildCount(); ++i) Collect(*object.Child(i), group, order, clip, shown);
}

}  // namespace

Vec2 Canvas::ScreenSize() { return screenSize; }

void Canvas::SetScreenSize(Vec2 pixels) {
    // Sizes below one pixel are turned away, because FitScreen divides by a scale made from them.
    if (pixels == screenSize || pixels.x < 1 || pixels.y < 1) return;
    screenSize = pixels;
    for (Ref<Canvas> canvas : SceneObject::FindAll<Canvas>(SceneObject::Inactive::Included)) canvas->FitScreen();
}

float Canvas::PixelsPerUnit() { return std::min(screenSize.x / 2160, screenSize.y / 1080); }

float Canvas::Scale() const { return std::min(screenSize.x / reference.x, screenSize.y / reference.y); }

bool Canvas::IsRoot() const { return !Object()->Parent() || !Object()->Parent()->GetInParents<Canvas>(); }

int Canvas::EffectiveOrder() const {
    if (overridesOrder || IsRoot()) return order;
    return Object()->Parent()->GetInParents<Canvas>()->EffectiveOrder();
}

void Canvas::FitScreen() {
    Ref<UiRect> rect = Get<UiRect>();
    if (space != Space::Screen || !IsRoot() || !rect) return;
    // With the reference of 2160 x 1080, a screen of 1920 x 1080 gives the smaller ratio, 0.889,
    // and a sheet of 2160 x 1215.
    float scale = Scale();
    Place().SetPosition(screenSize / 2);
    Place().SetLocalScale({scale, scale, 1});
    rect->SetSize(screenSize / scale);
}

std::vector<Canvas::Shown> Canvas::ShownGraphics(Space space) {
    std::vector<Shown> shown;
    for (Ref<Canvas> canvas : SceneObject::FindAll<Canvas>())
        if (canvas->space == space && canvas->IsRoot()) Collect(*canvas->Object(), {}, canvas->order, {}, shown);
    // The sort must be stable: equal orders keep the order of the tree, where children cover their
    // parents.
    std::stable_sort(shown.begin(), shown.end(), [](const Shown& a, const Shown& b) { return a.order < b.order; });
    return shown;
}
