// A player's whole round: the start, the menu, a battle and its result, and from there through the shop, the castle,
// the road of arenas and an event into the next battle. Time passes as on a screen, so that whatever works beside the
// frames has as long as it has there.
//
// No frame may wait longer than 4 ms for a picture, or last longer than 33 ms in all. On a busy machine the latter
// tells little, and the processor time of the frame's own thread more: its work. With CASTLES_FRAMES set, every place
// tells its longest frames.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <thread>

#include "core/save/game_data_manager.h"
#include "core/save/save_controller.h"
#include "engine/app/application.h"
#include "engine/base/class_state.h"
#include "engine/data/preferences.h"
#include "engine/draw/picture_sheet.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/object/frame.h"
#include "engine/object/scene.h"
#include "engine/ui/reach.h"
#include "field/battle/battle_controller.h"
#include "field/battle/battle_ending.h"
#include "field/battlefield/parallax_resolution_scaler.h"
#include "home/progression/arenas/arena_progression_panel.h"
#include "home/progression/menu_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/events/monetization_event_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "player/career/player_stats.h"
#include "player/lessons/tutorial_controller.h"
#include "scenes/scenes.h"
#include "sdk/endpoints.h"
#include "service/stand_in.h"
#include "ui/loading_screen.h"
#include "ui/panel_controller.h"
#include "ui/way_out.h"

namespace {

using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;
constexpr double frameSeconds = 1 / 60.;

// In milliseconds, and for the calling thread alone. Time in which it sleeps or waits does not
// count, which is why a busy machine disturbs this figure less than the clock.
double WorkOfThisThread() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return double(used.tv_sec) * 1000 + double(used.tv_nsec) / 1e6;
}

// Plays at the pace of a screen, and remembers what took long.
class Trip {
public:
    // The worst single frame of the whole trip in each respect, in milliseconds; they need not
    // come from the same frame. The last one counts the frames that waited more than 4 ms.
    double longest = 0, mostWork = 0, longestWait = 0;
    int late = 0;

    void Frame() {
        const auto begin = Clock::now();
        const double workBefore = WorkOfThisThread();
        // The result is dropped on purpose: it clears what was waited for before this frame, so
        // that the second call tells only of this one. That one is turned from seconds into
        // milliseconds.
        PictureSheet::TakeWait();
        Application::RunFrames(1, frameSeconds);
        const double took = Milliseconds(Clock::now() - begin).count(), waited = 1000 * PictureSheet::TakeWait();
        const double work = WorkOfThisThread() - workBefore;
        // Comes after both clocks are read, so that showing the picture counts neither as time nor
        // as work of the frame.
        Application::Show();
        longest = std::max(longest, took);
        mostWork = std::max(mostWork, work);
        longestWait = std::max(longestWait, waited);
        late += waited > 4;
        if (std::getenv("CASTLES_FRAMES") && (took > 30 || work > 12 || waited > 4))
            std::fprintf(stderr, "%-10s frame %5ld: %6.1f ms, %5.1f of them work, %5.1f for pictures\n", place,
                         Time::Frame(), took, work, waited);
        // Counted from the beginning of the frame: one that took 10 ms sleeps for about 6.7 ms
        // more, one that took 20 ms not at all. Lost time is not caught up, as the next frame
        // takes a new beginning.
        std::this_thread::sleep_until(begin + std::chrono::duration<double>(frameSeconds));
    }
    // Counts frames, not time: 0.1 seconds are 6 frames, and they last longer if the frames are
    // slow.
    void PlayFor(double seconds) {
        for (int i = 0; i < int(seconds / frameSeconds); ++i) Frame();
    }
    // Gives up with an exception after 5400 frames, 90 seconds at full pace. The condition is
    // asked before each frame and once more after the loop, so it must hold twice in a row, and
    // one that acts does so again. If it holds at once, no frame is played.
    template <class Condition>
    void PlayUntil(const char* what, Condition condition) {
        place = what;
        for (int i = 0; i < 60 * 90 && !condition(); ++i) Frame();
        if (!condition()) throw std::runtime_error(std::string("Never reached: ") + what);
    }
    void Press(const char* what, const Ref<SceneObject>& element) {
        PlayUntil(what, [&] { return IsInReach(*element); });
        // The finger stays down for 6 frames, so that frames see it pressed before it lifts. The
        // middle is looked up for each phase, in case the element has moved meanwhile.
        for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::TellTouch(0, phase, MiddleOf(*element));
            PlayFor(0.1);
        }
        PlayFor(2);
    }
    // Out of whatever is open.
    void GoHome() {
        // The nearest way out is looked up again after every press, so panels that lie over each
        // other close one by one until none offers a way out.
        PopUpController::Instance()->StopAllRoutines();  // no offers over what comes next
        while (Ref<Button> out = WayOut::Nearest()) Press("way out", out->Object());
    }

private:
    // Only the pointer is kept, so the names handed in must outlive the trip; literals do. It
    // labels all frames until the next PlayUntil.
    const char* place = "start";
};

Ref<MenuPanel> Menu() { return PanelController::Find<MenuPanel>(); }
bool IsUncovered() { return Menu() && !LoadingScreen::Instance()->IsOpen; }

