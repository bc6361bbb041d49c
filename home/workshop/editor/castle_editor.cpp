// The castle screen of the menu: tags for new blocks and for better ones, and what happens once one is paid for.
#include <algorithm>

#include "core/save/save_controller.h"
#include "core/sound_players/sound_controller.h"
#include "engine/draw/renderers.h"
#include "engine/input/input.h"
#include "engine/motion/transform_tweens.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/physics.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointer.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/castle/bounds_maker.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/cards/deck_controller.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/wild_cards_onboarding_panel.h"
#include "home/progression/training/trainer_info_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/workshop/editor/add_castle_part.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/editor/upgrade_castle_part.h"
#include "home/workshop/works/engineer_info_panel.h"
#include "home/workshop/works/engineer_manager.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/career/game_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr float aboveRoofs = 1.5f;
constexpr float lessonColumn = 11;

template <class T>
bool IsOpen() {
    return PanelController::IsOpen<T>();
}

bool IsTimed() {
    auto jobs = TimedCastleBuildingController::Instance();
    return jobs && jobs->abActive;
}

void PlayTab() {
    VibrationsController::VibrateSoft();
    if (auto game = GameController::Instance()) game->PlayClick();
}

bool IsCardOpen() {
    return IsOpen<EngineerInfoPanel>() || IsOpen<TimedBuildingInProgressPanel>() || IsOpen<BuildingPartInfoPanel>();
}

bool TapTag(const SceneObject& object) {
    if (auto tag = object.Get<AddCastlePart>()) return tag->DetectClick(), true;
    if (auto tag = object.Get<UpgradeCastlePart>()) return tag->DetectClick(), true;
    return false;
}

bool IsOfferOpen() {
    auto offers = PopUpController::Instance();
    return offers && offers->IsPopUpOpen();
}

}  // namespace

// What is shown.

void CastleBuildingController::OpenCastleBuilder() {
    PlayTab();
    if (isInterior) return TriggerInterior();
    isBuilder = true;
    ShowBuilderButtons();
    RemoveCastleIndicators();
    OpenCastleBuilder(false, false);
}

void CastleBuildingController::OpenCastleBuilder(bool interior, bool showTutorial) {
    RemoveCastleIndicators();
    isBuilder = true;
    ShowBuilderButtons();
    CheckIfCanBuyBuilding();
    const bool canUpgrade = CheckIfCanBuyUpgrade();
    ShowCastleAdditions(showTutorial);
    auto tutorial = TutorialController::Instance();
    if (showTutorial && tutorial) tutorial->CompleteTutorial(MenuLesson::FirstBlock);
    if (interior) return TriggerInterior();
    MoveCameraToCastleBuilding();
    if (canUpgrade && castleUpgradeTutorial && !showTutorial && tutorial &&
        tutorial->tutorialIndex > MenuLesson::FirstBlock && builderUpgradeGODisabled[1])
        tutorial->ExposeCustomObject(builderUpgradeGODisabled[1]->Object(), PointerPosition::topLeft, 200, 0.1f);
}

void CastleBuildingController::OpenCastleUpgradingScreen() {
    PlayTab();
    if (auto tutorial = TutorialController::Instance()) tutorial->StopExposingCustomObject();
    if (isInterior) TriggerInterior();
    isBuilder = false;
    ShowBuilderButtons();
    RemoveCastleIndicators();
    ShowUpgradeAdditions();
    MoveCameraToCastleUpgrading();
}

void CastleBuildingController::HideCastleBuilder() {
    if (isInterior) TriggerInterior();
    RemoveCastleIndicators();
}

void CastleBuildingController::ShowBuilderButtons() const {
    const auto show = [](const Ref<Button>& button, bool isShown) {
        if (button) button->Object()->SetActive(isShown);
    };
    show(builderUpgradeGO[1], !isBuilder);
    show(builderUpgradeGO[0], isBuilder);
    show(builderUpgradeGODisabled[1], isBuilder);
    show(builderUpgradeGODisabled[0], !isBuilder);
}

