// Whole battles, from the menu to the menu, on the real scene.
#include "battle/battle_controller.h"
#include "battle/conclusion_panel.h"
#include "battle/end_screen_controller.h"
#include "battle/units_controller.h"
#include "castle/castle_health_controller.h"
#include "core/game/game_controller.h"
#include "core/game/main_menu_controller.h"
#include "core/save/game_data_manager.h"
#include "core/save/save_controller.h"
#include "engine/base/class_state.h"
#include "engine/object/scene.h"
#include "retention/tutorial_controller.h"
#include "scenes/scenes.h"
#include "tests/scenes/player.h"
#include "ui/panel_controller.h"

namespace {

class WholeBattle : public PlayerTest {
protected:
    WholeBattle() {
        auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->data = std::make_unique<Mistvale::GameData>();
        saves->Object()->Add<SaveController>();
        Scene::KeepThroughLoads(saves->Object());
        SaveController::Instance()->Save("TutorialIndex", false, 20);
        SaveController::Instance()->Save("GameElementTutorialIndex", false, 3);
        DefineScenes();
        Scene::Load("MainScene");
        Play(1);
    }
    ~WholeBattle() override {
        Frame::Reset();
        RestartProcess();
    }

    template <class Condition>
    static bool PlayUntil(double seconds, Condition condition) {
        for (double played = 0; played < seconds && !condition(); played += 0.25) Frames(15, 1 / 60.);
        return condition();
    }
};

TEST_F(WholeBattle, LeadsFromTheMenuToTheResult) {
    KeepShot("whole_menu");
    MainMenuController::Instance()->PlayGame();
    Play(1);
    KeepShot("whole_search");
    auto battle = BattleController::Instance();
    ASSERT_TRUE(PlayUntil(30, [&] { return battle->matchStarted; }));
    KeepShot("whole_intro");
    battle->currentPlayerIndex = 0;
    ASSERT_TRUE(PlayUntil(60, [&] { return battle->canSelectPlayerUnit; }));
    Play(1);
    KeepShot("whole_player_turn");
    ASSERT_TRUE(PlayUntil(60, [&] { return battle->CurrentSide() == PlayingSide::Enemy && battle->shotInProgress; }));
    Play(0.5);
    KeepShot("whole_enemy_shot");
    CastleHealthController::Instance()->enemyCastleDestroyed = true;
    ASSERT_TRUE(PlayUntil(120, [] { return EndScreenController::Instance()->calledEnd; }));
    Play(5);
    KeepShot("whole_result");
}

}  // namespace
