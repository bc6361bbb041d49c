#include "field/castle/castle_manager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/math/random.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/layers.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battlefield/hexa_array.h"
#include "field/battlefield/metaball_sdf_renderer.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_maker.h"
#include "field/castle/damage/castle_desctructable.h"
#include "ui/feel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr float unlimited = std::numeric_limits<float>::infinity();

Vec2 Extent(const CastleManager::Objects& objects, float Vec3::*axis) {
    Vec2 reach{unlimited, -unlimited};
    for (const auto& object : objects) {
        if (!object) continue;
        const float place = object->transform.Position().*axis;
        reach = {std::min(reach.x, place), std::max(reach.y, place)};
    }
    return reach;
}

void Blast(FeelController::FeelImpact impact) {
    SoundController::Play(SoundType::DestroySpell);
    if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(impact);
}

}  // namespace

void CastleManager::OnStarted() {
    const int layer = playingSide == PlayingSide::Player ? Layers::PlayerCastle : Layers::EnemyCastle;
    if (holder) holder->SetLayerOfTree(layer);
    if (destructibleSpriteHolder) destructibleSpriteHolder->SetLayerOfTree(layer);
    Start(PlaceExplosion());
}

Ref<CastleMaker> CastleManager::Maker() {
    if (!castleMaker) castleMaker = Get<CastleMaker>();
    return castleMaker;
}

Vec2 CastleManager::GetMinMaxX() { return Extent(Maker() ? castleMaker->bounds : Objects{}, &Vec3::x); }
Vec2 CastleManager::GetMinMaxY() { return Extent(Maker() ? castleMaker->bounds : Objects{}, &Vec3::y); }

Vec2 CastleManager::GetMinMaxXBottom() {
    if (!Maker() || castleMaker->bounds.empty()) {
        Log::Warning("GetMinMaxXBottom: No transforms in castleMaker.bounds.");
        return {};
    }
    float lowest = unlimited, second = unlimited;
    const auto height = [](const auto& mark) { return mark->transform.LocalPosition().y; };
    for (const auto& mark : castleMaker->bounds)
        if (mark) lowest = std::min(lowest, height(mark));
    for (const auto& mark : castleMaker->bounds)
        if (mark && height(mark) > lowest) second = std::min(second, height(mark));
    float band = (second - lowest) / 4;
    if (std::isinf(second) || band < 0.5f) band = 0.5f;

    Objects foot;
    for (const auto& mark : castleMaker->bounds)
        if (mark && height(mark) <= lowest + band) foot.push_back(mark);
    return foot.empty() ? GetMinMaxX() : Extent(foot, &Vec3::x) + Vec2{-0.5f, 0.5f};
}

Vec2 CastleManager::GetClosestLowestPosition(float desiredX, float xMargin) {
    Vec2 best;
    float least = unlimited;
    bool isWithinMargin = false;
    for (const auto& mark : Maker() ? castleMaker->bounds : Objects{}) {
        if (!mark) continue;
        const Vec2 place = mark->transform.Position().XY();
        const float distance = std::abs(place.x - desiredX);
        const bool isNear = distance <= xMargin;
        const float rank = isNear ? place.y : distance;
        if (isNear < isWithinMargin || (isNear == isWithinMargin && rank >= least)) continue;
        best = place, least = rank, isWithinMargin = isNear;
    }
    return best;
}

void CastleManager::SpawnEmptyPlaceHolder(int slotInd, Ref<SceneObject> placeHolder) {
    const auto slot = itemSlots.at(size_t(slotInd));
    if (!slot) return Log::Warning(Format("[{0}] SpawnCastleItem: itemSlots[{1}] is null.", Object()->name, slotInd));
    Instantiate(placeHolder, slot->transform.Position(), {}, Ref<SceneObject>(Object()));
}

