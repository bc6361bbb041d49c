// The effects on one sheet, in the middle of their lives.
#include "scenes/kit/effects.h"

#include "engine/draw/camera.h"
#include "scenes/kit/ui.h"
#include "tests/scenes/player.h"

namespace {

class EffectSheet : public PlayerTest {};

TEST_F(EffectSheet, ShowsThemAllAndEndsThem) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->background = Color::Hex(0x6FA8DC);
    camera->Object()->tag = "MainCamera";
    camera->size = 8;
    Ui screen = Ui::Screen("Names");
    auto names = Effects::Names();
    ASSERT_GE(names.size(), 12u);
    std::vector<Ref<ParticleSystem>> playing;
    for (size_t i = 0; i < names.size(); ++i) {
        Vec2 at{-12.5f + float(i % 6) * 5, 3.6f - float(i / 6) * 7};
        playing.push_back(Effects::Play(names[i], at));
        screen.Text(names[i], 32).At(at.x * 67.5f, at.y * 67.5f - 160);
    }
    Play(0.22);
    KeepShot("effects_early");
    Play(0.3);
    KeepShot("effects");
    for (auto& effect : playing)
        if (effect) effect->Stop();
    Play(4);
    EXPECT_TRUE(SceneObject::FindAll<ParticleSystem>().empty());
}

}  // namespace
