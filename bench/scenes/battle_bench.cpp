// A whole battlefield at its busiest: seven projectiles, a castle that falls apart, and all that flies about.
#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

#include "battle/battle_controller.h"
#include "battle/roster/units_controller.h"
#include "battle/roster/units_holder.h"
#include "castle/castle_manager.h"
#include "combat/projectile_controller.h"
#include "combat/units/agent.h"
#include "core/game/main_menu_controller.h"
#include "core/game_settings.h"
#include "core/save/game_data_manager.h"
#include "core/save/save_controller.h"
#include "engine/app/application.h"
#include "engine/base/class_state.h"
#include "engine/data/preferences.h"
#include "engine/math/random.h"
#include "engine/object/frame.h"
#include "engine/object/scene.h"
#include "scenes/scenes.h"

namespace {

constexpr double frameSeconds = 1 / 60.;

template <class Condition>
void PlayUntil(Condition condition) {
    for (int i = 0; i < 20000 && !condition(); ++i) Frame::Run(0.05);
}

Ref<BattleController> BeginBattle(Gpu::Mode mode) {
    const auto folder = std::filesystem::temp_directory_path() / "castles-bench";
    std::filesystem::remove_all(folder);
    setenv("CASTLES_DATA", folder.c_str(), 1);
    Random::Seed(5);
    Application::Start({.mode = mode, .size = {1600, 800}});
    Ravelok::BattleSettings::Init();
    auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
    saves->data = std::make_unique<Mistvale::GameData>();
    saves->Object()->Add<SaveController>();
    Scene::KeepThroughLoads(saves->Object());
    SaveController::Instance()->Save("GameElementTutorialIndex", false, 3);
    DefineScenes();
    Scene::Load("MainScene");
    PlayUntil([] { return bool(SceneObject::Find<MainMenuController>()); });
    auto battle = BattleController::Instance();
    battle->alwaysStartPlayerSide = true;
    MainMenuController::Instance()->PlayGame();
    PlayUntil([&] { return battle->canSelectPlayerUnit; });
    return battle;
}

// Seven balls against the enemy's castle.
void FireBarrage() {
    auto aim = ProjectileController::Instance();
    auto barrager = UnitsHolder::Instance()->GetUnitDataById("Barrager");
    aim->tempAgent->unitData = barrager;
    aim->projectileData = barrager->projectileData;
    aim->shootDir = Vec2(1, 0.25f).Normalized();
    aim->shootForce = 24;
    aim->enoughForceToFire = true;
    aim->PlayerShoot();
}

void Barrage(benchmark::State& state, Gpu::Mode mode) {
    double longest = 0;
    auto battle = BeginBattle(mode);
    FireBarrage();
    for (auto _ : state) {
        if (!battle->shotInProgress && battle->canSelectPlayerUnit) {
            state.PauseTiming();
            FireBarrage();
            state.ResumeTiming();
        }
        const std::clock_t begin = std::clock();
        Frame::Run(frameSeconds);
        longest = std::max(longest, 1000. * double(std::clock() - begin) / CLOCKS_PER_SEC);
    }
    state.counters["longest_ms"] = longest;
    Frame::Reset();
    Preferences::CloseDevice();
    Gpu::Stop();
    RestartProcess();
}

void BattleFrame(benchmark::State& state) { Barrage(state, Gpu::Mode::None); }
BENCHMARK(BattleFrame)->Unit(benchmark::kMicrosecond)->Iterations(150);
void BattleFrameOnScreen(benchmark::State& state) { Barrage(state, Gpu::Mode::Offscreen); }
BENCHMARK(BattleFrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(150)->MeasureProcessCPUTime();

}  // namespace
