#include "ui/motion/awkward_fill_handler.h"

#include <algorithm>

#include "engine/motion/tween.h"

float AwkwardFillHandler::WidthAt(float fillPercent) const {
    return Lerp(fillRectWidthAtNoFill, fillRectWidthAtMaxFill, std::clamp(fillPercent, 0.f, 1.f));
}

void AwkwardFillHandler::Paint(Color color) {
    if (background) background->Change([&](Tessaro::BackgroundLook& l) { l.fillColor = color; });
}

void AwkwardFillHandler::SetData(float fillPercent) {
    float width = WidthAt(fillPercent);
    fillRect->SetSizeDelta({width, fillRect->SizeDelta().y});
    Paint(withWildCardsEnabled || width == fillRectWidthAtMaxFill ? fullColor : notFullColor);
}

void AwkwardFillHandler::AnimateTo(float fillPercent) {
    float width = WidthAt(fillPercent);
    Tweens::Kill(fillRect);
    Tweens::To(fillRect, &UiRect::SizeDelta, &UiRect::SetSizeDelta, Vec2(width, fillRect->SizeDelta().y), 0.5f);
    Paint(width == fillRectWidthAtMaxFill ? fullColor : notFullColor);
}

void AwkwardFillHandler::SetSpecificProperties(bool withWildCards) {
    withWildCardsEnabled = withWildCards;
    if (!background) return;
    background->Change([&](Tessaro::BackgroundLook& l) {
        l.radiusUniform = withWildCards ? 0 : 10;
        l.cornerOffset = {};
    });
}
