#include "field/combat/shots/poison_ivy_projectile.h"

#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "engine/motion/transform_tweens.h"

void PoisonIvyProjectile::OnWoken() {
    lr = Get<LineRenderer>();
    lr->isInWorld = true;
    lineWidth = lr->width;
}

void PoisonIvyProjectile::InitProjectile(Vec2 startPos, Vec2 endPos, float moveTime) {
    cachedStartPos = startPos;
    cachedEndPos = endPos;
    for (const auto& point : {PointA, PointB}) point->transform.SetPosition(startPos);
    Tweens::Move(PointA, endPos, moveTime).OnComplete([ivy = Ref(this)] {
        if (ivy) ivy->MoveCloseTogether();
    });
}

void PoisonIvyProjectile::MoveCloseTogether() {
    constexpr float inwards = 2, seconds = 2;
    movingCloser = true;
    const Vec2 way = cachedEndPos - cachedStartPos;
    const bool isShort = way.Length() < inwards;
    const Vec2 middle = (cachedStartPos + cachedEndPos) / 2, step = way.Normalized() * inwards;
    Tweens::Move(PointA, isShort ? middle : cachedEndPos - step, seconds);
    Tweens::Move(PointB, isShort ? middle : cachedStartPos + step, seconds).OnComplete([ivy = Ref(this)] {
        if (ivy) ivy->Ended();
    });
}

void PoisonIvyProjectile::Ended() {
    ended = true;
    active = false;
    Tweens::To(lr, &LineRenderer::width, 0, 1).Eased(Ease::InOutSine).OnComplete([ivy = Ref(this)] {
        if (ivy) ivy->readyToDestroy = true;
    });
}

void PoisonIvyProjectile::OnFrame() {
    if (!active || !PointA || !PointB) return;
    phase += phaseSpeed * Time::Delta();
    Draw(PointA->transform.Position().XY(), PointB->transform.Position().XY());
}

// Between two whole numbers of waves it is a mixture of both, so that nothing jumps while it grows.
void PoisonIvyProjectile::Draw(Vec2 a, Vec2 b) {
    const float length = Distance(a, b);
    if (length < 1e-4f) {
        lr->points = {a, b};
        return;
    }
    const float waves = std::max(length / std::max(targetWavelength, 0.001f), 1.f);
    const float whole = std::max(std::floor(waves), 1.f), part = Clamp01(waves - whole);
    const float blend = part * part * (3 - 2 * part);
    const int count = (int(whole) + 1) * std::max(pointsPerWave, 2) + 1;
    const Vec2 along = (b - a) / length;
    lr->points.resize(size_t(count));
    for (int i = 0; i < count; ++i) {
        const float share = float(i) / float(count - 1);
        const float fewer = std::sin(2 * Pi * whole * share + phase);
        const float more = std::sin(2 * Pi * (whole + 1) * share + phase);
        lr->points[size_t(i)] =
            a + along * (length * share) + along.Left() * (amplitude * LerpUnclamped(fewer, more, blend));
    }
    lr->width = lineWidth * std::min(length, 2.f) / 2;
}
