/*
 * Plays an opponent's shot from the choice of a target to the launch of the projectile. The
 * classic turn waits, picks a target and calls FireAtTarget, which settles who shoots;
 * ShootProjectile then looks for a launch velocity in ever more forgiving steps, and FireSolution
 * bends it over terrain and fires. The steps talk through shared fields: shootingAgent and
 * currentTarget must be set before a launch is sought, and SetTrajectoryDots must have filled
 * trajectoryPoints before the terrain checks read them.
 */
#include "field/bots/enemy_aim_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/battle/battle_controller.h"
#include "field/battle/faster_match_ab.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/ballistics.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/trajectory_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_destructable.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/units/agent.h"
#include "player/career/bot_controller.h"
#include "player/catalogue/unit_data.h"
#include "player/lessons/tutorial_controller.h"

using namespace Ravelok::HumanLikeBots;

namespace {

constexpr Vec3 muzzleOffset{0, 0.3f, 0};

// Things that weigh nothing fly straight, which the solver takes for the flattest of arcs.
constexpr float leastGravity = 0.001f;

// The sign is dropped here and lives on in Fall::isUpwards. A plain 0 must not reach the solver,
// which would take it for the gravity of the world.
float Gravity(float scale) { return std::max(std::abs(Physics::World().gravity.y * scale), leastGravity); }

}  // namespace

// One shot that looks for its way.
struct EnemyAimController::Aim {
    Vec2 start, target;
    Fall fall;
    Vec2 speeds;  // the slowest and the fastest to try
    float power;  // a share of them
    bool highArc;

    // What falls upwards has only the flat arc: the high one would be a dive into the ground.
    std::optional<Vec3> Solve(Vec2 at, float speed) const {
        Vec3 velocity;
        const bool isHigh = highArc && !fall.isUpwards;
        if (!Ballistics::SolveArcAtFixedSpeedReversible(start, at, speed, isHigh, velocity, fall.gravity,
                                                        fall.isUpwards))
            return {};
        return velocity;
    }
};

void EnemyAimController::StartAim() {
    // An earlier turn that is still waiting would otherwise fire as well.
    StopAim();
    auto person = HumanLikeAimController::Instance();
    if (Ravelok::BotConfig::GetConfig()->humanLikeBots && person)
        person->StartAim();
    else
        turn = Start(PlayClassicTurn());
}

void EnemyAimController::StopAim() {
    // Either kind of opponent may be at work, so both are stopped.
    turn.Stop();
    if (auto person = HumanLikeAimController::Instance()) person->StopAim();
}

Routine EnemyAimController::PlayClassicTurn() {
    constexpr int mostWaits = 7;
    co_await Seconds(FasterMatchAB::Instance()->abActive ? Random::Range(0.8f, 1.25f) : Random::Range(1.f, 2.5f));

    Vec3 target = PickTargetForEnemyBot();
    int unit = Random::Range(0, int(UnitsController::Instance()->enemyUnits.size()));
    bool isPatient = Ravelok::BotConfig::GetConfig()->advancedBots && !MapController::Instance()->isTowerLevel;
    // Waits for a clear line at most seven times, then fires regardless. The unit is kept as an
    // index and looked up again after each wait, since the list may have shrunk meanwhile.
    for (int waits = 0; isPatient && waits < mostWaits; ++waits) {
        auto& units = UnitsController::Instance()->enemyUnits;
        if (unit >= int(units.size())) break;
        Vec2 start = units[size_t(unit)]->Place().Position().XY();
        if (!DidHitPowerUp(start, target.XY() + Vec2(0, 0.5f))) break;
        co_await Seconds(Random::Range(0.5f, 1.5f));
    }
    FireAtTarget(target, unit);
}

std::vector<Vec2> EnemyAimController::GetBottomPercentagePoints(const std::vector<Vec2>& points, float share) {
    if (points.empty()) return points;
    auto isLower = [](Vec2 a, Vec2 b) { return a.y < b.y; };
    auto [lowest, highest] = std::minmax_element(points.begin(), points.end(), isLower);
    // The share is one of height, not of the number of points: heights 0, 1, 2 and 10 with a share
    // of 0.3 give a limit of 3, and three of the four points stay.
    float limit = Lerp(lowest->y, highest->y, share);
    std::vector<Vec2> bottom;
    std::copy_if(points.begin(), points.end(), std::back_inserter(bottom), [&](Vec2 p) { return p.y <= limit; });
    return bottom.empty() ? points : bottom;
}