Ref<SceneObject> CastleManager::SpawnCastleItem(int slotInd, Ref<SceneObject> item, Ref<HelperSlotUI> helperSlotUI,
                                                int lvl) {
    const auto refuse = [&](const std::string& why) {
        Log::Warning("[" + Object()->name + "] SpawnCastleItem: " + why);
        return Ref<SceneObject>();
    };
    if (!item) return refuse("there is no template.");
    if (itemSlots.empty()) return refuse("itemSlots is empty; the scene must fill it.");
    if (slotInd < 0 || slotInd >= int(itemSlots.size()))
        return refuse(Format("slotInd {0} out of range (0..{1}).", slotInd, int(itemSlots.size()) - 1));
    const auto slot = itemSlots[size_t(slotInd)];
    if (!slot) return refuse(Format("itemSlots[{0}] is null.", slotInd));

    auto spawned = Instantiate(item, slot->transform.Position(), {}, Ref<SceneObject>(Object()));
    if (auto helper = spawned->Get<General_CastleHelperItem>()) {
        helper->Init(playingSide, helperSlotUI, lvl);
        general_helperItems.push_back(helper);
    } else {
        refuse(item->name + " has no General_CastleHelperItem.");
    }
    return spawned;
}

void CastleManager::DestroyAllHelperItemPrefabs() {
    for (const auto& item : Object()->GetAllInChildren<General_CastleHelperItem>(SceneObject::Inactive::Included))
        Destroy(Ref<SceneObject>(item->Object()));
}

void CastleManager::SetGooTransparency(bool enable) {
    if (metaBallRenderer) metaBallRenderer->Object()->SetActive(enable);
}

void CastleManager::SetFreezeTransparency(bool enable) {
    for (const auto& cluster : Object()->GetAllInChildren<HexaArray>(SceneObject::Inactive::Included))
        cluster->Object()->SetActive(enable);
}

std::vector<Ref<CastleDesctructable>> CastleManager::StandingPieces() const {
    auto pieces = Object()->GetAllInChildren<CastleDesctructable>();
    std::erase_if(pieces, [](const auto& piece) { return !piece->IsStanding(); });
    return pieces;
}

void CastleManager::FadeWalls(Color color, float seconds) {
    for (const auto& piece : StandingPieces()) piece->FadeTo(color, seconds);
}

void CastleManager::SpawnFire() {
    if (spawnedFire) return;
    spawnedFire = true;
    const float width = float(Maker()->GetCastleRealWidth());
    Log::Info(Format("SCALE :{0} {1}", castleMaker->GetCastleHeight(), width));
    if (nukeExplosionParticle) {
        Transform& place = nukeExplosionParticle->Place();
        place.SetLocalScale(place.LocalScale() * (width / refWidth));
    }
    MoveExplosion();
    Start(Burn());
}

Routine CastleManager::Burn() {
    for (const auto& block : holder->Children()) {
        if (!firePrefab || block->name.find("BOUND") != std::string::npos || Random::ForTheEye().Range(0.f, 10.f) >= 4)
            continue;
        const Vec3 aside{Random::ForTheEye().Range(-1.5f, 1.5f), -1, 0};
        auto fire = Instantiate(firePrefab, block->transform.Position() + aside);
        fire->SetParent(Object());
    }
    co_await Seconds(1.5);
    if (nukeExplosionParticle) nukeExplosionParticle->Play();
    VibrationsController::VibrateMedium();
    Blast(FeelController::FeelImpact::Big);
}

Routine CastleManager::ExplodeTombstones() {
    const Objects all = tombstones;
    const double pause = all.size() > 6 ? 0.3 : 0.6;
    for (const auto& tombstone : all) {
        if (!tombstone || !tombstone->IsActiveInHierarchy()) continue;
        if (tombstone->ChildCount() > 1)
            if (auto particles = tombstone->Child(1)->Get<ParticleSystem>()) {
                particles->Object()->SetParent(nullptr);
                particles->Play();
            }
        Blast(FeelController::FeelImpact::Medium);
        const Vec3 place = tombstone->transform.Position();
        if (firePrefab) Instantiate(firePrefab, place, tombstone->transform.Rotation());
        co_await Seconds(pause);
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::soulDeathEffect, place, {2, 2, 2});
        if (tombstone) tombstone->SetActive(false);
    }
}

Routine CastleManager::PlaceExplosion() {
    co_await Seconds(0.5);
    MoveExplosion();
}

void CastleManager::MoveExplosion() {
    if (nukeExplosionParticle && Maker())
        nukeExplosionParticle->Place().SetPosition(castleMaker->GetMidPositionAnchoredBottom() + Place().Up());
}