void CastleBuildingController::TriggerInterior() {
    PutBack();
    isInterior = !isInterior;
    if (isInterior) {
        RemoveCastleIndicators();
        MoveCameraToUnits();
    } else {
        isBuilder = true;
        ShowBuilderButtons();
        RemoveCastleIndicators();
        ShowCastleAdditions(false);
        MoveCameraToCastleBuilding();
    }
    FadeWalls(0.15f);
    if (insideOutsideBtns[0]) insideOutsideBtns[0]->SetActive(isInterior);
    if (insideOutsideBtns[1]) insideOutsideBtns[1]->SetActive(!isInterior);
}

// The dark rims stand behind the rooms, and would show where the roofs have been. Whoever works on the castle, and the
// scaffolding, would hide the units.
void CastleBuildingController::FadeWalls(float seconds) const {
    const auto fade = [&](const Ref<SceneObject>& pictures, Color whole) {
        for (const auto& picture : pictures->GetAllInChildren<SpriteRenderer>()) {
            const Color goal = isInterior ? Color::Clear() : whole;
            if (seconds > 0)
                Tweens::To(picture, &SpriteRenderer::GetColor, &SpriteRenderer::SetColor, goal, seconds);
            else
                picture->SetColor(goal);
        }
    };
    fade(castleMaker->holder, Color::White());
    fade(castleMaker->bgsHolder, Color::Black());
    fade(castleMaker->scafoldingHolder, Color::White());
    if (auto engineers = EngineersController::Instance())
        for (const auto& figure : engineers->spawnedEngineers)
            figure->SetActive(!isInterior || !figure->Get<EngineerManager>()->IsBuilding());
}

void CastleBuildingController::OnCastleBuilt() {
    if (isInterior) FadeWalls(0);
    CheckIfCanBuyBuilding();
}

// The tags.

Vec3 CastleBuildingController::InWorld(Vec2 cell) const {
    return castleMaker->holder->transform.ToWorld({castleMaker->GridToLocalX(cell.x), cell.y, 0});
}

Ref<SceneObject> CastleBuildingController::AddIndicator(const Ref<SceneObject>& original, Vec2 cell) {
    auto indicator = Instantiate(original, InWorld(cell), {}, indicatorParent);
    castleAdditionIndicators.push_back(indicator);
    return indicator;
}

void CastleBuildingController::RemoveCastleIndicators() {
    for (const auto& indicator : castleAdditionIndicators)
        if (indicator) Destroy(indicator);
    castleAdditionIndicators.clear();
}

void CastleBuildingController::ShowCastleAdditions(bool showTutorial) {
    auto jobs = TimedCastleBuildingController::Instance();
    if (!addBlockIndicator) return;
    // The lesson is about the first block beside the castle. Whoever has built there before finds cheaper ones above.
    showTutorial &= GetSideAdditionPrice() <= GetAdditionPrice();
    for (Vec2 cell : castleMaker->WhereCanAddElement()) {
        if (IsTimed() && jobs->CheckIfBuildingAtThatPosition(cell)) continue;
        auto indicator = AddIndicator(addBlockIndicator, cell);
        auto tag = indicator->Get<AddCastlePart>();
        tag->addPoint = cell;
        const bool isOnGround = cell.y < 0.5f;
        const bool isPointedAt = showTutorial && isOnGround && cell.x > lessonColumn;
        if (cell.y > 1.1f) indicator->transform.SetPosition(indicator->transform.Position() + Vec3{0, aboveRoofs, 0});
        tag->Init(false, isOnGround ? GetSideAdditionPrice() : GetAdditionPrice(), 0, showTutorial && !isPointedAt,
                  isPointedAt);
    }
    CheckIfCanBuyBuilding();
}

void CastleBuildingController::ShowUpgradeAdditions() {
    auto jobs = TimedCastleBuildingController::Instance();
    if (!upgradeBlockIndicator) return;
    const auto cells = castleMaker->WhereCanUpgrade();
    const auto isLesson = [](Vec3 cell) { return RoundToInt(cell.x) == 12 && RoundToInt(cell.y) == 0; };
    const bool tutorial = castleUpgradeTutorial && CheckIfCanBuyUpgrade();
    const bool isOnlyOne = tutorial && std::any_of(cells.begin(), cells.end(), isLesson);
    for (Vec3 cell : cells) {
        if (IsTimed() && jobs->CheckIfUpgradingAtThatPosition(cell.XY())) continue;
        if (isOnlyOne && !isLesson(cell)) continue;
        auto indicator = AddIndicator(upgradeBlockIndicator, cell.XY());
        auto tag = indicator->Get<UpgradeCastlePart>();
        tag->addPoint = cell.XY();
        const int level = int(cell.z), wood = GetUpgradeWoodPrice(level - 1);
        tag->Init(wood, coinsPerWood * wood, tutorial, level <= lastUpgradedCastleLevel, level, cell.XY());
        const Vec3 whole = indicator->transform.LocalScale();
        indicator->transform.SetLocalScale({});
        Tweens::Scale(indicator, whole, 0.25f);
    }
    CheckIfCanBuyBuilding();
}