Vec3 EnemyAimController::PickTargetForEnemyBot() {
    auto bot = BotController::Instance();
    auto tutorial = TutorialController::Instance();
    auto castle = BattleController::Instance()->castles[0];
    Vec2 reachX = castle->GetMinMaxX(), reachY = castle->GetMinMaxY();

    // The last unit may have fallen since its turn: then the castle has to do.
    const auto& units = UnitsController::Instance()->playerUnits;
    Vec2 aim((reachX.x + reachX.y) / 2, (reachY.x + reachY.y) / 2);
    if (!units.empty()) aim = GetRandom(units)->Place().Position().XY() + Vec2(0, 0.5f);
    // With both flags set the whole castle counts. If the castle yields no points, the aim chosen
    // above stands.
    if (bot->targetOnlyCastle || bot->targetBottomOfCastle) {
        auto points = UnitsController::GetPointsOnCastle(castle);
        if (!bot->targetOnlyCastle) points = GetBottomPercentagePoints(points, 0.3f);
        if (!points.empty()) aim = GetRandom(points);
    } else if (bot->targetInGeneralDirectionOfCastle) {
        float x = Random::Range(reachX.x, reachX.y), up = Random::Range(0.f, reachY.y - reachY.x);
        // Goes up along the castle's own axis, so that a leaning castle is followed.
        aim = Vec2(x, reachY.x) + castle->bottomPoint->transform.Up().XY() * up;
    }

    // The spread is the most the aim may stray to either side on both axes; the lesson stages
    // below set it to 0, so their misses are exact.
    float spread = tutorial->IsBeginner() ? 10 : bot->aimingOffset;
    if (tutorial->IsBeginner()) {
        // The first opponents miss on purpose, high above.
        if (tutorial->inGameTutorialIndex <= 2) {
            // Picking a target moves the lesson on, so this must be called once for a shot, not to
            // have a look.
            ++tutorial->inGameTutorialIndex;
            spread = 0;
            aim.y += 4;
        } else if (tutorial->IsStaged(StagedBattle::Aiming)) {
            spread = 0;
            aim.y += 3;
        } else if (tutorial->IsStaged(StagedBattle::ChoosingUnits) && tutorial->inGameTutorialIndex <= 3) {
            spread = 0;
            aim.y += 1;
        }
    }
    aim.x += Random::Range(-spread, spread);
    aim.y += Random::Range(-spread, spread);
    // However wide the spread, a shot is aimed at most 4 short of the castle and 10 past it. An
    // aim at the near wall that strays by 10 towards the shooter is brought back to 4.
    return {std::clamp(aim.x, reachX.x - 10, reachX.y + 4), std::clamp(aim.y, reachY.x - 4, reachY.y + 20)};
}

bool EnemyAimController::DidHitPowerUp(Vec2 start, Vec2 target) const {
    Vec2 way = target - start;
    // Looks along the straight line to the target, not along the arc. Power-ups whose amount is
    // not negative do not count as being in the way.
    for (const Physics::Hit& hit : Physics::CircleSweep(start, 2, way.Normalized(), way.Length(), powerUpLayer)) {
        const SceneObject& object = *hit.collider->Object();
        auto gate = object.Get<PowerUp>();
        if (object.layer == Layers::ProjectileDestroy || (gate && gate->amount < 0)) return true;
    }
    return false;
}

void EnemyAimController::FireAtTargetWithSettings(Vec3 target, int enemyUnitIndex, bool forceHighArc,
                                                  float powerMultiplier) {
    // The flag arrives as a set optional, so false really means the flat arc. Left empty, it would
    // leave a small chance of the high one.
    FireAtTarget(target, enemyUnitIndex, forceHighArc, powerMultiplier);
}

// A unit full of adrenalin goes first. One that is out of shots gives way to another.
int EnemyAimController::ChooseUnitAbleToFire(int wanted) const {
    // Bounds the search, because it may be that nobody has a shot left; then the last one drawn is
    // returned all the same.
    constexpr int mostDraws = 21;
    auto& units = UnitsController::Instance()->enemyUnits;
    for (size_t i = 0; i < units.size(); ++i)
        if (units[i]->adrenalinBuffLevel > 0) wanted = int(i);
    // Needs at least one unit, which FireAtTarget checks before it calls. With an empty list the
    // upper bound would be -1.
    wanted = std::clamp(wanted, 0, int(units.size()) - 1);  // somebody may have died meanwhile
    if (RoundsAndShotsLimit::Instance()->abActive)
        for (int draw = 0; draw < mostDraws && units[size_t(wanted)]->shotsLeft < 1; ++draw)
            wanted = Random::Range(0, int(units.size()));
    return wanted;
}

