#pragma once
#include "ui/kit/background.h"

// A bar that fills by growing wider, so that its round end keeps its shape. It changes its
// colour when it is full.
class AwkwardFillHandler : public Component {
public:
    Ref<UiRect> fillRect;
    float fillRectWidthAtNoFill = 0, fillRectWidthAtMaxFill = 100;
    Ref<Tessaro::Background> background;
    Color notFullColor, fullColor;
    bool withWildCardsEnabled = false;

    void SetData(float fillPercent);
    void AnimateTo(float fillPercent);
    void SetSpecificProperties(bool withWildCards);

private:
    float WidthAt(float fillPercent) const;
    void Paint(Color color);
};
