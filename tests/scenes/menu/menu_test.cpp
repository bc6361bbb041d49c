// The menu alone, with the few controllers that it needs.
#include "scenes/menu/menu.h"

#include "core/save/save_controller.h"
#include "engine/base/class_state.h"
#include "engine/draw/camera.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/menu_panel.h"
#include "home/shell/settings_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/purse/currency_controller.h"
#include "scenes/kit/ui.h"
#include "sdk/endpoints.h"
#include "sdk/mv.h"
#include "sdk/publishing/game_notice_canvas.h"
#include "tests/scenes/player.h"
#include "ui/panel_controller.h"
#include "ui/pause_menu_controller.h"

namespace {

class Menu : public PlayerTest {
protected:
    Menu() {
        auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->data = std::make_unique<Mistvale::GameData>();
        saves->Object()->Add<SaveController>();
        Scene::Define("Menu", {[] {
                          Build<SOHolder, CurrencyController, GameController, ProfileInfoController,
                                PauseMenuController, ArenaProgressionController, PanelController>();
                      }});
        Scene::Load("Menu");
        Play(0.1);
        for (auto start : starts) start();
        ArenaProgressionController::Instance()->currentTrophies = 175;
        ArenaProgressionController::Instance()->currentArenaIndex = 1;
        panels = PanelController::Instance();
        panels->GetPanel<MenuPanel>()->Open();
        CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 12340, PlacementType::None);
        CurrencyController::Instance()->ChangeAmount(CurrencyType::Wood, 560, PlacementType::None);
        Play(1);
    }
    ~Menu() override { RestartProcess(); }

    template <class... Controllers>
    static void Build() {
        auto camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->background = Color::Hex(0x9ADCFF);
        auto controllers = SceneObject::Create("Controllers");
        (SceneObject::Create("Controller", controllers)->Add<Controllers>(), ...);
        SceneObject::Create("Match", controllers)->Add<MainMenuController>();
        controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included)->canvas =
            Ui::Screen("Menu").Object();
        AddMenu(controllers);
        starts = {[controllers] { controllers->GetInChildren<Controllers>()->Init(); }...};
    }

    static inline std::vector<std::function<void()>> starts;  // a scene is defined for the whole process
    Ref<PanelController> panels;
};

TEST_F(Menu, ShowsWhoThePlayerIsAndOffersABattle) {
    KeepShot("menu_alone");
    auto menu = panels->GetPanel<MenuPanel>();
    EXPECT_TRUE(menu->isOpen);
    EXPECT_EQ(menu->nameField->Text(), GameController::Instance()->GetPlayerName());
}

TEST_F(Menu, TellsThatThereAreNoNews) {
    Mistvale::Endpoints::SetBase("http://127.0.0.1:1");
    Mistvale::MV::Init();
    Tap({-414, 442});
    for (int i = 0; i < 300 && !SceneObject::Find<GameNoticeCanvas>()->noNotice->IsActive(); ++i) Play(0.02);
    KeepShot("menu_news");
    EXPECT_TRUE(SceneObject::Find<GameNoticeCanvas>()->noNotice->IsActiveInHierarchy());
}

TEST_F(Menu, LetsThePlayerChooseAName) {
    Tap({-800, 440});
    auto game = GameController::Instance();
    ASSERT_TRUE(game->nameChangeGO->IsActive());
    game->nameInput->SetText("");
    game->nameInput->Write("Al ");  // a blank at the end is no letter
    const auto enter = [] {
        Input::TellKey(Key::Enter, true);
        Play(0.1);
        Input::TellKey(Key::Enter, false);
        Play(0.3);
    };
    enter();
    KeepShot("menu_name");
    EXPECT_TRUE(game->nameChangeGO->IsActive());
    Input::TellTyped("the <Wall Breaker");  // nor can a name hold a tag
    Play(0.1);
    enter();
    EXPECT_FALSE(game->nameChangeGO->IsActive());
    EXPECT_EQ(game->GetPlayerName(), "Al the Wall Bre");
    EXPECT_EQ(panels->GetPanel<MenuPanel>()->nameField->Text(), game->GetPlayerName());
    for (const char* name : {"J B", "    ", ""}) {
        game->nameInput->SetText(name);
        game->ChangeName();
        EXPECT_EQ(game->GetPlayerName(), "J B");
    }
}

}  // namespace
