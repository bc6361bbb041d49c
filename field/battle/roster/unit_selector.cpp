#include "field/battle/roster/unit_selector.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "player/cards/card_controller.h"
#include "ui/kit/background.h"

using Quillon::Distribution::Localization;

void UnitSelector::Init(Ref<UnitData> unitData) {
    cachedUnitData = unitData;
    unitImage->SetSprite(unitData->unitIcon);
    int level = CardController::Instance()->GetUnitLevel(unitData->cardID);
    levelText->SetText(Format("{0} {1}", Localization::GetTranslation("generic_lvl_sup"), level + 1));
    background->Change([&](Tessaro::BackgroundLook& look) {
        look.fillColor = unitData->rarityDesign->bgColor;
        look.patternColor = unitData->rarityDesign->patternColor;
    });
}

void UnitSelector::SetShots(int shots) {
    auto limit = RoundsAndShotsLimit::Instance();
    bool isCounted = limit && limit->abActive;
    shotsHolder->SetActive(isCounted);
    unitUnavaiableHolder->SetActive(isCounted && shots <= 0);
    shotsText->SetText(std::to_string(shots));
    shotsText->SetColor(shots > 0 ? Color::White() : Color{1, 0, 0});
}

void UnitSelector::ShowGainedShots(int amount) {
    const char* word = amount == 1 ? "ingame_shot" : "ingame_shots";
    shotsGainedText->SetText(
        Format("<color=green><size=42>+{0}</size></color> {1}", amount, Localization::GetTranslation(word)));
    shotsGainedGO->SetActive(true);
    After(1.5, [this] { CloseShotsGained(); });
}

void UnitSelector::CloseShotsGained() { shotsGainedGO->SetActive(false); }

void UnitSelector::TriggeredSelect(bool selected) { selector->SetActive(selected); }
