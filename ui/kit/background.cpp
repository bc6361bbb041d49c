#include "ui/kit/background.h"

#include <algorithm>
#include <cmath>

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

}  // namespace

BackgroundLook Background::Look() const { return BackgroundLimits::Fitted(wish, Area().Size()); }

void Background::SetLook(BackgroundLook look) {
    BackgroundLimits::KeepRanges(look);
    if (look == wish) return;
    wish = std::move(look);
    ShapeChanged();
}

void Background::SetStyle(const BackgroundStyle& style) { SetLook(style.look); }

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
    for (Vec2 corner : {low, Vec2{low.x, high.y}, high, Vec2{high.x, low.y}}) {
        Vec2 at = (corner - area.Min()) / area.Size();
        mesh.vertices.push_back({corner, ShownColor(), {Vec4{at.x, at.y, 0, 0}, Vec4{area.width, area.height, 0, 0}}});
    }
    mesh.indices = {0, 1, 2, 2, 3, 0};
}

}  // namespace Tessaro
