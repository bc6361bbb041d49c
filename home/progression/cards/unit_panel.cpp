#include "home/progression/cards/unit_panel.h"

#include <cmath>

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "field/battlefield/camera_controller.h"
#include "home/progression/cards/card_look.h"
#include "home/progression/cards/deck_controller.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_showroom.h"
#include "home/progression/cards/unit_unlock_offers.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainers_controller.h"
#include "home/progression/training/trainers_panel.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/store/offers/rv_button.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/cards/rv_upgrade_status.h"
#include "player/career/game_controller.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"
#include "ui/loading_panel.h"
#include "ui/motion/ui_upgrade_flash.h"
#include "ui/panel_controller.h"

using Quillon::Distribution::Localization;

namespace {

// Some levels change nothing here, which needs no "+0".
std::string WithGain(const std::string& now, float gain, bool canGrow) {
    const std::string shown = FormatNumber::Decimal(gain);
    return canGrow && shown != "0" ? now + " <color=green>+" + shown : now;
}

}  // namespace

bool UnitPanel::IsInPlay() const {
    return (abVariant == AbVariant::Experiment) == Ravelok::UnitProgression::GetConfig()->timedUpgrading;
}

void UnitPanel::Init() { Panel::Init(); }

void UnitPanel::Open(float animTime, bool animateFade) {
    if (auto trainers = PanelController::Find<TrainersPanel>()) trainers->ToggleBrightBg(true);
    Panel::Open(animTime, animateFade);
    CardController::Instance()->OnTimedUnitUpgraded.Add(this, &UnitPanel::OnTimedUnitUpgraded);
    ToggleBackButton(true);
    if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCamera(true);
    if (auto editor = CastleBuildingController::Instance()) editor->StopTutorial(false);
}

void UnitPanel::Close(float animTime, bool animateFade) {
    if (isOpen) {
        CardController::Instance()->OnTimedUnitUpgraded.Remove(this, &UnitPanel::OnTimedUnitUpgraded);
        if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCamera(false);
        ToggleBackButton(false);
    }
    Panel::Close(animTime, animateFade);
    if (auto trainers = PanelController::Find<TrainersPanel>()) trainers->ToggleBrightBg(false);
}

// Slides in from the edge of the page.
void UnitPanel::ToggleBackButton(bool toggle) {
    if (!backButton) return;
    Ref<SceneObject> button = backButton->Object();
    auto rect = backButton->Get<UiRect>();
    backButton->isInteractable = toggle;
    Tweens::Kill(rect);
    button->SetActive(toggle);
    const Vec2 goal{toggle ? 150.f : 0.f, rect->AnchoredPosition().y};
    Tweens::To(rect, &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition, goal, 0.5f)
        .Eased(toggle ? Ease::OutBack : Ease::InBack);
}

// Showing a card.

void UnitPanel::SetData(const Card& cardData) {
    if (cardData) Start(ShowCard(cardData));
}

Routine UnitPanel::ShowCard(Card card) {
    cachedData = card;
    if (!uiUpgradeFlash) uiUpgradeFlash = Object()->GetInChildren<UIUpgradeFlash>(SceneObject::Inactive::Included);
    if (auto units = PanelController::Find<UnitsPanel>()) units->UpdateSelectedUnitBorder(card);
    unitData = UnitsHolder::Instance()->GetUnitDataById(card->cardID);
    {
        const LoadingSign sign(GameController::Instance()->GetLoadingPanel());
        if (auto showroom = UnitShowroom::Instance) co_await showroom->EnableAgentByUnitData(unitData);
    }
    if (abVariant == AbVariant::Experiment) ShowTraining();
    ShowName();
    ShowPieces();
    CalculateStats(card->isUnlocked);
    HandleButtons();
}

void UnitPanel::ShowTraining() {
    const auto job = TimedUnitsUpgradeController::Instance()->GetUnitUpgradingData(cachedData->cardID);
    if (auto showroom = UnitShowroom::Instance) showroom->SetAgentAnimationByUnitData(unitData, job);
    if (job) endUpgradeTime = job->endTrainingTime;
    TrainersController::Instance()->EnableTrainerAgentByIndex(job ? job->trainerIndex : -1);
}

