#include "field/battle/castle_entrance.h"

#include <array>

#include "engine/math/numbers.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/map_data.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_movement.h"
#include "player/lessons/tutorial_controller.h"

namespace {

constexpr float stoppingWay = 1.5f;   // of two castles that roll towards each other
constexpr float besideTower = 13;     // castles must keep 10 units away from it
constexpr double longestRollIn = 25;  // seconds; whoever is stuck on a slope fights from there

float Gap() { return BattleController::Instance()->Gap(); }
Ref<CastleManager> Castle(PlayingSide side) { return BattleController::Instance()->castles[size_t(side)]; }
float Lean(PlayingSide side) { return std::abs(Castle(side)->bottomPoint->transform.Angle()); }

}  // namespace

void CastleEntrance::PlaceCastle(PlayingSide side) {
    auto map = MapController::Instance();
    auto mover = Castle(side)->GetInParents<CastleMovement>();
    BattleController::Instance()->castleMovers[size_t(side)] = mover;
    auto places = map->ActiveMap()->GetInChildren<MapData>()->castleSpawnPoints;
    Vec3 spawn = places[size_t(side)]->transform.Position();
    float width = float(Castle(side)->Get<CastleMaker>()->wideAmount);
    float outwards = Remap(width, 3, 7, 0, 4) * (side == PlayingSide::Player ? -1 : 1);
    mover->Place().SetPosition(spawn + Vec3(outwards, map->isMovingLevel ? 25 : 12));
    if (!map->isWaterArena) return;
    bool isHeldByParent = side == PlayingSide::Player && mover->Object()->Parent();
    Transform& floating = isHeldByParent ? mover->Object()->Parent()->transform : mover->Place();
    floating.SetPosition(spawn + Vec3(0, 10));
}

void CastleEntrance::Begin() {
    Start(PassEnoughTime());
    Start(InitMovers());
    Start(TellEnd());
}

Routine CastleEntrance::PassEnoughTime() {
    co_await Seconds(4);
    enoughTimePassed = true;
}

// The castle's object lies in others, which the battle moves while the castle drives by itself.
void CastleEntrance::MoveHolder(PlayingSide side, int levelsUp, Vec2 by) {
    SceneObject* holder = Castle(side)->Object();
    for (int i = 0; i < levelsUp && holder->Parent(); ++i) holder = holder->Parent();
    holder->transform.SetPosition(holder->transform.Position() + by);
}

// Up to its enemy, or near the tower between them.
bool CastleEntrance::HasRolledIn(PlayingSide side, float gap) {
    if (!MapController::Instance()->isTowerLevel) return Gap() <= gap;
    const float tower = BattleController::Instance()->towerPosition->transform.Position().x;
    const Vec2 castle = Castle(side)->GetMinMaxX();
    return (side == PlayingSide::Player ? tower - castle.y : castle.x - tower) <= besideTower;
}

Routine CastleEntrance::InitMovers() {
    auto camera = CameraController::Instance();
    auto controls = CastleMoveControls::Instance();
    auto tutorial = TutorialController::Instance();
    const auto castleMovers = BattleController::Instance()->castleMovers;
    co_await Seconds(0.4f);
    for (const auto& mover : castleMovers) mover->Init();
    for (int i = 0; i < 3; ++i) co_await NextFrame();

    bool wasRaised = Gap() < 12 && !tutorial->IsBeginner();
    if (wasRaised) MoveHolder(PlayingSide::Enemy, 2, {std::abs(Gap() - 12), 7});
    if (tutorial->IsStaged(StagedBattle::Aiming)) {
        co_await NextFrame();
        co_await NextFrame();
        camera->ShowBothCastles();
        co_return;
    }
    // Both roll in from beyond the edges; on islands, where no ground is out there, only back to their tops.
    const bool isOnIslands = MapController::Instance()->isWaterArena;
    const float goal = isOnIslands ? std::max(Gap() + stoppingWay, 13.f) : 13, outwards = isOnIslands ? 2 : 11;
    MoveHolder(PlayingSide::Player, 2, {-outwards, 7});
    MoveHolder(PlayingSide::Enemy, 2, {outwards, wasRaised ? 0.f : 7.f});
    co_await NextFrame();
    co_await NextFrame();
    controls->EnableDisableSound(true);
    const double latest = Time::Now() + longestRollIn;
    for (std::array<float, 2> pace{1, 1}; pace[0] + pace[1] > 0;) {
        if (pace[0] + pace[1] > 1) camera->ShowBothCastles();
        for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) {
            float& own = pace[size_t(side)];
            if (own < 1 || HasRolledIn(side, goal) || Time::Now() > latest)
                own = std::max(own - 1.5f * Time::Delta(), 0.f);
            castleMovers[size_t(side)]->moveDirection = side == PlayingSide::Player ? own : -own;
        }
        co_await NextFrame();
    }
    controls->EnableDisableSound(false);
    reachedStartingPoint = true;
}

// Nobody fights from the steep ground in the middle, which a fast castle reaches while the other one is on its way:
// whoever leans too much rolls back until he stands upright.
Routine CastleEntrance::LeaveSlopes() {
    constexpr float leaning = 12, upright = 5;  // degrees
    constexpr double longest = 8;               // seconds
    std::array<bool, 2> isLeaving{Lean(PlayingSide::Player) > leaning, Lean(PlayingSide::Enemy) > leaning};
    if (!isLeaving[0] && !isLeaving[1]) co_return;

    const auto castleMovers = BattleController::Instance()->castleMovers;
    const double latest = Time::Now() + longest;
    CastleMoveControls::Instance()->EnableDisableSound(true);
    for (std::array<float, 2> pace{}; isLeaving[0] || isLeaving[1] || pace[0] + pace[1] > 0; co_await NextFrame()) {
        CameraController::Instance()->ShowBothCastles();
        for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) {
            bool& leaves = isLeaving[size_t(side)];
            float& own = pace[size_t(side)];
            leaves = leaves && Lean(side) > upright && Time::Now() < latest;
            own = MoveTowards(own, leaves ? 1 : 0, 1.5f * Time::Delta());
            castleMovers[size_t(side)]->moveDirection = side == PlayingSide::Player ? -own : own;
        }
    }
    CastleMoveControls::Instance()->EnableDisableSound(false);
}

Routine CastleEntrance::TellEnd() {
    if (TutorialController::Instance()->IsStaged(StagedBattle::Aiming)) {
        co_await Seconds(3.5f);
    } else {
        co_await Until([this] { return reachedStartingPoint && enoughTimePassed; });
        co_await LeaveSlopes();
    }
    onOver();
}
