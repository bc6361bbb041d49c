// Which unit stands in which room, and how the player carries them around.
#include <algorithm>

#include "core/save/save_controller.h"
#include "core/sound_players/sound_controller.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/math/smooth_damp.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "engine/physics/physics.h"
#include "engine/ui/canvas_group.h"
#include "field/battle/roster/spawn_point.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_maker.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/unit_animation_manager.h"
#include "home/progression/cards/unit_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/unit_data.h"
#include "player/catalogue/units_holder.h"
#include "ui/panel_controller.h"

namespace {

constexpr float snapDistance = 0.8f;
constexpr float tapSeconds = 0.25f;
constexpr Vec3 onItsStand{0, 0.0375f, 0};
constexpr Vec3 aboveAUnit{0, 0.5f, 0};

Ref<UnitAnimationManager> Moves(const Ref<SceneObject>& unit) {
    auto agent = unit->Get<Agent>();
    return agent ? agent->unitAnimationManager : nullptr;
}

// A short tap: the player wants to know more about the unit.
void OpenPage(const Agent& unit) {
    auto panels = PanelController::Instance();
    auto page = PanelController::Find<UnitPanel>();
    auto card = CardController::Instance()->GetUnitCardData(unit.unitData);
    if (!page || !card) return;
    panels->OpenSinglePanel(page);
    page->SetData(card);
}

}  // namespace

void CastleBuildingController::AddNewUnit(int unitIndex, bool isSilent) {
    std::vector<Ref<SpawnPoint>> free;
    for (const auto& place : castleMaker->spawnPoints)
        if (auto point = place->Get<SpawnPoint>(); !point->occupied) free.push_back(point);
    if (free.empty()) return;
    const auto chosen = GetRandom(free);
    const Vec3 place = chosen->Place().Position() + aboveAUnit;
    if (!isSilent) {
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::spawnUnitParticle, place, {});
        SoundController::Play(SoundType::UnitSpawn);
    }
    castleMaker->unitsInCastle.push_back({unitIndex, chosen->index});
    castleMaker->SaveUnits();
    castleMaker->RefreshUnits();

    // Who joins by itself has not been chosen by the player, who may look at something else.
    tutorialStartPos = place.XY();
    if (isSilent || !moveUnitTutorial || !tutorialHolder) return;
    isMoveTutorial = true;
    After(0.5, [this] { ShowMoveTutorial(); });
}

void CastleBuildingController::RemoveUnit(int unitIndex) {
    if (!castleMaker) return;
    auto& units = castleMaker->unitsInCastle;
    const auto found = std::ranges::find(units, unitIndex, &UnitCastlePosition::unitIndex);
    if (found == units.end()) return;
    units.erase(found);
    castleMaker->SaveUnits();
    castleMaker->RefreshUnits();
}

void CastleBuildingController::SaveUnitNewPosition(Ref<SpawnPoint> spawnPoint, Ref<Agent> unit) {
    const int index = UnitsHolder::Instance()->GetUnitIndexById(unit->unitData->cardID);
    auto& units = castleMaker->unitsInCastle;
    const auto found = std::ranges::find(units, index, &UnitCastlePosition::unitIndex);
    if (found != units.end()) found->position = spawnPoint->index;
    castleMaker->SaveUnits();
}

// The children of this object mark the free rooms.
void CastleBuildingController::TriggerShowSpawnPoints(bool trigger) const {
    const auto marks = Object()->Children();
    for (size_t i = 0; i < marks.size(); ++i) {
        const bool isRoom = trigger && i < castleMaker->spawnPoints.size();
        const bool isFree = isRoom && !castleMaker->spawnPoints[i]->Get<SpawnPoint>()->occupied;
        if (isFree) marks[i]->transform.SetPosition(castleMaker->spawnPoints[i]->transform.Position());
        marks[i]->SetActive(isFree);
    }
}

Ref<SceneObject> CastleBuildingController::FreePlaceAt(Vec2 point) const {
    Ref<SceneObject> nearest;
    float within = snapDistance;
    for (const auto& place : castleMaker->spawnPoints) {
        const float distance = Distance(place->transform.Position().XY(), point);
        if (place->Get<SpawnPoint>()->occupied || distance >= within) continue;
        within = distance;
        nearest = place;
    }
    return nearest;
}

