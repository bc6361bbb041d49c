#include "field/combat/units/agent.h"

#include <cmath>

#include "engine/draw/renderers.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/circle_collider.h"
#include "engine/physics/layers.h"
#include "engine/physics/rigid_body.h"
#include "field/battle/hud/shots_left_panel.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/battle/roster/vampire_unit.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/shots/flamethrower.h"
#include "field/combat/units/agent_health.h"
#include "field/combat/units/body_part.h"
#include "field/combat/units/unit_angler.h"
#include "field/combat/units/unit_animation_manager.h"
#include "field/combat/units/unit_arm_ik.h"
#include "field/combat/units/unit_cheer_juice.h"
#include "field/combat/units/unit_idle_juice.h"
#include "field/combat/units/unit_sleeve.h"
#include "player/cards/card_data.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"

namespace {

// Nothing may hold together any more what flies apart.
template <class... Poses>
void EndPoses(SceneObject& unit) {
    auto end = [](auto poses) {
        for (auto& pose : poses) pose->SetEnabled(false);
    };
    (end(unit.GetAllInChildren<Poses>()), ...);
}

}  // namespace

void Agent::OnWoken() {
    meshStartPos = meshHolder->transform.LocalPosition().XY();
    unitAngler = Object()->GetInChildren<UnitAngler>();
    unitAnimationManager->Init();
}

void Agent::Init(PlayingSide side, const CardData& cardData) {
    playingSide = side;
    unitData = UnitsHolder::Instance()->GetUnitDataById(cardData.cardID);
    shotsLeft = unitData->startingShotsLeft;
    agentHealth = Get<AgentHealth>();
    if (auto picture = meshHolder->GetInChildren<SpriteRenderer>()) normalMat = picture->material;
    unitAnimationManager->Init();
    GlobalEvents::onTurnEnd.Add(this, &Agent::OnTurnEnd);

    level = cardData.level;
    uniqueUnitId = cardData.cardID;
    if (auto tracker = MVPTracker::Instance(); tracker && side == PlayingSide::Player)
        tracker->RegisterUnit(uniqueUnitId, side);
    agentHealth->SetUpHealth(MaxHealth(), false);
    Object()->SetLayerOfTree(side == PlayingSide::Enemy ? Layers::Enemy : Layers::Player);
}

// Weak opponents have weaker units, and so has everybody whom a beginner meets.
float Agent::MaxHealth() const {
    constexpr float weakest = 0.6f;
    float health = unitData->health * (1 + UnitsHolder::Instance()->healthIncreasePerLevel * float(level));
    if (playingSide != PlayingSide::Enemy) return health;
    auto bots = WinLoseController::Instance();
    float share = bots ? Clamp01(Remap(float(bots->currentBotIndex), 1, 4, weakest, 1)) : 1;
    auto tutorial = TutorialController::Instance();
    bool isBeginner = tutorial && tutorial->IsBeginner();
    return health * (isBeginner ? weakest : std::max(share, weakest));
}

void Agent::InitUnitOnMatchBegin() {
    auto limit = RoundsAndShotsLimit::Instance();
    if (playingSide != PlayingSide::Player || !limit || !limit->abActive) return;
    auto badge = Instantiate(UnitsHolder::Instance()->shotsLeftPanel, meshHolder);
    shotsLeftPanel = badge->Get<ShotsLeftPanel>();
    shotsLeftPanel->SetShots(shotsLeft);
}

void Agent::MenuInit(Ref<UnitData> data) {
    unitData = data;
    if (inMenuUnitShadow) inMenuUnitShadow->SetActive(true);
}

void Agent::UpdateShotsLeft(int value) {
    shotsLeft += value;
    if (shotsLeftPanel) shotsLeftPanel->SetShots(shotsLeft);
}

void Agent::ShowGainShot(int amount) {
    if (shotsLeftPanel) shotsLeftPanel->GainShot(amount);
}

void Agent::ApplyAdrenalinBuff(int buffLevel) {
    adrenalinBuffLevel = buffLevel + 1;
    SetMaterial(adrenailBoostMaterial);
}

void Agent::RemoveAdrenalinBuff(PlayingSide side) {
    if (side != playingSide) return;
    adrenalinBuffLevel = 0;
    SetMaterial(normalMat);
}

void Agent::SetMaterial(std::shared_ptr<Material> material) {
    for (auto& picture : meshHolder->GetAllInChildren<SpriteRenderer>()) picture->material = material;
}

void Agent::SetUnitStatus(UnitStatus status) {
    for (auto& effect : effects) effect->SetActive(false);
    unitStatus = status;
    if (status == UnitStatus::DANCING && !effects.empty()) effects[0]->SetActive(true);
}

void Agent::OnTurnEnd(PlayingSide side) {
    if (side != playingSide) return;
    if (unitStatus == UnitStatus::DANCING) SetUnitStatus(UnitStatus::NORMAL);
    RemoveAdrenalinBuff(side);
}

void Agent::TakePoisonDamage(float damage) {
    agentHealth->TakeDamage(damage, false);
    if (poisonHitParticle) poisonHitParticle->Play();
}