void EnemyAimController::FireAtTarget(Vec3 target, int enemyUnitIndex, std::optional<bool> forceHighArc,
                                      float powerMultiplier) {
    auto battle = BattleController::Instance();
    auto& units = UnitsController::Instance()->enemyUnits;
    if (units.empty() || !battle->CanEnemyShoot()) return;

    // Set before the shot is sought: the terrain check measures against this target, and the unit
    // below decides gravity, strength and wobble.
    currentTarget = target;
    shootingAgent = units[size_t(ChooseUnitAbleToFire(enemyUnitIndex))];
    Vec3 start = shootingAgent->gunParent->transform.Position() + muzzleOffset;
    // Without a way nothing was fired, so no shot is used up and the battle is not told of one.
    if (!ShootProjectile(start.XY(), target.XY(), forceHighArc, powerMultiplier)) return;
    shootingAgent->UpdateShotsLeft(-1);
    battle->OnSuccessfulBotShot();
}

const SpecialUnitBehavior* EnemyAimController::BehaviorOf(const Ref<Agent>& unit) {
    if (!unit || !unit->unitData) return nullptr;
    return HumanLikeBotController::Config().specialUnitConfig.GetBehavior(unit->unitData->cardID);
}

EnemyAimController::Fall EnemyAimController::FallOf(const Ref<Agent>& unit, const ProjectileData& data) {
    // A unit's special behaviour can turn gravity round even if its projectile has a positive
    // scale.
    auto behavior = BehaviorOf(unit);
    return {Gravity(data.gravityScale), (behavior && behavior->useReversedGravity) || data.gravityScale < 0};
}

// Comes down on the target after a long, calm flight, as far as the unit's strength allows it.
// Otherwise the speeds that are left to try are narrowed down.
std::optional<Vec3> EnemyAimController::LandSoftly(Aim& aim, float least, float most) {
    constexpr float flightTime = 2.8f;
    float fall = aim.fall.isUpwards ? -aim.fall.gravity : aim.fall.gravity;
    Vec2 way = aim.target - aim.start;
    // Comes from way = velocity * t - fall * t * t / 2, solved for the velocity. With a way of
    // (-14, 0) and gravity 10 it is -5 across and 39.2 / 2.8 = 14 up, a speed of about 14.9.
    Vec3 velocity(way.x / flightTime, (way.y + 0.5f * fall * flightTime * flightTime) / flightTime);
    float speed = velocity.Length();
    // Opponents fire to the left only, so a target to the right is left to the ordinary search
    // with its speeds untouched.
    if (velocity.x > 0) return {};
    if (least <= speed && speed <= most) return velocity;

    bool isTooSlow = speed < least;
    if (auto found = aim.Solve(aim.target, isTooSlow ? std::clamp(least * aim.power, least, most) : most)) return found;
    // With strengths from 10 to 30, a flight that would be too slow leaves 10 to 15 to try, and
    // one that would be too fast leaves 27 to 30. In the second case the power share is dropped
    // too, as it could take away the strength that is needed.
    aim.speeds = isTooSlow ? Vec2(least, Lerp(least, most, 0.25f)) : Vec2(0.9f * most, most);
    if (!isTooSlow) aim.power = 1;
    return {};
}

bool EnemyAimController::ShootProjectile(Vec2 start, Vec2 target, std::optional<bool> forceHighArc,
                                         float powerMultiplier) {
    const ProjectileData& data = *shootingAgent->unitData->projectileData;
    auto behavior = BehaviorOf(shootingAgent);
    Fall fall = FallOf(shootingAgent, data);
    float most = data.minMaxForce.y;
    const float slowest = fall.isUpwards ? most : 0.8f * most;  // slow ones would sag into the hills
    Aim aim{start, target, fall, {slowest, most}, powerMultiplier, forceHighArc.value_or(false)};

    std::optional<Vec3> velocity;
    // What hardly weighs anything cannot come down softly, so it skips this step.
    if (behavior && behavior->softLanding && fall.gravity > leastGravity)
        velocity = LandSoftly(aim, data.minMaxForce.x, most);
    if (!velocity) {
        float speed = aim.power * Random::Range(aim.speeds.x, aim.speeds.y);
        // Unless the caller decides, one shot in a hundred goes high.
        if (!forceHighArc) aim.highArc = Random::Range(0, 100) == 0;
        velocity = aim.Solve(target, speed);
    }

    // Out of reach: right above or below it, or else anywhere.
    auto upright = [&](Vec2 point) { return fall.isUpwards ? Vec2(point.x, -point.y) : point; };
    if (!velocity) {
        // The envelope is worked out for things that fall down, so for the others both points are
        // mirrored on the way in and the result is mirrored back. A target straight above or below
        // stays there, has no arc, and falls through to the random points.
        Vec2 nearest = ClampPointToEnvelope2D(upright(start), upright(target), most, fall.gravity);
        velocity = aim.Solve(upright(nearest), most);
    }
    // These points lie to the right of the start; FireSolution turns the shot to the left.
    for (int i = 0; !velocity && i < 10; ++i)
        velocity = aim.Solve(upright(RandomPointInEnvelope2D(upright(start), most, fall.gravity)), most);
    if (!velocity) {
        TesLog::LogWarning("EnemyAim: no reachable ballistic solution after random sampling.", *this);
        return false;
    }
    FireSolution(start, *velocity);
    return true;
}