// A finger on the unit's head is nearer to the room above.
Ref<SceneObject> CastleBuildingController::PlaceOf(const Agent& unit) const {
    const int index = UnitsHolder::Instance()->GetUnitIndexById(unit.unitData->cardID);
    for (const auto& place : castleMaker->spawnPoints)
        if (GetUnitIndexByPosition(place->Get<SpawnPoint>()->index) == index) return place;
    return nullptr;
}

// In the player's hand.

void CastleBuildingController::DragUnits() {
    auto camera = Camera::Main();
    if (!camera) return;
    // Another hand may rest on the sky, or come down there meanwhile.
    const Touch* finger = nullptr;
    for (const Touch& touch : Input::Touches())
        if (touch.isInWorld && (!selectedUnit || touch.id == carryingFinger)) finger = &touch;
    if (!finger || finger->phase == Touch::Phase::Cancelled) return PutBack();
    const Vec2 point = camera->ScreenToWorld(finger->position);
    // A touch may slip: on a unit's head the room above is near.
    const bool isTap = finger->strayed <= Touch::SlipDistance;
    if (selectedUnit && !isTap) Carry(point);
    if (finger->phase == Touch::Phase::Ended) {
        if (selectedUnit) Drop(isTap);
        return;
    }
    if (finger->phase == Touch::Phase::Began) clickTimer = 0;
    clickTimer += Time::Delta();
    carryingFinger = finger->id;
    if (!selectedUnit) PickUp(point);
}

// The finger has changed its mind, or something else has come up.
void CastleBuildingController::PutBack() {
    selectedSpawnPoint = nullptr;
    if (selectedUnit) Drop(false);
}

void CastleBuildingController::PickUp(Vec2 pointer) {
    const auto found = Physics::At(pointer, unitsLayer);
    if (!found) return;
    StopTutorial(true);
    selectedUnit = found->Object();
    selectedUnitVisual = selectedUnit->ChildCount() > 0 ? selectedUnit->Child(0) : nullptr;
    unitVel = {};
    if (selectedUnitVisual) {
        Transform& looks = selectedUnitVisual->transform;
        selectedUnitVisualStartLocalPos = looks.LocalPosition();
        selectedUnitVisualStartLocalScale = looks.LocalScale();
        selectedUnitVisualStartLocalRot = looks.LocalRotation();
        for (Tween* tween : {&dragScaleTween, &dragLiftTween, &dragRotateTween}) tween->Kill();
        const float angle = looks.LocalAngle();
        dragScaleTween =
            Tweens::Scale(selectedUnitVisual, selectedUnitVisualStartLocalScale * DragScaleMultiplier, 0.1f);
        dragLiftTween = Tweens::MoveY(selectedUnitVisual, selectedUnitVisualStartLocalPos.y + DragLiftY, 0.1f);
        looks.SetLocalAngle(angle - DragRotateAngle);
        dragRotateTween = Tweens::Turn(selectedUnitVisual, angle + DragRotateAngle, 0.2f)
                              .Eased(Ease::InOutSine)
                              .Repeated(Forever, Loop::ThereAndBack);
    }
    if (auto moves = Moves(selectedUnit)) moves->StartInAirAnimation();
    if (auto agent = selectedUnit->Get<Agent>()) originalSpawnPoint = PlaceOf(*agent);
    if (originalSpawnPoint) originalSpawnPoint->Get<SpawnPoint>()->occupied = false;
}

void CastleBuildingController::Carry(Vec2 pointer) {
    selectedSpawnPoint = FreePlaceAt(pointer);
    const Vec2 target = selectedSpawnPoint ? selectedSpawnPoint->transform.Position().XY() : pointer;
    Transform& unit = selectedUnit->transform;
    unit.SetPosition(SmoothDamp(unit.Position().XY(), target, unitVel, 0.025f, Time::Delta()));
    TriggerShowSpawnPoints(true);
}

