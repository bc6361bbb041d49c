#pragma once
#include "core/save/save_controller.h"
#include "engine/draw/camera.h"
#include "home/match/leaderboard_controller.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/menu_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/shell/particle_image_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "player/utilities/utilities_controller.h"
#include "scenes/kit/ui.h"
#include "scenes/menu/menu.h"
#include "scenes/retention/forge_and_leaderboard.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/player.h"
#include "ui/panel_controller.h"
#include "ui/pause_menu_controller.h"

// The menu with the forge and the weekly leaderboard, and the few controllers that they need.
class RetentionMenu : public PlayerTest {
protected:
    explicit RetentionMenu(Vec2 size = {1600, 800}) : PlayerTest(size) {
        auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->data = std::make_unique<Mistvale::GameData>();
        saves->Object()->Add<SaveController>();
    }
    ~RetentionMenu() override { RestartProcess(); }

    void Begin() {
        Scene::Define("RetentionMenu", {[] {
                          Build<SOHolder, AnalyticsController, ParticleImageController, CurrencyController,
                                GameController, ProfileInfoController, LeaderboardController, PauseMenuController,
                                ArenaProgressionController, ChestController, ForgePassController, UtilitiesController,
                                WeeklyLeaderboardController, ForgeController, PanelController>();
                      }});
        Scene::Load("RetentionMenu");
        Play(0.1);
        for (auto start : starts) start();
        panels = PanelController::Instance();
    }

    template <class... Controllers>
    static void Build() {
        auto camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->background = Color::Hex(0x9ADCFF);
        auto controllers = SceneObject::Create("Controllers");
        (SceneObject::Create("Controller", controllers)->Add<Controllers>(), ...);
        SceneObject::Create("Match", controllers)->Add<MainMenuController>();
        auto closed = Sprite::Find("icons/chest");
        auto chests = controllers->GetInChildren<ChestController>(SceneObject::Inactive::Included);
        for (int type = 0; type < 9; ++type)
            chests->chestsData.push_back({Chests::ChestType(type), "", "", closed, closed});
        controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included)->canvas =
            Ui::Screen("Menu").Object();
        AddMenu(controllers);
        AddForgeAndLeaderboard(controllers);
        starts = {[controllers] { controllers->GetInChildren<Controllers>()->Init(); }...};
    }

    // With few pictures.
    static void Pass(double seconds) { Application::RunFrames(std::max(1, int(seconds * 20)), 0.05); }

    static inline std::vector<std::function<void()>> starts;  // a scene is defined for the whole process
    Ref<PanelController> panels;
};