// Those of the player's tab.
void CastleBuildingController::ShowTags() {
    RemoveCastleIndicators();
    if (!isInterior) isBuilder ? ShowCastleAdditions(false) : ShowUpgradeAdditions();
    CheckIfCanBuyBuilding();
}

void CastleBuildingController::ShowUpgradeAfter() {
    auto menu = MainMenuController::Instance();
    const bool isShown = menu && menu->castleBuilderButtons && menu->castleBuilderButtons->IsActiveInHierarchy();
    if (isBuilder || isInterior || !isShown) return;
    RemoveCastleIndicators();
    ShowUpgradeAdditions();
}

void CastleBuildingController::DisableTutorialPointers() const {
    for (const auto& indicator : castleAdditionIndicators) {
        if (!indicator) continue;
        if (auto tag = indicator->Get<AddCastlePart>()) tag->DisableTutorialPointer();
        if (auto tag = indicator->Get<UpgradeCastlePart>()) tag->DisableTutorialPointer();
    }
}

// What was bought.

void CastleBuildingController::AddPartAtIndex(Vec2 point, bool instant, bool finishedTimed) {
    if (!IsTimed() || instant) {
        castleMaker->AddPartAtIndex(point);
        castleMaker->Build(true, true);
        if (auto deck = DeckController::Instance()) deck->CheckForUnusedEquipSlots();
    } else {
        TimedCastleBuildingController::Instance()->SetBuildingProgress(point, castleMaker->GetCastleChunks() - 4);
    }
    SoundController::Play(SoundType::Construction);
    if (!IsOpen<CastlePanel>()) return;

    if (isBuilder && castleMaker->WhereCanAddElement().empty() && IsTimed()) return OpenCastleUpgradingScreen();
    ShowTags();
    if (!instant) {
        CastlePanel::Instance()->ShowPanelIfOutOfResources();
        if (auto game = GameController::Instance()) game->DetectBuild(GetCastleBuildingAmount(), point.y < 0.5f);
    }
    if (auto forge = ForgeController::Instance(); forge && !finishedTimed) forge->StoreExp();
    if (!isInterior) MoveCameraToCastleBuilding();
}

void CastleBuildingController::UpgradeElement(Vec2 point, bool isRandomPoint, bool instant, int tempIndex,
                                              bool finishedTimed) {
    if (isRandomPoint) {
        const auto chosen = castleMaker->GetRandomUpgradeableCastleBlock();
        if (!chosen) return;
        point = *chosen;
    }
    if (IsTimed() && !instant) {
        TimedCastleBuildingController::Instance()->SetUpgradingProgress(point, tempIndex);
    } else {
        castleMaker->UpgradeElement(point);
        castleMaker->Build(true, true);
    }
    SoundController::Play(SoundType::Construction);
    castleUpgradeTutorial = false;
    if (auto save = SaveController::Instance()) save->Save("CastleUpgradeTutorial", false, false);
    if (!IsOpen<CastlePanel>()) return;

    if (IsTimed()) {
        ShowTags();
    } else {
        RemoveCastleIndicators();
        After(1, [this] { ShowUpgradeAfter(); });
        CheckIfCanBuyBuilding();
    }
    if (auto game = GameController::Instance()) game->DetectUpgrade(castleMaker->GetSumOfUpgrades());
    QuestsProgressListener::CastlePartLevelUp();
    if (!instant) {
        CastlePanel::Instance()->ShowPanelIfOutOfResources();
        if (auto camera = CameraController::Instance())
            camera->CastlePosition(castleMaker->Get<CastleManager>(), 0.1f, 3);
    }
    if (auto forge = ForgeController::Instance(); forge && !finishedTimed) forge->StoreExp();
}

