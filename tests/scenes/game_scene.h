#pragma once
#include "core/remote_config_controller.h"
#include "core/save/game_data_manager.h"
#include "core/save/save_controller.h"
#include "engine/base/class_state.h"
#include "engine/object/scene.h"
#include "field/battle/battle_controller.h"
#include "home/match/main_menu_controller.h"
#include "scenes/scenes.h"
#include "tests/scenes/no_offers.h"
#include "tests/scenes/player.h"

// A game that is on: time passes in it, and fingers pull.
class RunningGame {
public:
    static void PlayFor(double seconds) {
        PlayUntil(seconds, [] { return false; });
    }
    template <class Condition>
    static bool PlayUntil(double seconds, Condition condition) {
        for (double played = 0; played < seconds && !condition(); played += step) Frame::Run(step);
        return condition();
    }

    // With a finger on the middle of something on the screen.
    static void Press(const auto& element, double seconds = 0.1) {
        const auto corners = element->template Get<UiRect>()->WorldCorners();
        for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::TellTouch(0, phase, ((corners[0] + corners[2]) / 2).XY());
            PlayFor(seconds);
        }
    }

    bool IsPlayersTurn() const { return battle->canSelectPlayerUnit && !battle->shotInProgress; }
    // Pulls to the lower left, for a shot to the upper right.
    static void Pull(Vec2 by) {
        Vec2 from(Canvas::ScreenSize() / 2);
        Input::TellTouch(0, Touch::Phase::Began, from);
        PlayFor(0.1);
        Input::TellTouch(0, Touch::Phase::Moved, from + by * Canvas::PixelsPerUnit());
        PlayFor(0.5);
    }
    static void LetGo(Vec2 by) {
        Input::TellTouch(0, Touch::Phase::Ended, Canvas::ScreenSize() / 2 + by * Canvas::PixelsPerUnit());
        PlayFor(0.1);
    }

    static inline double step = 1 / 30.;  // of a frame
    Ref<MainMenuController> menu;
    Ref<BattleController> battle;
};

// The game scene with a save of its own, for a player who has learned everything. More may be written into the save
// before the scene begins.
class GameScene : public RunningGame {
public:
    explicit GameScene(const std::function<void(SaveController&)>& prepare = {}) {
        SceneObject::Create("Settings")->Add<RemoteConfigController>();  // those that players get
        auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->BeginWith({});
        saves->Object()->Add<SaveController>();
        Scene::KeepThroughLoads(saves->Object());
        SaveController::Instance()->Save("TutorialIndex", false, 20);
        SaveController::Instance()->Save("GameElementTutorialIndex", false, 3);
        if (prepare) prepare(*SaveController::Instance());
        DefineScenes();
        EnterMenu();
    }
    ~GameScene() {
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
    }

    // Also back from a battle.
    void EnterMenu() {
        Scene::Load("MainScene");
        // The last scene stays until the new one is complete.
        PlayUntil(10, [last = menu] { return !last && SceneObject::Find<MainMenuController>(); });
        PlayFor(0.5);
        menu = MainMenuController::Instance();
        battle = BattleController::Instance();
        RefuseOffers();
    }
};