void Agent::TakeElectricDamage(float damage, Ref<SceneObject> cloud) {
    agentHealth->TakeDamage(damage, false);
    if (electricHitParticle) electricHitParticle->Play();
    Vec3 toCloud = cloud->transform.Position() - Place().Position();
    if (toCloud.Length() < 0.01f) toCloud = {0, 1, 0};
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticleForward(ParticleEnums::lightningStrike, Place().Position(), toCloud.Normalized(), {});
}

void Agent::SetShootingAngle(float degrees) { unitAngler->ShowAiming(degrees); }
void Agent::SetShootingDirection(Vec2 firingDir) { unitAngler->ShowAimingFromDirection(firingDir); }

void Agent::ShowShotRecoil(float /*timeBetweenShots*/) {
    if (auto vampire = Get<VampireUnit>()) vampire->triggeredShot = true;
    unitAnimationManager->OnShoot();
}

void Agent::ShootFlamethrower(Vec2 shootDirection, std::shared_ptr<ProjectileData> projectileData, BoostEffect boost,
                              int boostLevel) {
    flamethrower->StartFlamethrower(shootDirection, playingSide, std::move(projectileData), level, boost, boostLevel);
}

void Agent::JumpWithExcitement() {
    meshHolder->transform.SetLocalPosition(meshStartPos);
    unitAnimationManager->OnSelect();
}

Ref<SceneObject> Agent::AddBloodTrail(Ref<SceneObject> to, Vec3 at) {
    if (!bloodTrailPrefab) return nullptr;
    auto trail = Instantiate(bloodTrailPrefab, at);
    trail->SetParent(to);
    if (auto particles = trail->Get<ParticleSystem>()) particles->Play();
    return trail;
}

void Agent::RaiseOrder(int by) {
    if (auto group = meshHolder->Get<SortingGroup>()) group->order += by;
}

void Agent::ShootAway(Vec2 pos) {
    Object()->SetParent(nullptr);
    if (auto trail = AddBloodTrail(Object(), Place().Position() + Vec3{0, 0.5f}))
        trail->transform.SetLocalScale(trail->transform.LocalScale() * 2);
    unitAngler->stopAngling = true;

    Vec2 direction = (Place().Position().XY() - pos).Normalized();
    direction.x /= 2;
    if (std::abs(direction.x) < 0.05f) direction.x += Random::ForTheEye().Range(-0.2f, 0.2f);
    for (auto& collider : Object()->GetAll<Collider>()) collider->SetEnabled(false);
    auto body = Object()->Add<RigidBody>();
    body->SetGravityScale(2);
    body->SetVelocity(direction * 16);
    body->SetSpin(direction.x < 0 ? 400.f : -400.f);
    RaiseOrder(10);
}

void Agent::Explode() {
    unitAnimationManager->DisableAnimator();
    if (exploded) return;
    exploded = true;
    if (shotsLeftPanel) Destroy(Ref<SceneObject>(shotsLeftPanel->Object()));
    for (auto& effect : effects) effect->SetActive(false);
    Start(Burst());
}

Routine Agent::Burst() {
    constexpr int orderInFront = 20;
    EndPoses<UnitIdleJuice, UnitCheerJuice, UnitAngler, UnitArmIK, UnitSleeve>(*Object());
    RaiseOrder(orderInFront);
    Object()->SetLayerOfTree(Layers::Debris);
    std::vector<Ref<RigidBody>> parts;
    for (auto& picture : meshHolder->GetAllInChildren<SpriteRenderer>()) {
        auto part = Ref<SceneObject>(picture->Object());
        picture->order += orderInFront;
        part->SetParent(nullptr);
        auto body = part->Add<RigidBody>();
        body->SetType(RigidBody::Type::Kinematic);
        body->SetContinuous(true);
        // The pieces come to rest on the ground, and fly through all else.
        part->Add<CircleCollider>()->SetCircle(picture->LocalBounds().Centre(), 0.2f);
        parts.push_back(body);
    }
    co_await NextPhysicsStep();

    for (auto& body : parts) {
        if (!body) continue;
        body->SetType(RigidBody::Type::Dynamic);
        body->SetGravityScale(1.5f);
        auto part = body->Object();
        part->Add<BodyPart>()->trail = AddBloodTrail(part, part->transform.Position());
        Vec2 up = Random::ForTheEye().InsideUnitCircle().Normalized() + Vec2{0, 1.5f};
        body->SetVelocity(up.Normalized() * (10 * Random::ForTheEye().Range(0.7f, 1.3f)));
        body->SetSpin(Random::ForTheEye().Range(-700.f, 700.f));
    }
    co_await Seconds(0.8f);
    LeaveTombstone();
}

void Agent::LeaveTombstone() {
    Ref<SceneObject> home = Object()->Parent();
    if (tombStonePrefab) {
        auto tombstone = Instantiate(tombStonePrefab, Place().Position(), Place().Rotation(), home);
        tombstone->transform.SetLocalPosition({0, 0.013f, 0});
        tombstone->transform.SetLocalScale(Vec3::One() * 0.333f);
        if (auto castle = Object()->GetInParents<CastleManager>()) castle->tombstones.push_back(tombstone);
        auto tracker = MVPTracker::Instance();
        if (tracker && playingSide == PlayingSide::Player && !uniqueUnitId.empty())
            tracker->SetUnitTombstone(uniqueUnitId, tombstone);
    }
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::dustCloudPoof, Place().Position() + Place().Up() * 0.5f, {2, 2, 2});
}
