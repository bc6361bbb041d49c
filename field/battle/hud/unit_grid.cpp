#include "field/battle/hud/unit_grid.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image_view.h"
#include "engine/ui/ui_rect.h"
#include "player/catalogue/units_holder.h"
#include "ui/kit/background.h"

namespace {

constexpr float secondsBetween = 0.125f, popSeconds = 0.25f;

}  // namespace

void UnitTile::SetData(const CardData& card) {
    cachedId = card.cardID;
    if (koedGO) koedGO->SetActive(false);
    auto unit = UnitsHolder::Instance()->GetUnitDataById(card.cardID);
    if (!unit) return;
    unitImage->SetSprite(unit->unitIcon);
    background->Change([&](Tessaro::BackgroundLook& look) {
        look.fillColor = unit->rarityDesign->bgColor;
        look.patternColor = unit->rarityDesign->patternColor;
    });
}

void UnitGrid::SetDataAndStartAnimation(const CardController::Cards& cards) {
    Reset();
    int count = std::min(int(unitItems.size()), int(cards.size()));
    if (centredStep > 0 && count > 0)
        Place().SetLocalScale(Vec3::One() * std::min(1.f, Get<UiRect>()->Size().x / (float(count) * centredStep)));
    for (int i = 0; i < count; ++i) {
        auto& item = *unitItems[size_t(i)];
        item.group->opacity = 1;
        item.Place().SetLocalScale(Vec3::Zero());
        item.SetData(*cards[size_t(i)]);
        float fromMiddle = float(i) - float(count - 1) / 2;
        if (centredStep > 0) item.Get<UiRect>()->SetAnchoredPosition({fromMiddle * centredStep, 0});
    }
    rowAnimation = Start(PopIn(count));
}

void UnitGrid::Reset() {
    rowAnimation.Stop();
    for (const auto& item : unitItems) {
        Tweens::Kill(Ref<SceneObject>(item->Object()));
        item->group->opacity = 0;
        item->cachedId.clear();
    }
}

Routine UnitGrid::PopIn(int count) {
    co_await Seconds(secondsBetween);
    for (int i = 0; i < count; ++i) {
        Tweens::Scale(unitItems[size_t(i)]->Object(), 1, popSeconds).Eased(Ease::OutBack).InRealTime();
        if (auto sounds = SoundController::Instance(); sounds && popsWithSound)
            sounds->PlaySoundEffect(SoundType::Pop1);
        co_await RealSeconds(secondsBetween);
    }
}

void UnitGrid::SetUnitKOed(const std::string& unitId) {
    for (const auto& item : unitItems)
        if (item->cachedId == unitId && item->koedGO) item->koedGO->SetActive(true);
}
