// Those that end in several blasts, one after the other.
#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "engine/destructible/destructible_sprite.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/cockroach_projectile.h"
#include "field/combat/shots/poison_ivy_projectile.h"
#include "field/combat/units/agent_health.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr double betweenBlasts = 0.2;
using Effect = ProjectileParticleEnums;

void Play(SoundType sound, const SoundOptions& options = {}) {
    if (auto sounds = SoundController::Instance()) sounds->PlaySoundEffect(sound, options);
}
void Play(SoundTypeSecondary sound) {
    if (auto sounds = SoundControllerSecondary::Instance()) sounds->PlaySoundEffect(sound);
}

// The point of a line at this x; where it never gets there, the same height.
Vec2 AlongTo(Vec2 from, Vec2 direction, float x) {
    const float way = std::abs(direction.x) < 1e-6f ? -1 : (x - from.x) / direction.x;
    return way > 0 && std::isfinite(way) ? from + direction * way : Vec2(x, from.y);
}

}  // namespace

struct Projectile::Charge {
    std::optional<Effect> effect;  // none: that of the projectile
    float leastShare, reach;
    Blast::Blow blow;
    bool isElectric = false;  // sparks and crackles, and castles neither soften it nor rock
    bool getsSmaller = false;
};

bool Projectile::BeginSeries() {
    const auto isOnTower = [this] {
        return std::ranges::any_of(hits, [](auto& hit) { return hit && hit->template GetInParents<TowerGenerator>(); });
    };
    const auto isOnGround = [this] {
        return std::ranges::any_of(hits, [](auto& hit) {
            return hit && (hit->Object()->tag == "Terrain" || hit->Object()->tag == "Obstacle");
        });
    };
    if (Is("Breacher"))
        Start(Breach());
    else if (Is("Santa"))
        Start(ScatterToys());
    else if (Is("PoisonIvy") && !isOnGround())
        Start(GrowIvy(isOnTower()));
    else
        return Is("Cockroach") && ReleaseCockroaches();
    return true;
}

void Projectile::BlastOnce(Vec2 centre, const Charge& charge, int index) {
    constexpr float narrowing = 0.35f / 3;
    if (charge.isElectric) PlayEndEffects(false);
    auto effects = ProjectilesParticlesController::Instance();
    if (effects && charge.effect && projectileData->particleType == ParticleEnums::none)
        effects->PlayParticle(*charge.effect, centre);
    else
        Blasts::ShowExplosion(*projectileData, centre);
    VibrationsController::VibrateTiny();

    const float radius =
        explosionDistance * (charge.isElectric ? 1 : Blasts::PartFactorAt(centre, checkerDistance, playingSide));
    const float cut = radius * (charge.getsSmaller ? 1 - narrowing * float(index) : 1);
    const Blast blast{centre, radius, charge.leastShare, charge.reach, false, charge.blow};
    bool isCastleHit = false;
    Ref<CastleSway> sway;
    hits = Physics::AllInCircle(centre, explosionDistance, castleMask);
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= Blasts::IsOfCastle(*hit);
        if (!sway) sway = hit->GetInParents<CastleSway>();
        if (!HurtUnit(*hit, blast) && Cut(*hit, centre, cut)) Blasts::LeaveSoot(centre, cut, playingSide);
    }
    CheckForGoo(0.4f * radius, centre, false, !charge.isElectric);
    if (!isCastleHit) return;
    if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(projectileData->impactFeedbackType);
    if (sway && !charge.isElectric)
        sway->SimulateImpactAt(centre, projectileData->impactFeedbackType, CastleSway::OfImpact);
    GlobalEvents::onCastleChunkDestroyed(playingSide);
}

// Bores three holes along its flight.
Routine Projectile::Breach() {
    constexpr int blasts = 3;
    constexpr float apart = 3;
    static const Charge charge{Effect::electricExplosion, 0.75f, 0.5f, Blast::Blow::Direct, true, true};
    const Vec2 start = ProbePoint(), direction = rb->Velocity().Normalized();
    destroyed = true;
    Vanish();
    for (int i = 0; i < blasts; ++i) {
        Play(SoundType::ElectricExplosion, {.randomPitchFixedValues = true});
        BlastOnce(start + direction * (apart * float(i)), charge, i);
        co_await Seconds(betweenBlasts);
    }
    co_await LeaveBattle();
}