void CastleBuildingController::Drop(bool isTap) {
    const auto unit = selectedUnit;
    const auto place = selectedSpawnPoint ? selectedSpawnPoint : originalSpawnPoint;
    if (place) {
        PutDown(place);
        if (auto agent = unit->Get<Agent>(); selectedSpawnPoint && agent)
            SaveUnitNewPosition(place->Get<SpawnPoint>(), agent);
    }
    if (selectedUnitVisual) {
        for (Tween* tween : {&dragScaleTween, &dragLiftTween, &dragRotateTween}) tween->Kill();
        Tweens::Scale(selectedUnitVisual, selectedUnitVisualStartLocalScale, 0.1f);
        Tweens::MoveLocal(selectedUnitVisual, selectedUnitVisualStartLocalPos, 0.1f);
        selectedUnitVisual->transform.SetLocalRotation(selectedUnitVisualStartLocalRot);
    }
    if (auto moves = Moves(unit)) moves->StartIdle();
    selectedUnit = selectedUnitVisual = selectedSpawnPoint = originalSpawnPoint = nullptr;
    TriggerShowSpawnPoints(false);
    if (auto agent = unit->Get<Agent>(); agent && isTap && clickTimer < tapSeconds) OpenPage(*agent);
}

void CastleBuildingController::PutDown(const Ref<SceneObject>& place) const {
    selectedUnit->transform.SetPosition(place->transform.Position());
    if (place->ChildCount() > 0) {
        selectedUnit->SetParent(place->Child(0));
        selectedUnit->transform.SetLocalPosition(onItsStand);
    }
    place->Get<SpawnPoint>()->occupied = true;
}

// A hand shows how it is done.

void CastleBuildingController::ShowMoveTutorial() {
    if (!isMoveTutorial || !tutorialHolder) return;
    Ref<SceneObject> target;  // none while the walls hide the rooms
    float farthest = -1;
    for (const auto& place : castleMaker->spawnPoints) {
        const float distance = Distance(place->transform.Position().XY(), tutorialStartPos);
        if (!isInterior || place->Get<SpawnPoint>()->occupied || distance <= farthest) continue;
        farthest = distance;
        target = place;
    }
    // In a full castle there is nothing to show; it will be shown with the next unit.
    if (!target) {
        isMoveTutorial = false;
        return;
    }
    moveUnitTutorial = false;
    if (auto save = SaveController::Instance()) save->Save("MoveUnitTutorial", false, false);
    // Beside the cards only the castle is to be looked at; the castle's own screen shows nothing else.
    Show(tutorialDim, !PanelController::IsOpen<CastlePanel>());
    if (auto group = tutorialDim ? tutorialDim->Get<CanvasGroup>() : nullptr)
        Tweens::To(group, &CanvasGroup::opacity, 1, 0.2f);

    Show(tutorialHolder, true);
    tutorialMove.Kill();
    Transform& hand = tutorialPointer->transform;
    const float depth = hand.Position().z;
    hand.SetPosition({tutorialStartPos, depth});
    if (tutorialLine) tutorialLine->points = {tutorialStartPos, tutorialStartPos};
    tutorialMove = Tweens::Move(tutorialPointer, {target->transform.Position().XY(), depth}, timeToMove)
                       .Eased(Ease::Linear)
                       .Repeated(Forever)
                       .OnUpdate([this] {
                           if (tutorialLine) tutorialLine->points[1] = tutorialPointer->transform.Position().XY();
                       });
}

void CastleBuildingController::StopTutorial(bool isUpdate) {
    isMoveTutorial = false;
    tutorialMove.Kill();
    Show(tutorialHolder, false);
    if (tutorialDim && tutorialDim->IsActive()) {
        const auto hide = [dim = tutorialDim] { dim->SetActive(false); };
        if (auto group = tutorialDim->Get<CanvasGroup>())
            Tweens::To(group, &CanvasGroup::opacity, 0, 0.2f).OnComplete(hide);
        else
            hide();
    }
    auto document = Mistvale::GameDataManager::Instance();
    if (isUpdate && document && !document->HasKey("MoveUnitsTutorialFinished"))
        document->SetInt("MoveUnitsTutorialFinished", 1);
}
