// A whole battlefield at its busiest: seven projectiles, a castle that falls apart, and all that flies about; the
// menu, where nothing but its own life moves; the shop, which is full of plates; and the quests, where nothing moves.
//
// What is drawn must take less than 16.6 ms of real time for 60 frames a second. That figure only counts on a machine
// that does nothing else: without a graphics card all its cores draw. On a busy one the processor time tells more; it
// is that of all cores together.
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <chrono>
#include <ctime>
#include <filesystem>
#include <functional>

#include "core/game_settings.h"
#include "core/save/game_data_manager.h"
#include "core/save/save_controller.h"
#include "engine/app/application.h"
#include "engine/base/class_state.h"
#include "engine/data/preferences.h"
#include "engine/math/random.h"
#include "engine/object/frame.h"
#include "engine/object/scene.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/parallax_resolution_scaler.h"
#include "field/castle/castle_manager.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/units/agent.h"
#include "home/match/main_menu_controller.h"
#include "home/retention/quests/quests_panel.h"
#include "home/store/iap/store_controller.h"
#include "player/catalogue/units_holder.h"
#include "scenes/scenes.h"
#include "ui/panel_controller.h"

namespace {

using Clock = std::chrono::steady_clock;
constexpr double frameSeconds = 1 / 60.;

double Milliseconds(Clock::duration time) { return std::chrono::duration<double, std::milli>(time).count(); }
double ProcessorMilliseconds() { return double(std::clock()) * 1000 / CLOCKS_PER_SEC; }

template <class Condition>
void PlayUntil(Condition condition) {
    for (int i = 0; i < 20000 && !condition(); ++i) Frame::Run(0.05);
}

void BeginInMenu(Gpu::Mode mode) {
    const auto folder = std::filesystem::temp_directory_path() / "castles-bench";
    std::filesystem::remove_all(folder);
    setenv("CASTLES_DATA", folder.c_str(), 1);
    Random::Seed(5);
    Application::Start({.mode = mode, .size = {1600, 800}});
    if (Gpu::IsSoftware()) ParallaxResolutionScaler::sharpFrom = INFINITY;  // as the game does
    Ravelok::BattleSettings::Init();
    auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
    saves->data = std::make_unique<Mistvale::GameData>();
    saves->Object()->Add<SaveController>();
    Scene::KeepThroughLoads(saves->Object());
    SaveController::Instance()->Save("GameElementTutorialIndex", false, 3);
    DefineScenes();
    Scene::Load("MainScene");
    PlayUntil([] { return bool(SceneObject::Find<MainMenuController>()); });
}

void End() {
    Frame::Reset();
    Preferences::CloseDevice();
    Gpu::Stop();
    RestartProcess();
}

Ref<BattleController> BeginBattle(Gpu::Mode mode) {
    BeginInMenu(mode);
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
    double longest = 0, mostWork = 0, work = 0;
    auto battle = BeginBattle(mode);
    FireBarrage();
    if (Gpu::IsThere()) glFinish();  // what is still to be drawn of the way here
    for (auto _ : state) {
        if (!battle->shotInProgress && battle->canSelectPlayerUnit) {
            state.PauseTiming();
            FireBarrage();
            state.ResumeTiming();
        }
        const auto begin = Clock::now();
        const double workBefore = ProcessorMilliseconds();
        Frame::Run(frameSeconds);
        if (Gpu::IsThere()) glFinish();
        const double done = ProcessorMilliseconds() - workBefore;
        work += done;
        mostWork = std::max(mostWork, done);
        longest = std::max(longest, Milliseconds(Clock::now() - begin));
    }
    state.counters["longest_ms"] = longest;
    state.counters["work_ms"] = benchmark::Counter(work, benchmark::Counter::kAvgIterations);
    state.counters["most_work_ms"] = mostWork;
    End();
}

void ScreenFrame(benchmark::State& state, const std::function<void()>& open) {
    BeginInMenu(Gpu::Mode::Offscreen);
    open();
    PlayUntil([frames = 0]() mutable { return ++frames > 100; });
    for (auto _ : state) {
        Frame::Run(frameSeconds);
        if (Gpu::IsThere()) glFinish();
    }
    End();
}
void MenuFrameOnScreen(benchmark::State& state) {
    ScreenFrame(state, [] {});
}
BENCHMARK(MenuFrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(300)->UseRealTime();
void ShopFrameOnScreen(benchmark::State& state) {
    ScreenFrame(state, [] { Tessaro::Internal::IAP::StoreController::Instance()->OpenShop(); });
}
BENCHMARK(ShopFrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(300)->UseRealTime();
void QuestsFrameOnScreen(benchmark::State& state) {
    ScreenFrame(state, [] { PanelController::Instance()->OpenSinglePanel<QuestsPanel>(); });
}
BENCHMARK(QuestsFrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(300)->UseRealTime();

void BattleFrame(benchmark::State& state) { Barrage(state, Gpu::Mode::None); }
BENCHMARK(BattleFrame)->Unit(benchmark::kMicrosecond)->Iterations(150);
void BattleFrameOnScreen(benchmark::State& state) { Barrage(state, Gpu::Mode::Offscreen); }
BENCHMARK(BattleFrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(150)->UseRealTime();

}  // namespace
