// Land after a battle, with what drips, burns and shines on it.
#include "engine/draw/camera.h"
#include "engine/draw/goo_renderer.h"
#include "engine/draw/renderers.h"
#include "engine/physics/physics.h"
#include "engine/terrain/spline_shape.h"
#include "scenes/kit/effects.h"
#include "tests/scenes/player.h"

namespace {

class Battleground : public PlayerTest {};

TEST_F(Battleground, ShowsCratersGooAndBeams) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->background = Color::Hex(0x9ADCFF);
    camera->size = 7;

    auto hill = SceneObject::Create("Hill")->Add<SplineShape>();
    hill->Object()->Add<SplineCollider>();
    hill->profile = {{{-0.09f, 0.05f, Color::Hex(0x2B2140)},
                      {0.05f, 0.45f, Color::Hex(0x8BDB5A)},
                      {0.45f, 1.1f, Color::Hex(0x6CC244)}},
                     Color::Hex(0x9A6236)};
    for (int x = -40; x <= 40; x += 2) hill->line.Add({Vec2{float(x), -3 + 1.6f * std::sin(float(x) * 0.23f)}});
    for (float crater : {-6.f, 5.f})
        for (int i = 0; i < hill->line.Count(); ++i) {
            SplinePoint point = hill->line.Point(i);
            float near = 1 - std::min(1.f, std::abs(point.position.x - crater) / 2.5f);
            point.position.y -= 2 * near * near * (3 - 2 * near);
            hill->line.Set(i, point);
        }
    for (int i = 0; i < hill->line.Count(); ++i) hill->line.Smooth(i);
    hill->Refresh();

    for (float x : {-11.f, -1.f, 10.5f}) {
        auto hit = Physics::Ray({x, 20}, {0, -1});
        auto block = SceneObject::Create("Block")->Add<SpriteRenderer>();
        block->SetSprite(Sprite::Find("blocks/warm_window"));
        block->Place().SetPosition(hit->point + hit->normal * 0.45f);
        block->Place().SetUp(hit->normal);
    }
    auto goo = SceneObject::Create("Goo")->Add<GooRenderer>();
    goo->order = 3;
    for (int i = 0; i < 9; ++i)
        goo->drops.push_back({Vec2{-1.6f + float(i % 5) * 0.75f, 2.6f - float(i / 5) * 0.8f + 0.3f * float(i % 2)},
                              0.25f + 0.09f * float(i * 7 % 4)});
    Effects::Play("explosion", Physics::Ray({5, 20}, {0, -1})->point, 0.8f);
    Effects::Play("fire", Physics::Ray({-6, 20}, {0, -1})->point);
    Play(0.2);
    KeepShot("ground");
    // The middle of the goo is green, and the sky beside it is not.
    Image seen = Gpu::Capture();
    auto at = [&](Vec2 place) {
        Vec2 pixel = camera->WorldToScreen(place);
        return seen.At(int(pixel.x), seen.height - 1 - int(pixel.y));
    };
    EXPECT_GT(at(goo->drops[0].place).g, at(goo->drops[0].place).b + 40);
    EXPECT_GT(at({0, 6}).b, 200);
}

}  // namespace
