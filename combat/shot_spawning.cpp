// How a shot leaves its unit: its sound, its spread, and one projectile after the other.
#include "battle/battle_controller.h"
#include "battle/units_controller.h"
#include "battlefield/particles_controller.h"
#include "combat/agent.h"
#include "combat/joker_projectile_helper.h"
#include "combat/projectile.h"
#include "combat/projectile_controller.h"
#include "combat/shot_sounds.h"
#include "core/sound_players/sound_controller.h"
#include "engine/math/random.h"

namespace {

constexpr float confusedSpread = 10;
constexpr double beforePanBack = 0.15, beforePanBackAfterHealing = 0.35;

// The battle waits for every projectile that it was told of. Those that never come, whatever the reason, are given
// back.
class Announced {
public:
    explicit Announced(int amount) : left(amount) {}
    Announced(const Announced&) = delete;
    ~Announced() {
        for (auto battle = BattleController::Instance(); battle && left > 0; --left) battle->ProjectileDestroyed();
    }
    void Take() { --left; }

private:
    int left;
};

void Register(Ref<Projectile> projectile) {
    if (auto battle = BattleController::Instance()) battle->AddProjectile(projectile->Object(), true);
}

Vec2 Turned(Vec2 direction, float degrees) { return (Quaternion::AboutZ(degrees) * Vec3(direction)).XY(); }

float DrawSpread(const ProjectileData& data, bool isConfused) {
    const float more = isConfused ? confusedSpread : 0;
    return Random::Range(data.minMaxAngleRandomness.x - more, data.minMaxAngleRandomness.y + more);
}

void PanBack(double delay) {
    auto battle = BattleController::Instance();
    if (battle && battle->CurrentSide() == PlayingSide::Player) battle->ShowPlayerCastleWithDelay(float(delay));
}

}  // namespace

struct ProjectileController::Shot {
    Vec2 from;
    float force;
    int level, side;
    std::shared_ptr<ProjectileData> data;
};

Ref<Projectile> ProjectileController::Spawn(const Shot& shot, Vec2 direction) {
    auto copy = Instantiate(shot.data->gObject, Vec3(shot.from));
    copy->name = shot.data->gObject->name;
    auto projectile = copy->Get<Projectile>();
    projectile->Init(direction, shot.force, shot.data, shot.level, shot.side);
    Register(projectile);
    return projectile;
}

Routine ProjectileController::InstantiateProj(int amount, Vec2 spawnPos, Vec2 dir, float force, int projectileLevel,
                                              std::shared_ptr<ProjectileData> _projectileData, bool triggerConfusion,
                                              bool isComingFromPortal, BoostEffect boostEffect,
                                              Ref<Agent> shootingAgent) {
    Announced announced(amount);
    if (isComingFromPortal) {
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::magicPinkExplosion, spawnPos, {});
    } else if (_projectileData) {
        projectileData = _projectileData;
    }
    const auto data = _projectileData ? _projectileData : projectileData;
    const std::string name = data->projectileName;
    ShotSounds::PlayShot(name);

    // Barrager's balls leave all at once, as a fan.
    if (name == "Barrager Ball" && !isComingFromPortal) {
        constexpr int toEachSide = 3;
        constexpr float apart = 4;
        const Shot shot{spawnPos, force, projectileLevel, -1, data};
        for (int i = -toEachSide; i <= toEachSide; ++i) {
            const float factor = triggerConfusion ? Random::Range(1.f, 2.f) : 1;
            Spawn(shot, Turned(dir, factor * apart * float(i)));
            announced.Take();
        }
        co_return;
    }

    auto battle = BattleController::Instance();
    if (battle) battle->canEndShot = false;
    const Shot shot{spawnPos, force, projectileLevel, shootingAgent ? int(shootingAgent->playingSide) : -1, data};
    for (int i = 0; i < amount; ++i) {
        ShotSounds::PlayLaunch(name);
        auto projectile = Spawn(shot, Turned(dir, DrawSpread(*data, triggerConfusion)));
        announced.Take();
        if (shootingAgent) shootingAgent->ShowShotRecoil(data->amount == 1 ? 0 : data->timeBetweenSpawn);
        if (name == "Crow") projectile->TriggerCrow(i);
        if (auto joker = projectile->Get<JokerProjectileHelper>())
            joker->SetProjectile(amount == 3 ? 1 : amount == 5 ? 2 : 0);
        if (boostEffect == BoostEffect::ADRENALIN && shootingAgent)
            projectile->SetAdrenalinEffect(shootingAgent->adrenalinBuffLevel);
        if (boostEffect == BoostEffect::EXPLOSION) projectile->SetExplosionDamage();
        if (boostEffect == BoostEffect::DAMAGE) projectile->SetDoubleDamage();
        if (data->timeBetweenSpawn > 0) co_await Seconds(data->timeBetweenSpawn);
    }
    auto units = UnitsController::Instance();
    const bool hasHealed = name == "Vampire" && battle && units && units->VampireHealUnits(battle->CurrentSide());
    PanBack(hasHealed ? beforePanBackAfterHealing : beforePanBack);
}

Routine ProjectileController::InstantiateProjHelper(int amount, Ref<SceneObject> spawnPosObj, Vec2 dir, float force,
                                                    int projectileLevel, int playingSide,
                                                    std::shared_ptr<ProjectileData> data,
                                                    std::shared_ptr<HelperItemSO> helperItemSO) {
    Announced announced(amount);
    co_await Seconds(0.4f);
    if (auto sounds = SoundController::Instance()) sounds->PlaySoundEffect(SoundType::ImpulseSpell);
    for (int i = 0; i < amount && spawnPosObj; ++i) {
        const Shot shot{spawnPosObj->transform.Position().XY(), force, projectileLevel, playingSide, data};
        Spawn(shot, Turned(dir, DrawSpread(*data, false)))->helperItemSO = helperItemSO;
        announced.Take();
        co_await Seconds(data->timeBetweenSpawn);
    }
}