void UnitPanel::ShowName() {
    const bool isPremium = unitData->rarityDesign->rarityType == RarityType::Legendary;
    for (const auto& field : {unitNameField, premiumUnitNameField})
        Write(field, Localization::GetTranslation(unitData->unitName_LOC));
    if (unitNameField) unitNameField->Object()->SetActive(!isPremium);
    if (premiumUnitNameField) premiumUnitNameField->Object()->SetActive(isPremium);
    Write(unitLevelField, cachedData->isUnlocked
                              ? Format("{0} {1}", Localization::GetTranslation("generic_lv"), cachedData->level + 1)
                              : Localization::GetTranslation("generic_locked"));
    Write(unitDescriptionField, Localization::GetTranslation(unitData->unitDescription_LOC));
    CardLook::Paint(portraitPlate, unitData->rarityDesign->bgColor, unitData->rarityDesign->patternColor);
}

void UnitPanel::ShowPieces() {
    auto cards = CardController::Instance();
    auto purse = CurrencyController::Instance();
    const CardData& card = *cachedData;
    const bool canGrow = card.level < cards->GetUnitMaxLevel();
    piecesSlider->Object()->SetActive(canGrow);
    if (!canGrow) {
        ToggleWildCardGroup(false);
        return Show(upgradeArrow, false);
    }
    const int required =
        cards->GetRequiredPiecesForUpgrade(IsTraining() ? std::max(card.targetUpgradeLevel, card.level) : card.level);
    const bool canPay = cards->IsRVAvailableForUnit(card.cardID) ||
                        purse->HasEnough(CurrencyType::Coin, cards->GetRequiredCoinForUpgrade(card.level));
    const int missing = std::max(required - card.unusedPieces, 0);
    const bool canComplete = missing <= purse->GetAmount(CurrencyType::WildCard);
    const bool takesWildCards = canPay && card.isUnlocked && missing > 0 && canComplete;
    if (takesWildCards) Write(wildCardsLevelUpCostField, std::to_string(missing));
    ToggleWildCardGroup(takesWildCards);
    piecesSlider->ToggleWildCards(takesWildCards);
    piecesSlider->SetData(float(card.unusedPieces) / float(std::max(required, 1)));
    Write(piecesAmount, FormatNumber::Share(card.unusedPieces, required));
    Show(upgradeArrow, canPay && card.isUnlocked && canComplete);
}

void UnitPanel::CalculateStats(bool isUnlocked) {
    auto holder = UnitsHolder::Instance();
    const int level = cachedData->level;
    const bool canGrow = isUnlocked && level < CardController::Instance()->GetUnitMaxLevel();
    const auto grown = [](float base, float perLevel, int at) {
        return base + std::nearbyint(base * (perLevel * float(at)));
    };
    const auto show = [&](const Ref<Label>& field, float base, float perLevel) {
        const float now = grown(base, perLevel, level);
        const float gain = std::nearbyint(grown(base, perLevel, level + 1) - now);
        Write(field, WithGain(FormatNumber::Decimal(now), gain, canGrow));
    };
    const ProjectileData& shot = *unitData->projectileData;
    show(healthField, unitData->health, holder->healthIncreasePerLevel);
    show(damageField, shot.damage, holder->damageIncreasePerLevel);

    const auto blast = [&](int at) { return UnitsHolder::GetExplosionDistanceByLevel(shot.explosionRadius, at); };
    Write(explosionField,
          WithGain(FormatNumber::Decimal(blast(level)) + "m", blast(level + 1) - blast(level), canGrow));
    const int spread = std::abs(int(std::nearbyint(shot.minMaxAngleRandomness.y)));
    Write(accuracyField, Format("{0}%", 100 - 5 * spread));
    Write(projectilesField, std::to_string(shot.amount));
}

// Buttons.

