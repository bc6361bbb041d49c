#pragma once
#include <cstdlib>

#include "devtools/developer_keys.h"
#include "devtools/testing_grounds/testing_grounds_panel.h"
#include "tests/scenes/game_scene.h"

// The menu of the game, as its developers have it.
class DeveloperGame : public PlayerTest {
protected:
    DeveloperGame() : PlayerTest({2160, 1080}) {
        setenv("CASTLES_DEVELOPER", "1", 1);
        game.emplace();
        keys = SceneObject::Find<DeveloperKeys>();
    }
    ~DeveloperGame() override { unsetenv("CASTLES_DEVELOPER"); }

    static void Press(char key) {
        Input::TellKey(Key(key), true);
        RunningGame::PlayFor(0.1);
        Input::TellKey(Key(key), false);
        RunningGame::PlayFor(0.4);
    }
    // What follows a restart of the scene, which nobody covers here.
    void BeginAnew() {
        game->EnterMenu();
        keys = SceneObject::Find<DeveloperKeys>();
    }

    std::optional<GameScene> game;
    Ref<DeveloperKeys> keys;
};
