#include "field/battle/hud/ingame_castle_health_handler.h"

#include "engine/ui/label.h"
#include "engine/ui/ui_rect.h"
#include "field/battle/hud/world_space_ui.h"
#include "ui/kit/background.h"

void IngameCastleHealthHandler::TakeDamage(float newPercent) {
    if (newPercent == currentPercent) return;
    CountTo(std::clamp(newPercent * 100, 0.f, 100.f));

    float share = Clamp01(newPercent);
    ShowBar(*currentBg, share);
    trail.Kill();
    trail = Tweens::Between(this, trailing, share, damageLerpDuration,
                            [this](float now) {
                                trailing = now;
                                ShowBar(*damageBg, now);
                            })
                .Eased(Ease::Linear)
                .Delayed(damageDelay)
                .InRealTime();
    currentPercent = share;
}

void IngameCastleHealthHandler::CountTo(float percent) {
    float way = std::min(std::abs(percent - currentDisplayedPercent) / 100, 1.f);
    count.Kill();
    count = Tweens::Between(this, currentDisplayedPercent, percent, Lerp(minDuration, maxDuration, way),
                            [this](float now) {
                                currentDisplayedPercent = now;
                                castleHealthField->SetText(std::to_string(RoundToInt(double(now))) + "%");
                            })
                .Eased(Ease::Linear)
                .InRealTime();
}

void IngameCastleHealthHandler::ShowBar(UiRect& bar, float share) const {
    bar.SetAnchors({fillFromRight ? 1 - share : 0, 0}, {fillFromRight ? 1 : share, 1});
    bar.SetSizeDelta({0, 0});
    bar.SetAnchoredPosition({0, 0});
}

void IngameCastleHealthHandler::SetColors(PlayingSide side) {
    auto markers = WorldSpaceUI::Instance();
    if (!markers) return;
    const Gradient& colors = markers->GetCastleHealthBarColor(side);
    currentFill->Change([&](Tessaro::BackgroundLook& look) {
        look.enableGradient = true;
        look.gradientFrom = colors.At(0);
        look.gradientTo = colors.At(1);
    });
}
