#include "home/workshop/editor/building_part_info_panel.h"

#include "core/localization/localization.h"
#include "engine/object/show.h"
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "field/castle/castle_maker.h"
#include "home/workshop/editor/add_castle_part.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/editor/price_text.h"
#include "home/workshop/editor/upgrade_castle_part.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "home/workshop/works/ui_engineer_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

using Quillon::Distribution::Localization;

namespace {

constexpr float secondsWorthWatching = 10;
constexpr float secondsWithAHand = 5;

}  // namespace

void BuildingPartInfoPanel::Init() { Panel::Init(); }

void BuildingPartInfoPanel::Close(float animTime, bool animateFade) {
    auto editor = CastleBuildingController::Instance();
    if (isOpen && editor) editor->MoveCameraToCastleBuilding();
    Panel::Close(animTime, animateFade);
    Show(cellMark, false);
}

void BuildingPartInfoPanel::ForceClose() { PanelController::Instance()->CloseSinglePanel(this); }

void BuildingPartInfoPanel::SetData(Ref<SceneObject> marker, int type, int coins, int wood, int levelIndex,
                                    bool canShowAd) {
    indicator = marker;
    typeIndex = type;
    coinsPrice = coins;
    woodPrice = wood;
    cachedLevelIndex = levelIndex;
    cachedCanShowAd = canShowAd;
    hadIndicator = bool(indicator);
    if (indicator) {
        position = CastleBuildingController::CellOf(*indicator);
        if (cellMark) cellMark->transform.SetPosition(indicator->transform.Position());
    }
    Show(cellMark, hadIndicator);
    CastleBuildingController::Instance()->MoveCameraToCell(position, castleZoomPosition);
    FindOutDuration();
    SetTimeText();
    if (!isOpen) return;
    ShowPrices();
    ShowButtons();
}

void BuildingPartInfoPanel::RefreshData() {
    SetData(indicator, typeIndex, coinsPrice, woodPrice, cachedLevelIndex, cachedCanShowAd);
}

// Works that end meanwhile put up new tags.
void BuildingPartInfoPanel::OnFrame() {
    if (!isOpen || !hadIndicator || indicator) return;
    if (!CastleBuildingController::Instance()->TapTagAt(position)) ForceClose();
}

void BuildingPartInfoPanel::FindOutDuration() {
    auto jobs = TimedCastleBuildingController::Instance();
    auto editor = CastleBuildingController::Instance();
    const bool isUpgrade = typeIndex != 0;
    if (isUpgrade) {
        secondsToAdd = jobs->GetUpgradingSecondsToAdd(cachedLevelIndex - 1);
    } else {
        if (position.y < 0.5f) woodPrice = editor->GetSideAdditionPrice();
        secondsToAdd =
            jobs->GetBuildingSecondsToAdd(editor->castleMaker->GetCastleChunks() + int(jobs->partsBuilding.size()) - 4);
    }
    titleText->SetText(Localization::GetTranslation(isUpgrade ? "castle_upgrade" : "castle_build"));
    useText->SetText(Localization::GetTranslation(isUpgrade ? "castle_upgrade_use" : "castle_build_use"));
    timeToBuildTitleText->SetText(
        Localization::GetTranslation(isUpgrade ? "castle_timeToUpgrade" : "castle_timeToBuild"));

    engineerIndex = EngineersController::Instance()->GetAvaiableEngineer();
    secondsToAdd = TimedCastleBuildingController::SecondsWith(engineerIndex, secondsToAdd);
    endTime = Mistvale::NetworkDateTime::Now() + TimeSpan::FromSeconds(secondsToAdd);
}

void BuildingPartInfoPanel::SetTimeText() {
    const TimeSpan left = endTime - Mistvale::NetworkDateTime::Now();
    if (left <= TimeSpan()) return ForceClose();
    // The moment since the duration was found out must not cost the player a second.
    timeLeftText->SetText(FormatNumber::TimeLeft(left + TimeSpan::FromSeconds(0.5), "hh? mm? ss"));
}

