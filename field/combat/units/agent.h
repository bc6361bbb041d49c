#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "field/combat/boost_effect.h"

class AgentHealth;
struct CardData;
class Flamethrower;
struct ProjectileData;
class Material;
class ParticleSystem;
class ShotsLeftPanel;
class UnitAngler;
class UnitAnimationManager;
struct UnitData;

enum class UnitStatus { NORMAL, DANCING, CONFUSED };

// One of the small soldiers who stand in a castle and fire. The same figure also stands in the menu.
class Agent : public Component {
public:
    UnitStatus unitStatus = UnitStatus::NORMAL;
    std::vector<Ref<SceneObject>> effects;  // the first is shown while it dances
    PlayingSide playingSide = PlayingSide::Player;
    Ref<UnitData> unitData;
    Ref<SceneObject> gunParent;  // the weapon turns about it, and shots come from it
    float angleOffset = 0;       // degrees that the pose adds to the aim
    int level = 0;               // of its card: 0 is shown as 1
    Ref<ParticleSystem> poisonHitParticle, electricHitParticle;
    Ref<AgentHealth> agentHealth;
    Ref<SceneObject> meshHolder;  // all that is to be seen of it
    std::string uniqueUnitId;
    Ref<SceneObject> bloodTrailPrefab;
    Ref<SceneObject> exposedPointsParent;
    int shotsLeft = 3;
    std::shared_ptr<Material> adrenailBoostMaterial;
    std::shared_ptr<Material> normalMat;
    Ref<SceneObject> tombStonePrefab;
    int adrenalinBuffLevel = 0;  // 0 without the buff, else one more than the buff's level
    Vec2 meshStartPos;
    Ref<UnitAnimationManager> unitAnimationManager;
    Ref<UnitAngler> unitAngler;
    Ref<SceneObject> inMenuUnitShadow;
    Ref<ShotsLeftPanel> shotsLeftPanel;
    Ref<Flamethrower> flamethrower;  // of those who breathe fire
    bool exploded = false;

    // For a battle, or as a figure of the menu.
    void Init(PlayingSide side, const CardData& cardData);
    void InitUnitOnMatchBegin();
    void MenuInit(Ref<UnitData> data);

    void UpdateShotsLeft(int value);
    void ShowGainShot(int amount);

    void ApplyAdrenalinBuff(int buffLevel);
    void RemoveAdrenalinBuff(PlayingSide side);
    void SetUnitStatus(UnitStatus status);
    void OnTurnEnd(PlayingSide side);

    void TakePoisonDamage(float damage);
    void TakeElectricDamage(float damage, Ref<SceneObject> cloud);

    void SetShootingAngle(float degrees);
    void SetShootingDirection(Vec2 firingDir);
    void ShowShotRecoil(float timeBetweenShots);
    void ShootFlamethrower(Vec2 shootDirection, std::shared_ptr<ProjectileData> projectileData, BoostEffect boost,
                           int boostLevel);
    void JumpWithExcitement();
    float MaxHealth() const;

    // Thrown off a castle that has fallen.
    void ShootAway(Vec2 pos);
    // Bursts, and leaves a tombstone.
    void Explode();

    void OnWoken() override;

private:
    void SetMaterial(std::shared_ptr<Material> material);
    Ref<SceneObject> AddBloodTrail(Ref<SceneObject> to, Vec3 at);
    void RaiseOrder(int by);
    Routine Burst();
    void LeaveTombstone();
};