// As somebody who has seen much.
void WriteSave() {
    auto save = SaveController::Instance();
    save->Save("CurrentArenaIndex", false, 5);
    save->Save("CurrentTrophies", false, 1160);
    // One past the last step, so that no step is left to play.
    save->Save("TutorialIndex", false, TutorialController::LastStep + 1);
    save->Save("GameElementTutorialIndex", false, 3);
    // Wins and losses must add up to the amount of games: 31 + 14 = 45.
    save->Save("PlayerStats", false, PlayerStats::SaveData{.wins = 31, .losses = 14, .gameAmount = 45});
}

void Fight(Trip& trip) {
    trip.Press("battle", Menu()->battleButton->Object());
    trip.PlayUntil("battle", [] { return BattleController::Instance()->canSelectPlayerUnit; });
    trip.PlayFor(3);
}

void Play(Trip& trip) {
    trip.PlayFor(0.1);
    // The save can only be written once the data manager is ready, and it is written before the
    // menu is waited for.
    trip.PlayUntil("start", [] { return Mistvale::GameDataManager::Instance()->IsInit(); });
    WriteSave();
    trip.PlayUntil("menu", IsUncovered);
    trip.PlayFor(2);
    trip.GoHome();
    Fight(trip);

    const auto battle = BattleController::Instance();
    // The battle is not fought out: its ending is started directly, as a routine of the battle
    // itself.
    battle->Start(battle->ending->ShowEndingReason(true, false));
    trip.Press("result", PanelController::Find<ConclusionPanel>()->continueButton);
    // The reference turns false when the old battle is gone. Without that test a menu could be
    // taken for the one that comes after the battle.
    trip.PlayUntil("way back", [last = battle] { return !last && IsUncovered(); });
    // Here the condition does the playing: each time it is asked it presses a way out, if there is
    // one, then taps the middle of the screen and plays 24 frames, until the conclusion has run
    // its course.
    trip.PlayUntil("paid", [&] {
        if (auto out = WayOut::Nearest()) trip.Press("paid", out->Object());
        Input::TellTouch(0, Touch::Phase::Began, Canvas::ScreenSize() / 2);
        trip.PlayFor(0.1);
        Input::TellTouch(0, Touch::Phase::Ended, Canvas::ScreenSize() / 2);
        trip.PlayFor(0.3);
        return !ConclusionController::Instance()->IsConclusionRunning();
    });
    trip.GoHome();

    trip.Press("shop", Menu()->shopButton);
    trip.GoHome();
    trip.Press("castle", Menu()->castleButton);
    trip.GoHome();
    // Plays no frame, as the condition holds at once; it only sets the name under which the next
    // frames are reported.
    trip.PlayUntil("road", [] { return true; });
    PanelController::Instance()->OpenSinglePanel<ArenaProgressionPanel>();
    trip.PlayFor(2);
    trip.GoHome();
    MonetizationEvents::MonetizationEventController::Instance()->ForceActivateEvent("chainOffer_druidsOffer");
    ChainOfferPopUp::Instance()->Open();
    trip.PlayUntil("event", [] { return ChainOfferPopUp::Instance()->IsOpen(); });
    trip.PlayFor(2);
    trip.GoHome();
    Fight(trip);
}

void RoundTrip(benchmark::State& state, Gpu::Mode mode) {
    if (mode == Gpu::Mode::Window && !std::getenv("DISPLAY")) return state.SkipWithError("There is no screen here");
    const auto folder = std::filesystem::temp_directory_path() / "castles-bench";
    // Saves of an earlier run would change the way through the game. The folder is emptied and
    // named in the environment before the application starts.
    std::filesystem::remove_all(folder);
    setenv("CASTLES_DATA", folder.c_str(), 1);
    Random::Seed(5);
    Application::Start({.mode = mode, .size = {1600, 800}});
    StandIn service(folder / "service");
    // The service listens on a port of this machine that is known only once it has started, and
    // the address must be set before the boot scene loads.
    Mistvale::Endpoints::SetBase("http://127.0.0.1:" + std::to_string(service.Start()));
    if (Gpu::IsSoftware()) ParallaxResolutionScaler::sharpFrom = INFINITY;  // as the game does
    DefineScenes();
    Scene::Load("BootScene");
    Application::RunFrames(1);  // before the first picture nothing can be seen to halt
    Application::isWatched = true;
    Trip trip;
    // The trip begins in the boot scene and ends in a battle, so it can be made only once for each
    // start; hence the single iteration below.
    for (auto _ : state) Play(trip);
    state.counters["longest_ms"] = trip.longest;
    state.counters["most_work_ms"] = trip.mostWork;
    state.counters["longest_wait_ms"] = trip.longestWait;
    state.counters["late_frames"] = trip.late;
    state.counters["texture_MB"] = double(Texture::Memory()) / 1e6;
    Application::isWatched = false;
    Frame::Reset();
    Preferences::CloseDevice();
    Gpu::Stop();
    RestartProcess();
}
void RoundTripOffscreen(benchmark::State& state) { RoundTrip(state, Gpu::Mode::Offscreen); }
// Most of the trip is slept away between frames, which processor time would leave out.
BENCHMARK(RoundTripOffscreen)->Unit(benchmark::kSecond)->Iterations(1)->UseRealTime();
void RoundTripInWindow(benchmark::State& state) { RoundTrip(state, Gpu::Mode::Window); }
BENCHMARK(RoundTripInWindow)->Unit(benchmark::kSecond)->Iterations(1)->UseRealTime();

}  // namespace