Vec2 EnemyAimController::ClampPointToEnvelope2D(Vec2 start, Vec2 wish, float speed, float g) {
    double across = double(wish.x) - double(start.x), q = double(speed) * double(speed);
    double level = -double(g) * across * across / (2 * q);  // a launch straight ahead
    // The upper rim of what this speed can reach. With speed 10, gravity 10 and 5 across, level is
    // -1.25 and highest is 5 - 1.25 = 3.75, so a wish 8 above the start comes down to 3.75.
    double highest = q / (2 * double(g)) + level;
    return {wish.x, float(std::clamp(double(wish.y) - double(start.y), level, highest) + double(start.y))};
}

Vec2 EnemyAimController::RandomPointInEnvelope2D(Vec2 start, float speed, float g) {
    // The range over level ground at 45 degrees. Staying between a tenth and nine tenths of it
    // keeps the point away from the upright line, where no arc can be solved, and from the far
    // end.
    float reach = speed * speed / g;
    float across = Random::Range(0.1f * reach, 0.9f * reach);
    float level = -g * across * across / (2 * speed * speed);
    return start + Vec2(across, Random::Range(level, reach / 2 + level));
}

void EnemyAimController::FireSolution(Vec2 start, Vec3 launchVelocity) {
    const ProjectileData& data = *shootingAgent->unitData->projectileData;
    float speed = launchVelocity.Length();
    Vec3 dir = launchVelocity.Normalized();
    // Keeps the steepness and only sets the side, whichever way the solver's point lay.
    dir.x = -std::abs(dir.x);
    SetTrajectoryDots(start, dir, speed, data.gravityScale);
    if (IsTrajectoryInsideTerrain()) {
        // Keeps the speed and changes only the direction. A zero result means that no other way
        // was found, and the first direction stays.
        Vec3 better = RecalculateShotIfWouldHitHill(start, currentTarget, speed, data.gravityScale).Normalized();
        if (better != Vec3()) dir = better;
    }
    // Comes after the terrain check on purpose of order: the wobble is not corrected again, and
    // the unit and the shot below both take the direction it leaves.
    ApplyBotDancingWobble(dir);
    shootingAgent->SetShootingDirection(dir.XY());

    Shot shot = Shot::By(shootingAgent);
    shot.from = start;
    shot.direction = dir.XY();
    shot.force = speed * data.mass;
    shot.target = currentTarget;
    Shots::DrawAmount(shot, false);
    Start(ProjectileController::Instance()->InstantiateProj(shot));
    if (auto sway = Blasts::SwayOf(shootingAgent->playingSide)) sway->SimulateRecoil(dir.XY());
    GlobalEvents::onEnemyFireWeapon();
}

void EnemyAimController::SetTrajectoryDots(Vec3 start, Vec3 dir, float speed, float gravityScale) {
    // Near enough to each other that no hill fits between two.
    constexpr int count = 120;
    // 120 steps of 0.05 seconds follow the flight for 6 seconds, well beyond the 2.8 of a soft
    // landing.
    constexpr float timeStep = 0.05f;
    trajectoryPoints =
        TrajectoryController::GetTrajectorySegments2D(start.XY(), dir.XY(), speed, count, timeStep, gravityScale);
}

int EnemyAimController::GetClosestPointToTarget() const {
    auto distance = [this](Vec2 point) { return (point - currentTarget.XY()).LengthSquared(); };
    auto closest = std::ranges::min_element(trajectoryPoints, {}, distance);
    // Without points the result is -1, and the loop in IsTrajectoryInsideTerrain does not run at
    // all.
    return closest == trajectoryPoints.end() ? -1 : int(closest - trajectoryPoints.begin());
}