void UnitPanel::HandleButtons() {
    auto cards = CardController::Instance();
    const bool isOwned = cachedData->isUnlocked, canGrow = cachedData->level < cards->GetUnitMaxLevel();
    Show(equipButton, isOwned && !cachedData->isEquipped);
    Show(cancelEquipButton, false);
    Show(maxLevelGO, isOwned && !canGrow);
    Show(levelUpButton, isOwned && canGrow);
    const bool isOffered = ShowUnlockOffers(isOwned);
    if (howToGetField) {
        howToGetField->Object()->SetActive(!isOwned && !isOffered);
        const int arena = unitData->unlockedAtArenaIndex;
        howToGetField->SetText(arena < 0 ? Localization::GetTranslation("units_notDiscovered")
                                         : Format(Localization::GetTranslation("units_reachArena"), arena + 1));
    }
    if (!isOwned || !canGrow) return Show(RVUpgradeButton, false);
    if (abVariant == AbVariant::Experiment) {
        levelUpButton->isInteractable = true;
        // Who lacks something is only told about it there.
        const bool isGreen = IsTraining() || cards->CanUpgrade(cachedData);
        levelUpButton->Get<Tessaro::Background>()->SetStyle(
            Tessaro::BackgroundStyle::Find(isGreen ? "primary" : "secondary"));
        Show(upgradeTextTopGO, IsTraining());
        Show(upgradeTimerGO, IsTraining());
        Show(upgradeTextMiddleGO, !IsTraining());
        if (IsTraining()) SetTimeText();
        return;
    }
    Write(levelUpCostField, FormatNumber::Format(cards->GetRequiredCoinForUpgrade(cachedData->level)));
    levelUpButton->isInteractable = cards->CanUpgrade(cachedData);
    HandleShouldShowRV(false);
}

// Everybody begins without offers: they come with the second arena.
bool UnitPanel::ShowUnlockOffers(bool isOwned) {
    const int arena = CurrentArena();
    const int comesAt = unitData->unlockedAtArenaIndex;
    const std::string& id = cachedData->cardID;
    const bool isSpecial = !isOwned && arena >= 1 && comesAt == -1 && !unitData->isSoftPremium;
    const bool isInCalendar = unitData->isUnlockedInLoginStreak;
    const bool isInPack = unitData->isUnlockInStarterPack && !isInCalendar;
    const bool isForGems = !isOwned && arena > 0 && comesAt > 0 && Ravelok::IAPStore::GetConfig()->canBuyUnits;
    if (specialUnitsUnlockHandler) specialUnitsUnlockHandler->SetData(isSpecial && !isInCalendar && !isInPack, id);
    if (specialUnitsLoginUnlockHandler) {
        auto streak = LoginStreakController::Instance();
        specialUnitsLoginUnlockHandler->SetData(isSpecial && isInCalendar, id, streak && streak->IsEndingWithAUnit());
    }
    if (specialUnitsStarterPackHandler) specialUnitsStarterPackHandler->SetData(isSpecial && isInPack, id, true, true);
    if (unitGemUnlockHandler) unitGemUnlockHandler->SetData(isForGems, comesAt, id);
    return isSpecial || isForGems;
}

void UnitPanel::HandleShouldShowRV(bool showRV) {
    if (!RVUpgradeButton) return;
    auto cards = CardController::Instance();
    auto purse = CurrencyController::Instance();
    const CardData& card = *cachedData;
    bool isAllowed = showRV;
    for (const auto& status : SaveController::Instance()->Load<std::vector<RVUpgradeStatus>>("RVUpgradeStatus", false))
        if (status.ID == card.cardID) isAllowed = status.canShowRV;
    const bool canGrow = card.level < cards->GetUnitMaxLevel();
    const bool isOffered =
        isAllowed && TutorialController::Instance()->AreVideosOffered() &&
        !purse->HasEnough(CurrencyType::Coin, cards->GetRequiredCoinForUpgrade(card.level)) &&
        card.unusedPieces + purse->GetAmount(CurrencyType::WildCard) >= cards->GetRequiredPiecesForUpgrade(card.level);
    const auto video = RVUpgradeButton->GetInChildren<RVButton>(SceneObject::Inactive::Included);
    const bool isShown = canGrow && isOffered && !IsTraining() && !cards->CanUpgrade(cachedData) &&
                         (!video || video->isAlwaysAvailable || !video->DailyLimitReached());
    Show(RVUpgradeButton, isShown);
    Show(levelUpButton, canGrow && !isShown);
}

