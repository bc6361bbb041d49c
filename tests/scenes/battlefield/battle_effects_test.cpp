// Every effect that anybody may play, in the middle of its life.
#include "scenes/battlefield/battle_effects.h"

#include "engine/draw/camera.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "scenes/kit/ui.h"
#include "tests/scenes/player.h"

namespace {

class BattleEffectSheet : public PlayerTest {
protected:
    BattleEffectSheet() : PlayerTest({1920, 1080}) {
        auto camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->background = Color::Hex(0x7FB2D8);
        camera->Object()->tag = "MainCamera";
        camera->size = 16;
        AddBattleEffects();
        Play(0.05);
    }

    template <class Pool, class Type>
    void ShowAll(const std::string& name) {
        Ref<Pool> pool = Pool::Instance();
        Ui screen = Ui::Screen("Names");
        pool->PreloadAllParticlesAsync();
        Play(0.1);
        for (size_t i = 0; i < pool->particles.size(); ++i) {
            Type type = pool->particles[i].type;
            ASSERT_TRUE(pool->IsParticleLoaded(type)) << NameOf(type);
            Vec2 at{-25.2f + 5.6f * float(i % 10), 12.4f - 6.4f * float(i / 10)};
            pool->PlayParticle(type, at);
            screen.Text(std::string(NameOf(type)), 24).At(at.x * 37.97f, (at.y - 2.6f) * 37.97f);
        }
        Play(0.13);
        KeepShot(name + "_early");
        Play(0.25);
        KeepShot(name);
    }
};

TEST_F(BattleEffectSheet, ShowsWhatAnybodyMayPlay) { ShowAll<ParticlesController, ParticleEnums>("battle_effects"); }
TEST_F(BattleEffectSheet, ShowsHits) {
    ShowAll<ProjectilesParticlesController, ProjectileParticleEnums>("battle_hits");
}

}  // namespace
