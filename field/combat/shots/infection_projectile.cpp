#include "field/combat/shots/infection_projectile.h"

#include <algorithm>
#include <cmath>

#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/particles/particle_system.h"
#include "field/combat/projectile.h"

void InfectionProjectile::OnStarted() {
    for (const auto& spread : particles) spread->Stop();
}

void InfectionProjectile::TriggerInfection(std::shared_ptr<ProjectileData> data, Ref<Projectile> shot) {
    projectileData = std::move(data);
    projectile = shot;
    const Vec2 from = Place().Position().XY();
    for (size_t i = 0; i < particles.size(); ++i) {
        directions.push_back(DrawDirection());
        particles[i]->Place().SetPosition(from);
        particles[i]->Play();
        Start(LerpPosition(from, from + directions.back() * Random::Range(minMaxDistance.x, minMaxDistance.y), 0.5f,
                           int(i)));
    }
}

// With many ways there may be no room left; then any will do.
Vec2 InfectionProjectile::DrawDirection() const {
    constexpr int mostDraws = 500;
    Vec2 direction;
    for (int i = 0; i < mostDraws; ++i) {
        direction = Random::InsideUnitCircle().Normalized();
        if (direction != Vec2() && !AngleTooLow(direction)) return direction;
    }
    return direction == Vec2() ? Vec2::Up() : direction;
}

bool InfectionProjectile::AngleTooLow(Vec2 dir) const {
    constexpr float least = 32;
    return std::ranges::any_of(directions, [&](Vec2 taken) {
        return ToDegrees(std::acos(std::clamp(Dot(dir.Normalized(), taken.Normalized()), -1.f, 1.f))) < least;
    });
}

Routine InfectionProjectile::LerpPosition(Vec2 startPos, Vec2 target, float time, int index) {
    constexpr float holeSize = 1.2f;
    for (float elapsed = 0; elapsed < time;) {
        elapsed += Time::Delta();
        particles[size_t(index)]->Place().SetPosition(Lerp(startPos, target, elapsed / time));
        co_await NextFrame();
    }
    co_await Seconds(index * 0.1);
    particles[size_t(index)]->Stop();
    if (projectile) projectile->CustomStamp(holeSize * projectileData->explosionRadius, target);
}
