#pragma once
#include <optional>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/physics/layers.h"

class Agent;
struct ProjectileData;
namespace Ravelok::HumanLikeBots {
struct SpecialUnitBehavior;
}

// Plays the shots of the opponent. The classic one thinks for a moment, picks a target, misses
// as well as it should, and fires; one that feels like a person takes its own decisions and
// fires through here too. Opponents always fire towards the player's side, to the left.
class EnemyAimController : public MonoSingleton<EnemyAimController> {
public:
    LayerMask enemyLayerMask = Layers::Mask({Layers::Ground});  // what stops a shot on its way
    LayerMask powerUpLayer = Layers::Mask({Layers::PowerUp, Layers::ProjectileDestroy});
    Ref<Agent> shootingAgent;
    Vec3 currentTarget;
    std::vector<Vec2> trajectoryPoints;  // the way that was last looked at

    void StartAim();
    // The turn is over: whatever the opponent still had in mind is forgotten.
    void StopAim();

    // Where a classic opponent aims: at a soldier, at the castle, or past it as well as it should.
    Vec3 PickTargetForEnemyBot();
    static std::vector<Vec2> GetBottomPercentagePoints(const std::vector<Vec2>& points, float share);

    void FireAtTargetWithSettings(Vec3 target, int enemyUnitIndex, bool forceHighArc, float powerMultiplier);
    void FireAtTarget(Vec3 target, int enemyUnitIndex, std::optional<bool> forceHighArc = {},
                      float powerMultiplier = 1);
    void FireAtTargetExternal(Vec3 target, int enemyUnitIndex) { FireAtTarget(target, enemyUnitIndex); }
    // False when no way leads anywhere near the target; then nothing was fired.
    bool ShootProjectile(Vec2 start, Vec2 target, std::optional<bool> forceHighArc = {}, float powerMultiplier = 1);
    void FireSolution(Vec2 start, Vec3 launchVelocity);

    // Whether something that takes projectiles away floats in the way.
    bool DidHitPowerUp(Vec2 start, Vec2 target) const;
    // The nearest point above or below that can be reached.
    static Vec2 ClampPointToEnvelope2D(Vec2 start, Vec2 wish, float speed, float g);
    static Vec2 RandomPointInEnvelope2D(Vec2 start, float speed, float g);

    // How that falls what a unit fires.
    struct Fall {
        float gravity;  // never 0: what weighs nothing flies the flattest of arcs
        bool isUpwards;
    };
    static Fall FallOf(const Ref<Agent>& unit, const ProjectileData& data);

    void SetTrajectoryDots(Vec3 start, Vec3 dir, float speed, float gravityScale);
    // An index of the points, or -1.
    int GetClosestPointToTarget() const;
    bool IsTrajectoryInsideTerrain() const;
    bool MeetsTheBase() const;
    // The launch of a way over the hill; zero when there is none.
    Vec3 RecalculateShotIfWouldHitHill(Vec3 start, Vec3 target, float speed, float gravityScale);
    void ApplyBotDancingWobble(Vec3& dir) const;

protected:
    void OnInitialized() override {}

private:
    struct Aim;

    Routine PlayClassicTurn();
    int ChooseUnitAbleToFire(int wanted) const;
    static const Ravelok::HumanLikeBots::SpecialUnitBehavior* BehaviorOf(const Ref<Agent>& unit);
    static std::optional<Vec3> LandSoftly(Aim& aim, float leastSpeed, float mostSpeed);

    RoutineHandle turn;
};
