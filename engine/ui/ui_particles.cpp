#include "engine/ui/ui_particles.h"

#include <algorithm>
#include <cmath>

#include "engine/math/angle.h"
#include "engine/math/random.h"

void UiParticles::OnWoken() {
    Graphic::OnWoken();
    catchesPointer = false;
}

void UiParticles::Play() {
    time = -delay;
    started = arrived = 0;
    expected = count;
    particles.clear();
    isPlaying = expected > 0;
}

void UiParticles::Stop() {
    expected = started;
    if (arrived == expected) isPlaying = false;
}

void UiParticles::StopAndClear() {
    isPlaying = false;
    particles.clear();
    ShapeChanged();
}

void UiParticles::SetOff() {
    RandomSource& chance = Random::ForTheEye();
    auto draw = [&](Emitter::Span span) { return chance.Range(span.low, span.high); };
    float angle = chance.Range(0.f, 2 * Pi);
    Rect area = Area();
    Vec2 start = area.Centre() + area.Size() * chance.InsideUnitCircle() * 0.25f;
    Vec2 thrown = Vec2{std::cos(angle), std::sin(angle)} * draw(burst);
    particles.push_back({start, start + thrown, 0, std::max(0.05f, draw(life)), draw(size), draw(spin)});
    ++started;
}

void UiParticles::OnFrame() {
    Graphic::OnFrame();
    if (!isPlaying) return;
    float delta = usesRealTime ? Time::UnscaledDelta() : Time::Delta();
    time += delta;
    float share = duration > 0 ? time / duration : 1;
    int due = time < 0 ? 0 : std::min(expected, 1 + int(share * float(expected)));
    while (started < due) SetOff();

    int landed = 0;
    std::erase_if(particles, [&](Particle& p) {
        p.age += delta;
        landed += p.age >= p.life;
        return p.age >= p.life;
    });
    ShapeChanged();

    // Whoever hears of a landing may play this anew, or destroy it.
    Ref<UiParticles> self = this;
    for (int i = 0; i < landed && self && isPlaying; ++i) {
        bool isFirst = arrived == 0, isLast = ++arrived == expected;
        if (isLast) isPlaying = false;
        if (isFirst) onFirstArrived();
        if (self) onArrived();
        if (self && isLast) return onLastArrived();
    }
}

Vec2 UiParticles::Goal() const {
    auto corners = target->WorldCorners();
    return Place().ToLocal((corners[0] + corners[2]) * 0.5f).XY();
}

// Thrown quickly outwards, then drawn ever faster to the target.
void UiParticles::Build(Mesh& mesh) {
    if (!sprite) return;
    for (const Particle& p : particles) {
        float t = p.age / p.life, out = 1 - (1 - t) * (1 - t) * (1 - t), in = t * t * t;
        Vec2 at = LerpUnclamped(p.start, p.burst, std::min(1.f, out * 1.2f));
        float alpha = 1, half = p.size / 2 * std::min(1.f, t * 8) * (1 + (sizeAtEnd - 1) * in);
        if (target)
            at = LerpUnclamped(at, Goal(), in);
        else
            alpha = 1 - in;
        float c = std::cos(ToRadians(p.spin * t)), s = std::sin(ToRadians(p.spin * t));
        auto first = mesh.vertices.size();
        Color color = ShownColor();
        sprite->AddStretched(mesh, {-half, -half, half * 2, half * 2}, color.WithAlpha(color.a * alpha));
        for (size_t i = first; i < mesh.vertices.size(); ++i) {
            Vec3& v = mesh.vertices[i].position;
            v = {at.x + v.x * c - v.y * s, at.y + v.x * s + v.y * c};
        }
    }
}