void UnitPanel::OnEquipClicked() {
    if (!cachedData->isUnlocked || cachedData->isEquipped) return;
    auto cards = CardController::Instance();
    auto castle = CastleBuildingController::Instance();
    auto units = PanelController::Find<UnitsPanel>();
    const int equipped = int(cards->GetEquippedCards().size());
    const int slots =
        DeckController::Instance()->GetNumberOfDeckSlotsAvailable(CurrentArena(), castle->GetCastleChunks());
    if (equipped >= slots) {
        units->EquipProcess(cachedData);
        Show(equipButton, false);
        return Show(cancelEquipButton, true);
    }
    TutorialController::Instance()->CompleteTutorial(MenuLesson::EquipNewCard);
    cards->EquipUnit(cachedData->cardID, equipped);
    castle->AddNewUnit(UnitsHolder::Instance()->GetUnitIndexById(cachedData->cardID), false);
    units->UpdateCards();
    units->UpdateSelectedUnitBorder(nullptr);
    units->ScrollToTop();
    PanelController::Instance()->CloseSinglePanel(this);
}

void UnitPanel::OnCancelEquipClicked() {
    SetData(cachedData);
    if (auto units = PanelController::Find<UnitsPanel>()) units->StopEquippingProcess();
}

void UnitPanel::OnCloseClicked() {
    TutorialController::Instance()->CompleteTutorial(MenuLesson::LeaveCard);
    if (auto units = PanelController::Find<UnitsPanel>()) units->UpdateSelectedUnitBorder(nullptr);
    PanelController::Instance()->CloseSinglePanel(this);
}

void UnitPanel::OnABLevelUpClicked() {
    auto panels = PanelController::Instance();
    if (IsTraining()) {
        auto training = panels->GetPanel<UnitUpgradingPanel>();
        panels->OpenSinglePanel(training);
        training->SetData(cachedData);
    } else {
        auto levelUp = panels->GetPanel<UnitLevelUpPanel>();
        panels->OpenSinglePanel(levelUp);
        levelUp->SetData(cachedData);
    }
    TutorialController::Instance()->CompleteTutorial(MenuLesson::FirstLevel);
}

void UnitPanel::TriggerUnlockCard() {
    CardController::Instance()->UnlockSpecificCard(cachedData);
    if (auto conclusion = ConclusionController::Instance()) conclusion->Start(conclusion->ShowUnlockCard(cachedData));
    if (auto units = PanelController::Find<UnitsPanel>()) units->UpdateCards();
    SetData(cachedData);
}

// The training.

bool UnitPanel::IsTraining() const {
    auto jobs = TimedUnitsUpgradeController::Instance();
    return cachedData && jobs && jobs->CheckIfUpgrading(cachedData->cardID);
}

void UnitPanel::OnFrame() {
    if (isOpen && abVariant == AbVariant::Experiment && IsTraining()) SetTimeText();
}

void UnitPanel::SetTimeText() {
    if (!upgradeTimerText) return;
    const TimeSpan left = endUpgradeTime - Mistvale::NetworkDateTime::Now();
    if (left <= TimeSpan()) return;
    upgradeTimerText->SetText(FormatNumber::TimeLeft(left, "h? m? s"));
}

void UnitPanel::UpdateUpgradeEndTime() {
    if (abVariant == AbVariant::Experiment) RefreshUpgradeEndTime();
}

void UnitPanel::RefreshUpgradeEndTime() {
    if (IsTraining())
        endUpgradeTime =
            TimedUnitsUpgradeController::Instance()->GetUnitUpgradingData(cachedData->cardID)->endTrainingTime;
}

void UnitPanel::OnTimedUnitUpgraded(std::string cardId) {
    if (cachedData) {
        if (cachedData->cardID == cardId) PlayFlash();
        SetData(CardController::Instance()->GetUnitCardData(cachedData->cardID));
    }
}

void UnitPanel::PlayFlash() {
    if (uiUpgradeFlash && uiUpgradeFlash->IsActiveAndEnabled()) uiUpgradeFlash->Flash();
}
