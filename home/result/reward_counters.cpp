#include "home/result/reward_counters.h"

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/label.h"
#include "home/progression/cards/card_look.h"
#include "home/result/chest_opening_panel.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "ui/format_number.h"

namespace {

constexpr float countSeconds = 0.5f;

}  // namespace

void RewardCounter::ResetCount() {
    countCoroutine.Stop();
    cachedTotalPieces = 0;
    Show(0);
}

void RewardCounter::Show(int count) {
    shown = count;
    countField->SetText("+" + FormatNumber::Format(count));
}

void RewardCounter::AddPieces(int pieces) {
    cachedTotalPieces += pieces;
    countCoroutine.Stop();
    countCoroutine = Start(Count(cachedTotalPieces));
}

Routine RewardCounter::Count(int target) { co_await CountTo(target); }

// From the number on display, also when another count is under way.
Routine RewardCounter::CountTo(int target) {
    const int start = shown;
    for (float elapsed = 0; elapsed < countSeconds; elapsed += Time::Delta()) {
        const float share = std::min(elapsed / countSeconds, 1.f);
        Show(RoundToInt(float(start) + float(target - start) * share));
        co_await NextFrame();
    }
    Show(target);
}

Routine RewardMoneyItem::Count(int target) {
    co_await CountTo(target);
    if (auto panel = GetInParents<ChestOpeningPanel>())
        panel->PlayCoinParticlesAtPosition(coinIconRect->Place().Position());
}

Routine RewardWildCardsItem::Count(int target) {
    Object()->SetActive(target > 0);
    if (target <= 0) co_return;
    co_await Seconds(0.25f);
    co_await CountTo(target);
    co_await Seconds(0.25f);
    if (auto panel = GetInParents<ChestOpeningPanel>())
        panel->PlayWildCardsParticlesAtPosition(iconRect->Place().Position());
}

// The card.

void RewardUnitItem::SetData(const std::string& id, int previousUnused, float delay) {
    cachedData = CardController::Instance()->GetUnitCardData(id);
    previousUnusedPieces = previousUnused;
    const auto unit = UnitsHolder::Instance()->GetUnitDataById(id);
    unitImage->SetSprite(unit->unitIcon);
    nameField->SetText(Quillon::Distribution::Localization::GetTranslation(unit->unitName_LOC));
    unitLevelField->SetText(Format("{0} {1}", Quillon::Distribution::Localization::GetTranslation("generic_lvl_sup"),
                                   cachedData->level + 1));
    CardLook::Paint(unitBackground, unit->rarityDesign->bgColor, unit->rarityDesign->patternColor);
    CardLook::Glow(rarityBg, *unit->rarityDesign, true);
    ShowBar(previousUnused, false);
    ResetCount();
    group->opacity = 0;
    Start(Land(delay));
}

Routine RewardUnitItem::Land(float delay) {
    co_await Seconds(delay);
    group->opacity = 1;
    Place().SetLocalScale(Vec3::Zero());
    Tweens::Scale(Object(), 1, 0.125f);
    SoundController::Play(SoundType::PopPositiveOne);
}

void RewardUnitItem::ShowBar(int pieces, bool animated) {
    auto cards = CardController::Instance();
    const int required = std::max(cards->GetRequiredPiecesForUpgrade(cachedData->level), 1);
    const float fill = float(pieces) / float(required);
    if (animated)
        piecesSlider->AnimateTo(fill);
    else
        piecesSlider->SetData(fill);
    const int price = cards->GetRequiredCoinForUpgrade(cachedData->level);
    upgradeArrow->SetActive(pieces >= required && CurrencyController::Instance()->HasEnough(CurrencyType::Coin, price));
}

Routine RewardUnitItem::Count(int target) {
    co_await Seconds(delayOfCount);
    ShowBar(previousUnusedPieces + cachedTotalPieces, true);
    co_await CountTo(target);
}
