#include "core/sound_players/sound_controller.h"
#include "engine/destructible/destructible_sprite.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/cockroach_projectile.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/shots/series_projectile.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/agent_health.h"

namespace {

// A jar of cockroaches. They run over the castle that it breaks on, and burst where they stop.
class Cockroach : public SeriesProjectile {
    std::vector<Ref<SceneObject>> cockroaches;
    int roachesReached = 0;

    void OnLaunched() override { setExplosionDistance = true; }  // roaches don't care how hard a wall is
    void OnObstacleBurst(bool, Vec2) override {}

    // They only come out where there is something to run over. Elsewhere their jar bursts like any ball, but at the
    // foot of a castle it leaves the walls whole.
    void Burst() override {
        constexpr float nearFoot = 0.55f;
        const float reach = std::clamp(2 * checkerDistance, 0.35f, 0.9f);
        for (const auto& hit : Physics::AllInCircle(ProbePoint(), reach, castleMask)) {
            const bool isTower = bool(hit->GetInParents<TowerGenerator>());
            if (!isTower && !hit->Get<AgentHealth>() && !hit->GetInParents<DestructibleSprite>()) continue;
            ShotsInAir::StopPlayingWindWhistle();
            if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(projectileData->impactFeedbackType);
            if (auto sway = hit->GetInParents<CastleSway>())
                sway->SimulateImpactAt(Place().Position(), projectileData->impactFeedbackType, CastleSway::OfImpact);
            Start(Run(isTower));
            return;
        }
        const auto near = Physics::AllInCircle(ProbePoint(), nearFoot, castleMask);
        if (std::ranges::any_of(near, [](auto& hit) { return hit->Object()->tag == "CastleBottomPart"; }))
            BurstWithin(std::min(explosionDistance, checkerDistance), false);
        else
            Projectile::Burst();
    }

    Routine Run(bool onTower) {
        static const Charge charge{{}, 0.65f, 0.5f, Blast::Blow::Direct, false, true};
        BeginSeries();
        const auto goals = Goals(onTower);
        for (Vec2 goal : goals) LetOut(goal);
        // One that is destroyed with its castle never arrives.
        co_await Until([this] {
            const auto gone = std::ranges::count_if(cockroaches, [](auto& roach) { return !roach; });
            return roachesReached + int(gone) >= int(cockroaches.size());
        });
        co_await Seconds(0.3f);
        for (size_t i = 0; i < goals.size(); ++i) {
            SoundController::Play(SoundType::DestroySpell);
            // The castle may have moved meanwhile, and they with it.
            auto roach = i < cockroaches.size() ? cockroaches[i] : nullptr;
            BlastOnce(roach ? roach->transform.Position().XY() : goals[i], charge, int(i));
            if (roach) Destroy(roach);
            co_await Seconds(betweenBlasts);
        }
        co_await LeaveBattle();
    }

    std::vector<Vec2> Goals(bool onTower) const {
        constexpr size_t most = 4;
        auto castle = Blasts::CastleOf(OpponentOf(playingSide));
        std::vector<Vec2> points;
        if (onTower)
            points = UnitsController::GetPointsOnTower();
        else if (castle)
            points = UnitsController::GetPointsOnCastle(castle);
        if (points.empty())
            for (size_t i = 0; i < most; ++i) points.push_back(SomewhereNear());
        if (points.size() <= most) return points;
        for (size_t i = 0; i < most; ++i)
            std::swap(points[i], points[size_t(Random::Range(int(i), int(points.size())))]);
        points.resize(most);
        return points;
    }

    Vec2 SomewhereNear() const {
        const Vec2 drawn = Random::InsideUnitCircle();
        const Vec2 direction = drawn.LengthSquared() < 0.001f ? Vec2::Right() : drawn.Normalized();
        return ProbePoint() + direction * Random::Range(1.5f, 3.5f);
    }

    void LetOut(Vec2 goal) {
        constexpr float pace = 5;
        auto templates = ProjectileController::Instance();
        if (!templates || !templates->cockroach) return;
        const Vec2 start = Place().Position().XY();
        auto roach = Instantiate(templates->cockroach, start);
        if (auto castle = Blasts::CastleOf(OpponentOf(playingSide))) roach->SetParent(castle->Object());
        if (goal != start) roach->transform.SetUp(goal - start);
        cockroaches.push_back(roach);
        Tweens::Move(roach, goal, std::max(Distance(start, goal) / pace, 0.01f))
            .Eased(Ease::Linear)
            .OnComplete([self = Ref(this), roach] {
                if (self) self->DetectRoachReached(roach);
            });
    }

    void DetectRoachReached(Ref<SceneObject> cockroach) {
        ++roachesReached;
        if (auto roach = cockroach ? cockroach->Get<CockroachProjectile>() : nullptr) roach->StopMovingAndDestroy();
    }

    void OnDestroyed() override {
        for (const auto& roach : cockroaches)
            if (roach) Destroy(roach);
    }
};

}  // namespace

Ref<Projectile> AddCockroach(Ref<SceneObject> shot) { return shot->Add<Cockroach>(); }