void BuildingPartInfoPanel::ShowPrices() {
    const bool isUpgrade = typeIndex != 0;
    Show(coinsGO, isUpgrade);
    if (auto row = coinsGO->GetInParents<LayoutGroup>()) row->LayOutSoon();
    PriceText::Show(coinsPriceText, coinsPrice, CurrencyType::Coin);
    PriceText::Show(woodPriceText, woodPrice, CurrencyType::Wood);
    Show(castlePartLevelScreen, isUpgrade);
    if (auto row = castlePartLevelScreen->GetInParents<LayoutGroup>()) row->LayOutSoon();
    if (!isUpgrade || castleLevelIcons.empty()) return;
    const auto icon = [&](int level) {
        return castleLevelIcons[size_t(std::clamp(level - 1, 0, int(castleLevelIcons.size()) - 1))];
    };
    currentCastleLevelIcon->SetSprite(icon(cachedLevelIndex));
    nextCastleLevelIcon->SetSprite(icon(cachedLevelIndex + 1));
}

void BuildingPartInfoPanel::ShowButtons() {
    const bool hasEngineer = engineerIndex >= 0, canBuy = CanBuy(), isForGems = canBuy && !hasEngineer;
    Show(engineerScreen, hasEngineer);
    Show(noEngineerScreen, !hasEngineer);
    if (auto card = hasEngineer && engineerScreen ? engineerScreen->Get<UIEngineerPanel>() : nullptr)
        card->SetData(engineerIndex);

    const auto action = typeIndex == 0 ? buildButton : upgradeButton;
    buildButton->Object()->SetActive(typeIndex == 0 && !isForGems);
    upgradeButton->Object()->SetActive(typeIndex != 0 && !isForGems);
    action->isInteractable = canBuy && hasEngineer;

    cachedForceBuilding = false;
    gemsPrice = 0;
    if (isForGems) {
        gemsPrice = 2 * TimedCastleBuildingController::Instance()->GetGemsToInstantlyUnlock(endTime);
        PriceText::Show(gemsPriceText, gemsPrice, CurrencyType::Gems);
    }
    Show(gemsButtonGO, isForGems);

    auto tutorial = TutorialController::Instance();
    if (secondsToAdd < secondsWithAHand && canBuy && hasEngineer && tutorial)
        tutorial->ExposeCustomObject(action->Object(), PointerPosition::left, 330, 0.1f);
}

bool BuildingPartInfoPanel::CanBuy() const {
    return CurrencyController::Instance()->CanPay({.coins = coinsPrice, .wood = woodPrice});
}

void BuildingPartInfoPanel::InstantBuildWithGems() {
    // The purse may have changed since the card was opened: gems alone build nothing.
    if (!CanBuy()) return RefreshData();
    const auto placement = typeIndex == 0 ? PlacementType::Castle_Part_Build_Instant_Unlock
                                          : PlacementType::Castle_Part_Upgrade_Instant_Unlock;
    if (!CurrencyController::Instance()->Pay({.gems = gemsPrice}, placement)) return;
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackGemCostEvent(gemsPrice, "建造城堡");
    cachedForceBuilding = true;
    StartBuilding();
    ForceClose();
}

void BuildingPartInfoPanel::StartBuilding() {
    const bool isInstant = cachedForceBuilding;
    // A tap that came too soon to pay leaves the card to the next one.
    if ((!CanBuy() && !isInstant) || !GiveOrder()) return;
    if (auto tutorial = TutorialController::Instance()) tutorial->StopExposingCustomObject();
    if (auto screen = CastlePanel::Instance()) screen->showingTutorial = false;
    if (isInstant) return;
    ForceClose();
    if (secondsToAdd <= secondsWorthWatching || engineerIndex < 0) return;
    // They can be had sooner. The next tag is a tap away all the same.
    TimedCastleBuildingController::Instance()->OpenInfoForInProgress(typeIndex, position, engineerIndex);
    PointAtEngineerOnce();
}

// The tag takes the price.
bool BuildingPartInfoPanel::GiveOrder() const {
    if (auto addition = indicator ? indicator->Get<AddCastlePart>() : nullptr)
        return addition->TriggerPanelData(cachedForceBuilding);
    auto upgrade = indicator ? indicator->Get<UpgradeCastlePart>() : nullptr;
    return upgrade && upgrade->TriggerPanelData(cachedForceBuilding);
}

// There the works are found again, once their card has closed.
void BuildingPartInfoPanel::PointAtEngineerOnce() {
    if (!TimedCastleBuildingController::Instance()->CheckIfNeedToShowInfoClick()) return;
    const auto& rows = EngineersController::Instance()->engineerUIElements;
    auto tutorial = TutorialController::Instance();
    if (!tutorial || engineerIndex >= int(rows.size())) return;
    tutorial->ExposeCustomObject(rows[size_t(engineerIndex)], PointerPosition::right, 260, 0.5f);
    if (auto screen = CastlePanel::Instance()) screen->showingTutorial = true;
}
