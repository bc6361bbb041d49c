#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "field/battle/battle_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/shots/poison_ivy_projectile.h"
#include "field/combat/shots/series_projectile.h"
#include "field/combat/shots_in_air.h"

namespace {

// The point of a line at this x; where it never gets there, the same height.
Vec2 AlongTo(Vec2 from, Vec2 direction, float x) {
    const float way = std::abs(direction.x) < 1e-6f ? -1 : (x - from.x) / direction.x;
    return way > 0 && std::isfinite(way) ? from + direction * way : Vec2(x, from.y);
}

// A seed. On a castle, ivy grows out of it, and bursts at both its ends again and again.
class PoisonIvy : public SeriesProjectile {
    Ref<PoisonIvyProjectile> pIvy;

    void OnLaunched() override { setExplosionDistance = true; }  // it grows through hard walls, too

    void Burst() override {
        const bool isOnGround = std::ranges::any_of(hits, [](const auto& hit) {
            return hit && (hit->Object()->tag == "Terrain" || hit->Object()->tag == "Obstacle");
        });
        if (isOnGround)
            Projectile::Burst();
        else
            Start(Grow(IsOnTower()));
    }

    Routine Grow(bool onTower) {
        constexpr float growing = 2;
        static const Charge charge{{}, 0.65f, 0.5f, Blast::Blow::Indirect};
        const Vec2 start = Place().Position().XY(), end = End(onTower);
        auto battle = BattleController::Instance();
        BeginSeries();
        SoundController::Play(SoundType::PoisonIvyDestroy);
        if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(projectileData->impactFeedbackType);
        ShotsInAir::StopPlayingWindWhistle();
        if (auto templates = ProjectileController::Instance(); templates && templates->poisonIvy) {
            pIvy = Instantiate(templates->poisonIvy, start)->Get<PoisonIvyProjectile>();
            pIvy->InitProjectile(start, end, growing);
        }
        co_await Until([this] { return !pIvy || pIvy->movingCloser; });
        for (int i = 0; pIvy && !pIvy->ended; ++i) {
            SoundControllerSecondary::Play(SoundTypeSecondary::plantExplosion);
            BlastOnce((i % 2 ? pIvy->PointB : pIvy->PointA)->transform.Position().XY(), charge, i);
            if (battle) battle->RefreshCastlePixelAmount();
            co_await Seconds(betweenBlasts);
        }
        co_await Until([this] { return !pIvy || pIvy->readyToDestroy; });
        co_await LeaveBattle();
    }

    // On the far side of what it grows along.
    Vec2 End(bool onTower) const {
        constexpr float usual = 5, besideTower = 3;
        const bool isPlayer = playingSide == PlayingSide::Player;
        const float ahead = isPlayer ? 1 : -1;
        const Vec2 from = Place().Position().XY(), fallback = from + Vec2(usual * ahead, 0);
        auto tower = TowerGenerator::Instance();
        auto castle = Blasts::CastleOf(OpponentOf(playingSide));
        Vec2 end = fallback;
        if (onTower && tower)
            end =
                Meet({isPlayer ? tower->maxX + besideTower : tower->minX - besideTower, from.y}, {-ahead, 0}, fallback);
        else if (castle)
            end = EndOnCastle(*castle, ahead, fallback);
        return (end.x - from.x) * ahead < 0 ? fallback : end;
    }

    Vec2 EndOnCastle(CastleManager& castle, float ahead, Vec2 fallback) const {
        constexpr float beyond = 2, nearFoot = 1.5f;
        const bool isPlayer = ahead > 0;
        const Vec2 from = Place().Position().XY();
        const Vec2 right = castle.bottomPoint ? castle.bottomPoint->transform.Right().XY() : Vec2::Right();
        const auto near = Physics::AllInCircle(from, nearFoot, castleMask);
        if (std::ranges::any_of(near, [](auto& hit) { return hit->Object()->tag == "CastleBottomPart"; })) {
            const Vec2 foot = castle.GetMinMaxXBottom();
            return AlongTo(from, right * ahead, isPlayer ? foot.y : foot.x);
        }
        const Vec2 edges = castle.GetMinMaxX();
        const float edge = isPlayer ? edges.y + beyond : edges.x - beyond;
        return Meet(AlongTo(from, right * ahead, edge), right * -ahead, fallback);
    }

    Vec2 Meet(Vec2 start, Vec2 direction, Vec2 fallback) const {
        auto hit = Physics::Ray(start, direction, Physics::Unlimited, castleMask);
        return hit ? hit->point : fallback;
    }

    void OnDestroyed() override {
        if (pIvy) Destroy(Ref(pIvy->Object()));
    }
};

}  // namespace

Ref<Projectile> AddPoisonIvy(Ref<SceneObject> shot) { return shot->Add<PoisonIvy>(); }
