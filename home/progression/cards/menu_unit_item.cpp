#include "home/progression/cards/menu_unit_item.h"

#include <cmath>

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_units.h"
#include "engine/base/format.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/cards/card_look.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/format_number.h"
#include "ui/kit/icon.h"
#include "ui/panel_controller.h"

using Quillon::Distribution::Localization;

namespace {

Ref<SceneObject> ObjectOf(const auto& component) { return component ? component->Object() : nullptr; }

std::string LockText(int unlockedAtArena) {
    if (unlockedAtArena == MenuUnitItem::PremiumLock) return Localization::GetTranslation("units_premium");
    if (unlockedAtArena == MenuUnitItem::PlainLock) return Localization::GetTranslation("generic_locked");
    return Localization::GetTranslation("generic_arena") + " " + std::to_string(unlockedAtArena);
}

}  // namespace

// The bar.

void MenuUnitItemSlider::ShowLook(bool isEnough) {
    Show(enough, isEnough);
    Show(notEnough, !isEnough);
}

void MenuUnitItemSlider::SetData(float fill) {
    Tweens::Kill(slider);
    ShowLook(fill >= 1 || std::abs(1 - fill) < 1e-6f);
    slider->SetQuietly(fill);
}

void MenuUnitItemSlider::AnimateTo(float fill) {
    Tweens::Kill(slider);
    Tweens::To(slider, &Slider::Value, &Slider::SetQuietly, fill, 0.5f);
    ShowLook(fill >= 1);
}

// The card.

void MenuUnitItem::SetData(const Card& cardData, bool isUnlocked, int unlockedAtArena) {
    cachedData = cardData;
    const auto unit = UnitsHolder::Instance()->GetUnitDataById(cardData->cardID);
    Object()->transform.SetLocalScale(Vec3::One());
    unitImage->SetSprite(unit->unitIcon);
    Write(unitLevelField, isUnlocked
                              ? Format("{0} {1}", Localization::GetTranslation("generic_lvl_sup"), cardData->level + 1)
                              : LockText(unlockedAtArena));
    SetBackgroundAndGlow(*unit->rarityDesign, isUnlocked);
    ToggleUnlockedFields(isUnlocked);

    auto jobs = TimedUnitsUpgradeController::Instance();
    const bool isTraining = jobs && jobs->CheckIfUpgrading(cardData->cardID);
    ShowPieces(isTraining);
    if (Ravelok::UnitProgression::GetConfig()->timedUpgrading) {
        Show(trainingTimer, isTraining);
        if (isTraining) Show(upgradeArrow, false);
    }
    ListenForShowCardInfo();
}

void MenuUnitItem::ShowPieces(bool isTraining) {
    auto cards = CardController::Instance();
    auto purse = CurrencyController::Instance();
    const CardData& card = *cachedData;
    const bool canGrow = card.level < cards->GetUnitMaxLevel();
    Show(maxLevelLabel, !canGrow);
    Show(ObjectOf(piecesSlider), canGrow);
    if (!canGrow) return Show(upgradeArrow, false);

    const int required = cards->GetRequiredPiecesForUpgrade(isTraining ? card.targetUpgradeLevel : card.level);
    const bool canPay = purse->HasEnough(CurrencyType::Coin, cards->GetRequiredCoinForUpgrade(card.level)) ||
                        cards->IsRVAvailableForUnit(card.cardID);
    const bool isOpen = canPay && card.isUnlocked;
    const bool needsWildCards = card.unusedPieces < required;
    const bool canComplete = card.unusedPieces + purse->GetAmount(CurrencyType::WildCard) >= required;
    if (piecesSlider) {
        piecesSlider->ToggleWildCards(isOpen && needsWildCards && canComplete);
        piecesSlider->SetData(float(card.unusedPieces) / float(std::max(required, 1)));
    }
    Write(piecesAmount, FormatNumber::Share(card.unusedPieces, required));
    Show(upgradeArrow, isOpen && canComplete);
}

void MenuUnitItem::SetBackgroundAndGlow(const RarityDesign& rarityDesign, bool isUnlocked) {
    unlockedColorPair = {rarityDesign.bgColor, rarityDesign.patternColor};
    CardLook::Glow(rarityBg, rarityDesign, isUnlocked);
}

void MenuUnitItem::ToggleUnlockedFields(bool isUnlocked) {
    const ColorPair& colors = isUnlocked ? unlockedColorPair : lockedColorPair;
    CardLook::Paint(unitBackground, colors.bgColor, colors.patternColor);
    if (auto icon = unitImage->Get<Tessaro::Icon>()) icon->SetGrey(!isUnlocked);
}