void CastleBuildingController::UpdateLastUpgradedCastleLevel(int level) {
    lastUpgradedCastleLevel = level;
    if (auto save = SaveController::Instance()) save->Save("LastUpgradedCastleLevel", false, level);
}

// The camera.

void CastleBuildingController::MoveCameraToCastleBuilding() const {
    auto camera = CameraController::Instance();
    auto bounds = Get<BoundsMaker>();
    if (!camera || !bounds) return;
    camera->FrameColliderInRect(camera->safeArea, bounds->GetBoxCollider2D(), {paddingPixels, paddingPixels},
                                paddingPercent);
}

void CastleBuildingController::MoveCameraToCell(Vec2 cell, const Ref<UiRect>& screenArea) const {
    const auto box = Get<BoundsMaker>()->GetBoxCollider2D();
    box->Place().SetPosition(InWorld(cell));
    box->SetBox({-1.5f, 0}, {5, 8});  // more of what lies on its left: the card is on its right
    CameraController::Instance()->FrameColliderInRect(screenArea, box);
}

// Beside the cards of the units, when they are there.
void CastleBuildingController::MoveCameraToUnits() const {
    auto camera = CameraController::Instance();
    if (!camera) return;
    if (IsOpen<CastlePanel>())
        camera->FrameColliderInRect(camera->safeArea, castleMaker->GetCastleBounds());
    else
        camera->FrameColliderInRect(camera->safeAreaCards, castleMaker->GetCastleBounds(), {}, 0, {0, 100});
}

void CastleBuildingController::MoveCameraToUtilities() const {
    if (auto camera = CameraController::Instance())
        camera->FrameColliderInRect(camera->safeAreaUtilities, castleMaker->bottomCollider, {1, 1}, 0.1f);
}

void CastleBuildingController::PositionCameraForMainMenu(bool snapToTarget) const {
    if (auto camera = CameraController::Instance())
        camera->FrameColliderInRect(camera->safeArea, castleMaker->GetCastleBounds(), {250, 250}, 0, {0, 50},
                                    snapToTarget);
}

// Fingers.

bool CastleBuildingController::IsResourcesPopUpOpen() const {
    return std::any_of(resourcesPopUps.begin(), resourcesPopUps.end(),
                       [](const auto& popUp) { return popUp && popUp->IsActive(); });
}

void CastleBuildingController::OnFrame() {
    if (!isInterior && castleAdditionIndicators.empty() && !IsOpen<CastlePanel>()) return;
    if (IsOfferOpen() || IsResourcesPopUpOpen() || IsCardOpen()) return PutBack();
    if (!isInterior) {
        for (const Touch& finger : Input::Touches())
            if (finger.isInWorld && finger.phase == Touch::Phase::Began) return TapCastle(finger.position);
    } else if (!IsOpen<UnitPanel>() && !IsOpen<TrainerInfoPanel>() && !IsOpen<WildCardsOnboardingPanel>()) {
        DragUnits();
    }
}

void CastleBuildingController::TapCastle(Vec2 pixel) const {
    auto camera = Camera::Main();
    if (!camera) return;
    // An engineer may work right in front of a tag.
    const auto touched = Physics::AllInCircle(camera->ScreenToWorld(pixel), 0.01f, addCastlePartLayer);
    if (!touched.empty()) Pointer::ExpectSecondTap(pixel);
    for (const auto& found : touched)
        if (TapTag(*found->Object())) return;
    for (const auto& found : touched)
        if (auto engineer = found->Get<EngineerManager>()) return engineer->DetectClick();
}

bool CastleBuildingController::TapTagAt(Vec2 cell) const {
    const auto isThere = [&](const auto& tag) { return tag && CellOf(*tag) == cell; };
    const auto found = std::ranges::find_if(castleAdditionIndicators, isThere);
    return found != castleAdditionIndicators.end() && TapTag(**found);
}

Vec2 CastleBuildingController::CellOf(const SceneObject& tag) {
    const auto addition = tag.Get<AddCastlePart>();
    return addition ? addition->addPoint : tag.Get<UpgradeCastlePart>()->position;
}