// Presents lie all over the place before they burst.
Routine Projectile::ScatterToys() {
    constexpr int count = 5;
    constexpr float apart = 1.8f, widest = 2.5f, toySize = 1.1f;
    static const Charge charge{Effect::frostExplosion, 1, 0.475f, Blast::Blow::AllDirect, true, true};
    const Vec2 start = ProbePoint(), direction = rb->Velocity().Normalized();
    destroyed = true;
    Vanish();
    if (auto effects = ProjectilesParticlesController::Instance())
        effects->PlayParticle(Effect::frostExplosion, Place().Position());

    std::vector<Vec2> places;
    for (int i = 0; i < count; ++i) {
        const float aside = Random::Range(0.f, widest) * (i % 2 ? -1 : 1);
        places.push_back(start + direction * (apart * float(i)) + direction.Left() * aside);
        if (auto strikes = PowerUpsController::instance)
            toys.push_back(strikes->ShowToyExplosion(places.back(), toySize * explosionDistance));
        co_await Seconds(betweenBlasts);
    }
    for (int i = 0; i < count; ++i) {
        if (size_t(i) < toys.size() && toys[size_t(i)]) Destroy(toys[size_t(i)]);
        Play(SoundType::ElectricExplosion, {.randomPitchFixedValues = true});
        BlastOnce(places[size_t(i)], charge, i);
        co_await Seconds(betweenBlasts);
    }
    co_await LeaveBattle();
}

// ---- Cockroaches

// They only come out where there is something to run over.
bool Projectile::ReleaseCockroaches() {
    const float reach = std::clamp(2 * checkerDistance, 0.35f, 0.9f);
    for (const auto& hit : Physics::AllInCircle(ProbePoint(), reach, castleMask)) {
        const bool isTower = bool(hit->GetInParents<TowerGenerator>());
        if (!isTower && !hit->Get<AgentHealth>() && !hit->GetInParents<DestructibleSprite>()) continue;
        if (auto battle = BattleController::Instance()) battle->StopPlayingWindWhistle();
        if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(projectileData->impactFeedbackType);
        if (auto sway = hit->GetInParents<CastleSway>())
            sway->SimulateImpactAt(Place().Position(), projectileData->impactFeedbackType, CastleSway::OfImpact);
        Start(RunCockroaches(isTower));
        return true;
    }
    return false;
}

std::vector<Vec2> Projectile::CockroachTargets(bool onTower) const {
    constexpr size_t most = 4;
    auto castle = Blasts::CastleOf(Blasts::Other(playingSide));
    std::vector<Vec2> points;
    if (onTower)
        points = UnitsController::GetPointsOnTower();
    else if (castle)
        points = UnitsController::GetPointsOnCastle(castle);
    if (points.empty()) {
        for (size_t i = 0; i < most; ++i) {
            const Vec2 direction = Random::InsideUnitCircle();
            points.push_back(ProbePoint() +
                             (direction.LengthSquared() < 0.001f ? Vec2::Right() : direction.Normalized()) *
                                 Random::Range(1.5f, 3.5f));
        }
    }
    if (points.size() <= most) return points;
    for (size_t i = 0; i < most; ++i) std::swap(points[i], points[size_t(Random::Range(int(i), int(points.size())))]);
    points.resize(most);
    return points;
}

