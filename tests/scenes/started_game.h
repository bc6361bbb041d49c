#pragma once
#include <thread>

#include "core/save/save_controller.h"
#include "engine/base/class_state.h"
#include "engine/data/paths.h"
#include "home/progression/menu_panel.h"
#include "home/retention/forge/forge_data.h"
#include "player/career/player_stats.h"
#include "scenes/scenes.h"
#include "sdk/endpoints.h"
#include "service/stand_in.h"
#include "tests/scenes/no_offers.h"
#include "tests/scenes/player.h"
#include "ui/loading_screen.h"

// The game from its first picture, with the service beside it.
class StartScreen : public PlayerTest {
protected:
    explicit StartScreen(Vec2 size = {1600, 800}) : PlayerTest(size) {
        Mistvale::Endpoints::SetBase("http://127.0.0.1:" + std::to_string(service.Start()));
        DefineScenes();
        Scene::Load("BootScene");
        Play(0.1);
    }
    ~StartScreen() override { RestartProcess(); }

    // Until the condition holds, or it takes too long.
    template <class Condition>
    static bool PlayUntil(Condition condition) {
        for (int i = 0; i < 3000 && !condition(); ++i) {
            Application::RunFrames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    // Lets movements come to their end, with few pictures of them.
    static void Settle() { Application::RunFrames(20, 0.05); }
    // As somebody who has come far enough for all that is sold. The menu is yet to come.
    static bool ComeFar() {
        if (!PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); })) return false;
        auto save = SaveController::Instance();
        save->Save("CurrentArenaIndex", false, 4);
        save->Save("TutorialIndex", false, 20);
        save->Save("PlayerStats", false, PlayerStats::SaveData{.wins = 12, .losses = 4, .gameAmount = 16});
        save->Save("Progress", false, ForgeData{60, 0});
        return true;
    }
    // As somebody who has fought the first battles already.
    static bool PlayToMenu() {
        if (!PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); })) return false;
        SaveController::Instance()->Save("GameElementTutorialIndex", false, 3);
        if (!PlayUntil([] { return SceneObject::Find<MenuPanel>() && !LoadingScreen::Instance()->IsOpen; }))
            return false;
        RefuseOffers();
        return true;
    }

    StandIn service{Paths::UserData() / "service"};
};
