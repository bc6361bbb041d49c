#include "ui/kit/background.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/gpu.h"
#include "engine/ui/canvas.h"
#include "ui/kit/background_limits.h"
#include "ui/kit/background_style.h"

namespace Tessaro {

namespace {

struct Margins {
    float left = 0, right = 0, bottom = 0, top = 0;

    void Cover(Margins other) {
        left = std::max(left, other.left);
        right = std::max(right, other.right);
        bottom = std::max(bottom, other.bottom);
        top = std::max(top, other.top);
    }
};

constexpr float TailGap = 20;

// Room for a bubble's tail, wherever it leans over.
Margins TailMargins(const BackgroundLook& l, Rect area) {
    bool isLying = l.bubbleSide == BubbleSide::Top || l.bubbleSide == BubbleSide::Bottom;
    float side = isLying ? area.width : area.height, across = isLying ? area.height : area.width;
    if (!isLying && l.bubbleSnapLine == BubbleSnapLine::Fill)
        side = std::max(side - float(l.highlightH + l.shadowH), 0.f);
    float outline = std::max({l.outline4.x, l.outline4.y, l.outline4.z, l.outline4.w});
    float halfBase = side * l.bubbleWidth * 0.005f;
    float low = isLying ? area.x : area.y, high = low + (isLying ? area.width : area.height);
    float centre = low + l.bubblePosition, tip = centre + l.bubblePointOffset;
    float tipRadius = l.bubblePointRadius > 0 ? l.bubblePointRadius : outline;
    float before = std::max(low - (std::min(centre - halfBase, tip - tipRadius) - outline - TailGap), 0.f);
    float behind = std::max(std::max(centre + halfBase, tip + tipRadius) + outline + TailGap - high, 0.f);
    float depth = across * l.bubbleHeight * 0.01f + l.bubblePointRadius + outline + TailGap;
    switch (l.bubbleSide) {
        case BubbleSide::Left:
            return {depth, 0, before, behind};
        case BubbleSide::Right:
            return {0, depth, before, behind};
        case BubbleSide::Top:
            return {before, behind, 0, depth};
        default:
            return {before, behind, depth, 0};
    }
}

Margins MarginsOf(const BackgroundLook& l, Rect area) {
    Margins margins;
    if (l.enableSpeechBubble) margins = TailMargins(l, area);
    if (l.enableDropShadow) {
        float reach = 2 * l.dropShadowBlur + std::abs(l.dropShadowSpread);
        Vec2 offset = l.dropShadowOffset;
        margins.Cover({reach - offset.x, reach + offset.x, reach - offset.y, reach + offset.y});
    }
    if (l.enableGlow) {
        float reach = l.glowSize + l.glowOutlineThickness;
        margins.Cover({reach, reach, reach, reach});
    }
    return margins;
}

// The part that shows nothing but an opaque fill. Of no size when there is none worth drawing by itself.
Rect CoreOf(const BackgroundLook& l, Rect area) {
    const bool isPlain = !l.enablePattern && !l.enableShine && !l.bevelFillEnabled && !l.enableCornerOffset &&
                         !l.enableSpeechBubble && !l.enableAdvancedMasking &&
                         !(l.enableDropShadow && l.dropShadowInFront);
    const float opacity = l.enableGradient ? std::min(l.gradientFrom.a, l.gradientTo.a) : l.fillColor.a;
    if (!isPlain || opacity < 1) return {};
    const float pixel = 1 / Canvas::PixelsPerUnit(), smoothing = 4 * pixel;
    const float gloom = l.enableInnerShadow ? l.innerShadowSize + std::abs(l.innerShadowDist) : 0;
    const Vec4 edge = l.outline4, frame = l.enableFrame ? l.frameThickness4 : Vec4{}, round = l.radius4;
    const float left = std::max({edge.x + frame.x, round.x, round.w}),
                right = std::max({edge.z + frame.z, round.y, round.z});
    const float top = edge.y + frame.y + float(l.highlightH), bottom = edge.w + frame.w + float(l.shadowH);
    const float within = smoothing + gloom, smallest = 48 * pixel;
    const Rect core{area.x + left + within, area.y + bottom + within, area.width - left - right - 2 * within,
                    area.height - top - bottom - 2 * within};
    return std::min(core.width, core.height) < smallest ? Rect() : core;
}

}  // namespace

BackgroundLook Background::Look() const { return BackgroundLimits::Fitted(wish, Area().Size()); }

void Background::SetLook(BackgroundLook look) {
    BackgroundLimits::KeepRanges(look);
    if (look == wish) return;
    wish = std::move(look);
    ShapeChanged();
}

void Background::SetStyle(const BackgroundStyle& style) {
    BackgroundLook look = style.look;
    for (auto gradient : BackgroundLook::Gradients)
        if (!(look.*gradient)) look.*gradient = wish.*gradient;
    SetLook(std::move(look));
}

void Background::OnFrame() {
    ImageView::OnFrame();
    if (shared) shared->Animate(shown);
}

void Background::Build(Mesh& mesh) {
    Rect area = Area();
    if (area.width <= 0 || area.height <= 0) return;
    shown = Look();
    shared = BackgroundMaterial::For(shown, area.Size());
    material = BackgroundMaterial::MaterialOf(shared);

    Margins margins = MarginsOf(shown, area);
    Vec2 low = area.Min() - Vec2{margins.left, margins.bottom}, high = area.Max() + Vec2{margins.right, margins.top};
    // A processor would mix every pixel of the middle with what lies below it.
    const Rect middle = Gpu::IsSoftware() ? CoreOf(shown, area) : Rect();
    if (middle.width <= 0) return AddPart(mesh, low, high);
    AddPart(core.mesh, middle.Min(), middle.Max());
    core.material = BackgroundMaterial::CoreOf(*shared, shown);
    const float xs[] = {low.x, middle.x, middle.Max().x, high.x}, ys[] = {low.y, middle.y, middle.Max().y, high.y};
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            if (x != 1 || y != 1) AddPart(mesh, {xs[x], ys[y]}, {xs[x + 1], ys[y + 1]});
}

void Background::AddPart(Mesh& mesh, Vec2 low, Vec2 high) const {
    const Rect area = Area();
    const Vec2 from = (low - area.Min()) / area.Size(), to = (high - area.Min()) / area.Size();
    const size_t first = mesh.vertices.size();
    mesh.AddQuad(Rect::FromCorners(low, high), Rect::FromCorners(from, to), ShownColor());
    for (size_t i = first; i < mesh.vertices.size(); ++i) mesh.vertices[i].uv[1] = {area.width, area.height, 0, 0};
}

}  // namespace Tessaro