Routine Projectile::RunCockroaches(bool onTower) {
    constexpr float pace = 5;
    static const Charge charge{{}, 0.65f, 0.5f, Blast::Blow::Direct, false, true};
    destroyed = true;
    Vanish();
    const auto points = CockroachTargets(onTower);
    auto templates = ProjectileController::Instance();
    auto castle = Blasts::CastleOf(Blasts::Other(playingSide));
    const Vec2 start = Place().Position().XY();
    for (Vec2 point : points) {
        if (!templates || !templates->cockroach) break;
        auto roach = Instantiate(templates->cockroach, start);
        if (castle) roach->SetParent(castle->Object());
        if (point != start) roach->transform.SetUp(point - start);
        cockroaches.push_back(roach);
        Tweens::Move(roach, point, std::max(Distance(start, point) / pace, 0.01f))
            .Eased(Ease::Linear)
            .OnComplete([self = Ref(this), roach] {
                if (self) self->DetectRoachReached(roach);
            });
    }
    // One that is destroyed with its castle never arrives.
    co_await Until([this] {
        const auto gone = std::ranges::count_if(cockroaches, [](auto& roach) { return !roach; });
        return roachesReached + int(gone) >= int(cockroaches.size());
    });
    co_await Seconds(0.3f);
    for (size_t i = 0; i < points.size(); ++i) {
        Play(SoundType::DestroySpell);
        // The castle may have moved meanwhile, and they with it.
        auto roach = i < cockroaches.size() ? cockroaches[i] : nullptr;
        BlastOnce(roach ? roach->transform.Position().XY() : points[i], charge, int(i));
        if (roach) Destroy(roach);
        co_await Seconds(betweenBlasts);
    }
    co_await LeaveBattle();
}

void Projectile::DetectRoachReached(Ref<SceneObject> cockroach) {
    ++roachesReached;
    if (auto roach = cockroach ? cockroach->Get<CockroachProjectile>() : nullptr) roach->StopMovingAndDestroy();
}

// ---- Ivy

Vec2 Projectile::IvyEnd(bool onTower) const {
    constexpr float usual = 5, beyond = 2, besideTower = 3, nearFoot = 1.5f;
    const bool isPlayer = playingSide == PlayingSide::Player;
    const float ahead = isPlayer ? 1 : -1;
    const Vec2 from = Place().Position().XY(), fallback = from + Vec2(usual * ahead, 0);
    auto castle = Blasts::CastleOf(Blasts::Other(playingSide));
    auto tower = TowerGenerator::Instance();
    const auto meet = [&](Vec2 start, Vec2 direction) {
        auto hit = Physics::Ray(start, direction, Physics::Unlimited, castleMask);
        return hit ? hit->point : fallback;
    };

    Vec2 end = fallback;
    if (onTower && tower) {
        end = meet({isPlayer ? tower->maxX + besideTower : tower->minX - besideTower, from.y}, {-ahead, 0});
    } else if (castle) {
        const Vec2 right = castle->bottomPoint ? castle->bottomPoint->transform.Right().XY() : Vec2::Right();
        const auto near = Physics::AllInCircle(from, nearFoot, castleMask);
        if (std::ranges::any_of(near, [](auto& hit) { return hit->Object()->tag == "CastleBottomPart"; })) {
            const Vec2 foot = castle->GetMinMaxXBottom();
            end = AlongTo(from, right * ahead, isPlayer ? foot.y : foot.x);
        } else {
            const Vec2 edges = castle->GetMinMaxX();
            const float edge = isPlayer ? edges.y + beyond : edges.x - beyond;
            end = meet(AlongTo(from, right * ahead, edge), right * -ahead);
        }
    }
    return (end.x - from.x) * ahead < 0 ? fallback : end;
}

Routine Projectile::GrowIvy(bool onTower) {
    constexpr float growing = 2;
    static const Charge charge{{}, 0.65f, 0.5f, Blast::Blow::Indirect};
    const Vec2 start = Place().Position().XY(), end = IvyEnd(onTower);
    auto battle = BattleController::Instance();
    destroyed = true;
    Vanish();
    Play(SoundType::PoisonIvyDestroy);
    if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(projectileData->impactFeedbackType);
    if (battle) battle->StopPlayingWindWhistle();
    if (auto templates = ProjectileController::Instance(); templates && templates->poisonIvy) {
        pIvy = Instantiate(templates->poisonIvy, start)->Get<PoisonIvyProjectile>();
        pIvy->InitProjectile(start, end, growing);
    }
    co_await Until([this] { return !pIvy || pIvy->movingCloser; });
    for (int i = 0; pIvy && !pIvy->ended; ++i) {
        Play(SoundTypeSecondary::plantExplosion);
        BlastOnce((i % 2 ? pIvy->PointB : pIvy->PointA)->transform.Position().XY(), charge, i);
        if (battle) battle->RefreshCastlePixelAmount();
        co_await Seconds(betweenBlasts);
    }
    co_await Until([this] { return !pIvy || pIvy->readyToDestroy; });
    co_await LeaveBattle();
}