void MenuUnitItem::SetDataAsFuture(const Card& cardData) {
    SetData(cardData, true, PlainLock);
    auto cards = CardController::Instance();
    if (cardData->level >= cards->GetUnitMaxLevel()) return;
    const int required = cards->GetRequiredPiecesForUpgrade(cardData->level);
    Write(piecesAmount, FormatNumber::Share(required, required));
    if (piecesSlider) {
        piecesSlider->SetData(1);
        piecesSlider->ToggleWildCards(true);
    }
    Show(upgradeArrow, true);
}

// Rewards.

void MenuUnitItem::SetRewardPanelData(const Card& cardData, int numOfCards) {
    cachedData = cardData;
    SetPrizeDisplayData(UnitsHolder::Instance()->GetUnitDataById(cardData->cardID));
    Write(piecesAmountText, Format("{0}x", numOfCards));
    SetCardSelected(false);
}

void MenuUnitItem::SetWildCards(int amount) {
    Write(unitLevelField, Localization::GetTranslation("shop_wildCards"));
    unitImage->SetSprite(CurrencyController::Instance()->GetCurrencyVisualData(CurrencyType::WildCard)->GetSprite(0));
    Write(piecesAmountText, Format("{0}x", amount));
    SetCardSelected(false);
}

void MenuUnitItem::SetDataAsReward(const Card& cardData, int numberOfPieces) {
    SetData(cardData, true, PlainLock);
    Write(piecesAmount, Format("+{0}", numberOfPieces));
    Show(ObjectOf(unitLevelField), false);
}

// Prizes have no level yet: their name stands there.
void MenuUnitItem::SetPrizeDisplayData(Ref<UnitData> unit) {
    Write(unitLevelField, Localization::GetTranslation(unit->unitName_LOC));
    unitImage->SetSprite(unit->unitIcon);
    SetBackgroundAndGlow(*unit->rarityDesign, true);
    ToggleUnlockedFields(true);
}

void MenuUnitItem::SetPrizeDisplayDataForShop(Ref<UnitData> unit, bool purchased) {
    if (!purchased) return SetPrizeDisplayData(unit);
    unitImage->SetSprite(unit->unitIcon);
    if (rarityBg) rarityBg->SetEnabled(false);
}

// Taps.

void MenuUnitItem::ListenForShowCardInfo() {
    auto button = Get<Button>();
    if (!button) return;
    button->onClickNow.Clear();
    button->onClickNow.Add(this, &MenuUnitItem::ShowCardInfo);
}

void MenuUnitItem::ListenForReplacement() {
    auto button = Get<Button>();
    if (!button) return;
    button->onClickNow.Clear();
    button->onClickNow.Add(this, &MenuUnitItem::Replace);
}

void MenuUnitItem::ShowCardInfo() {
    if (!cachedData) return;
    GameController::Instance()->PlayClick();
    const auto unit = UnitsHolder::Instance()->GetUnitDataById(cachedData->cardID);
    if (auto sounds = SoundControllerUnits::Instance(); sounds && unit)
        sounds->PlaySoundEffect(unit->selectSound, {.ignoreIfMatchStarted = true});
    auto panels = PanelController::Instance();
    if (auto panel = panels->GetPanel<UnitPanel>()) {
        panels->OpenSinglePanel(panel);
        panel->SetData(cachedData);
    }
    GoOnWithLesson();
}

// Only with somebody who can do what comes next.
void MenuUnitItem::GoOnWithLesson() const {
    auto tutorial = TutorialController::Instance();
    if (!tutorial) return;
    if (cachedData->isUnlocked && !cachedData->isEquipped) tutorial->CompleteTutorial(MenuLesson::ChooseNewCard);
    if (!CardController::Instance()->CanUpgrade(cachedData)) return;
    for (int step : {MenuLesson::ChooseCard, MenuLesson::ChooseCardForThem}) tutorial->CompleteTutorial(step);
}

void MenuUnitItem::Replace() {
    if (auto panel = PanelController::Find<UnitsPanel>()) panel->EquipAndReplace(cachedData);
}

void MenuUnitItem::PlayUnitUpgradedEffect() {
    Ref<SceneObject> card = Object();
    Tweens::Kill(card);
    card->transform.SetLocalScale(Vec3::One());
    Tweens::PunchScale(card, Vec3::One() * 0.25f, 0.25f, 2, 1);
    if (upgradedPI) upgradedPI->Play();
    SoundController::Play(SoundType::QuestClaim);
}
