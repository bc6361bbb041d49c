#include "field/combat/shots/laser_beam.h"

void LaserBeam::Show(Vec2 from, Vec2 to) {
    for (const auto& line : {glow, core}) line->points = {from, to};
    if (end) end->transform.SetPosition(to);
}

void LaserBeam::OnFrame() {
    flicker += Time::Delta() * 38;
    const float wave = std::sin(flicker) + 0.6f * std::sin(2.3f * flicker);
    glow->width = 0.62f + 0.07f * wave;
    core->width = 0.2f + 0.03f * wave;
    if (end) end->transform.SetLocalScale(Vec3::One() * (1 + 0.12f * wave));
}
