#include "field/castle/damage/castle_desctructable.h"

#include <limits>

#include "core/sound_players/sound_controller.h"
#include "engine/destructible/destructible_renderer.h"
#include "engine/math/angle.h"
#include "engine/math/random.h"
#include "engine/motion/tween.h"
#include "engine/physics/layers.h"
#include "engine/physics/rigid_body.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_chunk_impact_audio.h"

namespace {

constexpr int crumb = 29;  // pixels; less than this never stands
constexpr int looseOrder = 5;

int ShardsOf(int pixels) {
    if (pixels > 2000) return 14;
    return pixels > 1500 ? 10 : pixels > 1000 ? 8 : pixels > 500 ? 6 : 2;
}

}  // namespace

void CastleDesctructable::OnWoken() {
    isFading = false;  // a copy has its own time to go
    Get<DestructibleSprite>()->changed.Add(this, &CastleDesctructable::ProcessSplit);
}

void CastleDesctructable::OnStarted() {
    castleManager = GetInParents<CastleManager>();
    if (isOriginal)
        InitializeOriginalCastle();
    else
        Start(DecideNextFrame());
}

int CastleDesctructable::GetPixelsCount() const { return Get<DestructibleSprite>()->SolidCount(); }
bool CastleDesctructable::IsStanding() const { return Get<RigidBody>()->IsKinematic(); }

void CastleDesctructable::FadeTo(Color color, float seconds) {
    auto picture = Get<DestructibleRenderer>();
    Tweens::Kill(picture);
    if (seconds > 0)
        Tweens::To(picture, &DestructibleRenderer::color, color, seconds);
    else
        picture->color = color;
}

void CastleDesctructable::InitializeOriginalCastle() {
    fullPixelCount = GetPixelsCount();
    auto battle = BattleController::Instance();
    if (battle && castleManager) {
        const bool isPlayer = castleManager->playingSide == PlayingSide::Player;
        (isPlayer ? battle->playerPixelCount : battle->enemyPixelCount) = fullPixelCount;
    }
    Get<RigidBody>()->SetType(RigidBody::Type::Kinematic);
    isOriginal = false;
    if (background) background->SetParent(nullptr);
}

// A copy has just been made of a piece in the middle of its own work.
Routine CastleDesctructable::DecideNextFrame() {
    co_await NextFrame();
    if (castleManager) {
        ProcessFragment();
    } else {
        Tumble();
        ScheduleFadeOut();
    }
}

// Shards fly on as the piece they are of; each needs a turn of its own, or they would fall like a wall.
void CastleDesctructable::Tumble() {
    auto body = Get<RigidBody>();
    body->SetSpin(body->Spin() + Random::ForTheEye().Range(-200.f, 200.f));
    body->Push(Random::ForTheEye().InsideUnitCircle() * 2.5f);
}

void CastleDesctructable::ProcessFragment() {
    if (isOriginal) return;  // cut before it was counted: it stands
    const ColliderBounds bounds = CalculateColliderBounds();
    if (bounds.count == 0) return ScheduleFadeOut();
    if (GetPixelsCount() <= crumb) return ActivateFallingFragment(bounds.centre, true);
    if (!IsGrounded(bounds.lowest)) ActivateFallingFragment(bounds.centre, isFractured);
}

CastleDesctructable::ColliderBounds CastleDesctructable::CalculateColliderBounds() const {
    auto collider = Get<PolygonCollider>();
    if (hasFractured || !castleManager || !collider) return {};
    const Vec2 up = castleManager->bottomPoint->transform.Up().XY();
    ColliderBounds bounds;
    float least = std::numeric_limits<float>::infinity();
    for (const auto& part : collider->Outlines())
        for (const PolygonCollider::Outline& outline : part) {
            ++bounds.count;
            for (Vec2 corner : outline) {
                const Vec2 place = Place().ToWorld(corner).XY();
                if (Dot(place, up) < least) least = Dot(place, up), bounds.lowest = place;
            }
        }
    if (bounds.count > 0) bounds.centre = collider->Bounds().Centre();
    return bounds;
}

bool CastleDesctructable::IsGrounded(Vec2 fragmentBottom) const {
    const Transform& foot = castleManager->bottomPoint->transform;
    return Dot(foot.Up().XY(), fragmentBottom - foot.Position().XY()) < 0;
}

void CastleDesctructable::ActivateFallingFragment(Vec2 polCenter, bool skipFracture) {
    hasFractured = true;
    Get<DestructibleSprite>()->changed.RemoveAllOf(this);
    Object()->SetParent(nullptr);
    Object()->SetLayerOfTree(Layers::IgnoreRaycast);
    auto picture = Get<DestructibleRenderer>();
    picture->order = looseOrder;
    Tweens::Kill(picture);
    picture->color = Color::White();  // the walls may have been faded for the player to see the units
    if (castleManager && castleManager->d2dNoMask) picture->material = castleManager->d2dNoMask;
    Get<RigidBody>()->SetType(RigidBody::Type::Dynamic);
    Object()->Add<CastleChunkImpactAudio>();
    if (!skipFracture) TryFractureFragment(polCenter);
    // Its shards may be still to come. They would all fly up with it.
    After(0, [=, this] { ApplyExplosionForce(polCenter); });
    ScheduleFadeOut();
}

void CastleDesctructable::TryFractureFragment(Vec2 polCenter) {
    if (fullPixelCount == 0) return;
    const int pixels = GetPixelsCount();
    const float percent = float(pixels) / float(fullPixelCount) * 100;
    if (percent <= minPercentToFracture) return;
    if (percent > minPercentForEffects) {
        if (auto sounds = SoundController::Instance()) sounds->PlaySoundEffect(SoundType::CastlePartDemolish);
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::buildDust, polCenter, {});
    }
    isFractured = true;  // also for the shards, which are copies
    Get<DestructibleSprite>()->Shatter(ShardsOf(pixels), uint32_t(pixels));
}

// Away from the foot of the castle, where all pieces have their origin.
void CastleDesctructable::ApplyExplosionForce(Vec2 polCenter) {
    const Vec2 way = (polCenter - Place().Position().XY()).Normalized();
    const float turn = ToRadians(Random::ForTheEye().Range(-45.f, 45.f));
    const Vec2 direction = way * std::cos(turn) + way.Left() * std::sin(turn);
    Get<RigidBody>()->Push(direction * Random::ForTheEye().Range(4.f, 10.f));
}

void CastleDesctructable::ScheduleFadeOut() {
    if (std::exchange(isFading, true)) return;
    After(Random::ForTheEye().Range(1.5f, 2.f), [this] { FadeOut(); });
}

void CastleDesctructable::FadeOut() {
    FadeTo(Color::Clear(), 0.5f);
    DestroyAfter(Object(), 0.5);
}
