// The player drives with the arrows on the screen.
#include "scenes/castle/locomotion_controls.h"

#include "engine/base/class_state.h"
#include "engine/draw/renderers.h"
#include "engine/ui/controls.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/castle/drive/castle_move_controls.h"
#include "home/match/main_menu_controller.h"
#include "scenes/castle/locomotion.h"
#include "scenes/kit/ui.h"
#include "tests/field/castle/driving.h"
#include "tests/scenes/player.h"
#include "ui/panel_controller.h"

namespace {

class DrivingByHand : public PlayerTest {
protected:
    explicit DrivingByHand(Vec2 size = {1600, 800}) : PlayerTest(size) {
        auto view = SceneObject::Create("Camera")->Add<Camera>();
        view->Object()->tag = "MainCamera";
        view->background = Color::Hex(0x9ADCFF);
        auto land = AddLand([](float x) { return -4 + 0.7f * std::sin(x * 0.35f); });
        land->profile = {{{-0.09f, 0.05f, Color::Hex(0x2B2140)}, {0.05f, 0.45f, Color::Hex(0x8BDB5A)}},
                         Color::Hex(0x9A6236)};
        land->Refresh();
        MakeLocomotions();

        auto controllers = SceneObject::Create("Controllers");
        controllers->Add<PanelController>()->canvas = screen.Object();
        auto menu = controllers->Add<MainMenuController>();
        menu->SetEnabled(false);
        battle = controllers->Add<BattleController>();
        battle->SetEnabled(false);  // only its castles are wanted
        battle->castleMovers = {player.movement, enemy.movement};
        auto camera = controllers->Add<CameraController>();
        camera->targetCamera = SceneObject::Create("Gameplay camera")->Add<VirtualCamera>();
        camera->Init();
        controls = controllers->Add<CastleMoveControls>();
        controls->Init();
        AddMoveControls(controllers);
        menu->inGameUI->SetActive(true);

        for (auto* castle : {&player, &enemy}) {
            bool isPlayers = castle == &player;
            for (int i = 0; i < 9; ++i) {
                auto block = DrivingCastle::Point(castle->castle->Object(), {float(i % 3) - 1, float(i / 3)});
                std::string part = i > 5 ? "topper" : i % 2 ? "window" : "wall";
                block->Add<SpriteRenderer>()->SetSprite(
                    Sprite::Find((isPlayers ? "blocks/warm_" : "blocks/cold_") + part));
            }
            castle->movement->SetActiveWheel(WheelData::All()[isPlayers ? 0 : 2], 0);
            castle->movement->Init();
        }
        controls->TriggerCanMove(true);
        Play(1);
        camera->CastlePosition(player.castle, 0, 3);
        Play(0.5);
    }
    ~DrivingByHand() override { RestartProcess(); }

    // Holds a finger on a button.
    void Hold(Ref<SceneObject> button, double seconds) {
        Vec2 pixel = CameraController::GetScreenRect(button->Get<UiRect>(), screen.Object()->Get<Canvas>()).Centre();
        Input::TellTouch(0, Touch::Phase::Began, pixel);
        Play(seconds);
        held = pixel;
    }
    void LetGo() {
        Input::TellTouch(0, Touch::Phase::Ended, held);
        Play(0.1);
    }

    Ui screen = Ui::Screen("Screen");
    DrivingCastle player{PlayingSide::Player, {-14, 0}}, enemy{PlayingSide::Enemy, {12, 0}};
    Ref<BattleController> battle;
    Ref<CastleMoveControls> controls;
    Vec2 held;
};

TEST_F(DrivingByHand, AsLongAsAnArrowIsHeld) {
    KeepShot("move_controls");
    float x = player.X();
    Hold(controls->rightButton, 2);
    KeepShot("move_controls_driving");
    EXPECT_GT(player.X(), x + 2);
    EXPECT_LT(controls->fuelSlider->Value(), 0.8f);
    LetGo();
    Play(0.6);
    x = player.X();
    Play(0.5);
    EXPECT_NEAR(player.X(), x, 0.01) << "it stands again";

    Input::TellKey(Key::Left, true);
    Play(1);
    Input::TellKey(Key::Left, false);
    Play(0.6);
    EXPECT_LT(player.X(), x - 1);
}

TEST_F(DrivingByHand, NoFartherThanTheOtherCastle) {
    battle->castles = {player.castle, enemy.castle};
    battle->Init();
    battle->SetEnabled(false);
    controls->fuelSpendSpeed = 0;
    controls->targetMoveDirection = 1;
    for (int i = 0; i < 900 && controls->rightButton->IsActive(); ++i) Play(0);
    EXPECT_FALSE(controls->rightButton->IsActive());
    EXPECT_TRUE(controls->leftButton->IsActive());
    EXPECT_EQ(controls->targetMoveDirection, 0);
    EXPECT_NEAR(enemy.castle->GetMinMaxX().x - player.castle->GetMinMaxX().y, 10, 0.1);
    Play(0.45);
    KeepShot("move_controls_too_close");
}

class DrivingOnATablet : public DrivingByHand {
protected:
    DrivingOnATablet() : DrivingByHand({1200, 900}) {}
};

TEST_F(DrivingOnATablet, UntilTheTankIsEmpty) {
    controls->fuelAmount = 0.1f;
    Hold(controls->leftButton, 1.6);
    KeepShot("move_controls_tablet");
    EXPECT_FALSE(controls->movementsScreen->IsActive());
    EXPECT_TRUE(controls->outOfFuelScreen->IsActive());
    LetGo();
}

}  // namespace