bool EnemyAimController::IsTrajectoryInsideTerrain() const {
    constexpr float arrival = 4;  // before the castle's walls
    float castleEnd = BattleController::Instance()->castles[0]->GetMinMaxX().y + arrival;
    // Only the way up to the point nearest the target counts; what the arc would meet after that
    // does not matter.
    for (int i = 0; i <= GetClosestPointToTarget(); ++i) {
        Vec2 point = trajectoryPoints[size_t(i)];
        // From here on the castle itself is near, and its ground must not pass for a hill. Only
        // the base can still spoil the shot.
        if (point.x <= castleEnd) return MeetsTheBase();
        // What stands on the tower in the middle may be shot to pieces.
        auto hit = Physics::InCircle(point, 0.5f, enemyLayerMask);
        if (hit && !hit->Object()->GetInParents<TowerDestructable>()) {
            TesLog::Log(Format("Trajectory hit terrain at point {0}", i), *this);
            return true;
        }
    }
    TesLog::Log("Trajectory clear of terrain", *this);
    return false;
}

// What falls upwards comes in from below: first comes what the castle stands on, which outlasts every shot.
bool EnemyAimController::MeetsTheBase() const {
    if (!shootingAgent || !FallOf(shootingAgent, *shootingAgent->unitData->projectileData).isUpwards) return false;
    auto castle = BattleController::Instance()->castles[0];
    constexpr float clearance = 0.9f;  // for the shot itself, too
    const float wall = castle->GetMinMaxX().y, floor = castle->bottomPoint->transform.Position().y + clearance;
    // Takes the first point at or past the near wall. With the castle's bottom at 0 the floor is
    // 0.9: arriving at 0.4 meets the base, arriving at 1.2 does not. A way that never gets to the
    // wall meets nothing.
    const auto arrival = std::ranges::find_if(trajectoryPoints, [=](Vec2 point) { return point.x <= wall; });
    return arrival != trajectoryPoints.end() && arrival->y < floor;
}

Vec3 EnemyAimController::RecalculateShotIfWouldHitHill(Vec3 start, Vec3 target, float speed, float gravityScale) {
    constexpr int mostTries = 30;
    bool isReversed = gravityScale < 0;
    // What falls upwards never comes down on the castle again: it may pass the hill only by a little.
    const float higher = isReversed ? 1 : 3;
    auto solve = [&](Vec3 at, bool highArc, Vec3& velocity) {
        return Ballistics::SolveArcAtFixedSpeedReversible(start, at, speed, highArc, velocity, Gravity(gravityScale),
                                                          isReversed);
    };

    Vec3 velocity;
    // About four times in five the flat arc is tried first; otherwise the high one is taken at
    // once. What falls upwards has no such choice.
    if (isReversed || Random::Range(0, 100) <= 80) {
        Vec3 at = target;
        // Lifts the point aimed at until the way is clear, by up to 29 * 3 = 87 above the target.
        // The speed stays the same, so a point lifted too far gets out of reach and ends the
        // search early. The check still measures against currentTarget, not against the lifted
        // point.
        for (int i = 0; i < mostTries; ++i) {
            if (!solve(at, false, velocity)) {
                TesLog::LogWarning("Could not solve low arc.", *this);
                break;
            }
            SetTrajectoryDots(start, velocity.Normalized(), speed, gravityScale);
            if (!IsTrajectoryInsideTerrain()) return velocity;
            at.y += higher;
        }
        TesLog::LogWarning("All adjusted shots hit terrain. Falling back to high arc.", *this);
    }
    // This way is not checked against the terrain. If it cannot be solved either, the solver
    // leaves a zero velocity, which FireSolution understands.
    solve(target, !isReversed, velocity);  // what falls upwards would dive
    return velocity;
}

void EnemyAimController::ApplyBotDancingWobble(Vec3& dir) const {
    if (shootingAgent->unitStatus != UnitStatus::DANCING) return;
    constexpr float degrees = 57.29578f;
    // Turning a shot to the left by a negative angle makes it steeper: 135 degrees less 40 is 95,
    // almost straight up. Less 50 it would be 85 and point to the right, so the cosine is forced
    // back to the left.
    float angle = (std::atan2(dir.y, dir.x) * degrees + float(Random::Range(-35, -50))) / degrees;
    dir = {-std::abs(std::cos(angle)), std::sin(angle)};
}
