// How the player's hand fires, and how it changes its mind.
#include "core/global_events.h"
#include "engine/ui/reach.h"
#include "field/battle/roster/unit_selector.h"
#include "field/battlefield/camera_controller.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/combat/projectile_controller.h"
#include "home/shell/settings_panel.h"
#include "tests/engine/app/hand.h"
#include "tests/scenes/real_battle.h"
#include "ui/panel_controller.h"

namespace {

struct Pull {
    const char* name;
    void (*play)(Hand& hand, Vec2 way);
    bool fires;
};

void Press(Hand& hand) { hand.Press(Canvas::ScreenSize() / 2); }

const Pull pulls[] = {
    {"a flick",
     [](Hand& hand, Vec2 way) {
         Press(hand);
         hand.Move(way, 0.05);
         hand.LetGo();
     },
     true},
    {"a pull that rests",
     [](Hand& hand, Vec2 way) {
         Press(hand);
         hand.Move(way, 0.6);
         hand.Rest(0.5);
         hand.LetGo();
     },
     true},
    {"a pull beside a palm",
     [](Hand& hand, Vec2 way) {
         Hand palm(30, 5);
         Press(hand);
         hand.Move(way, 0.3);
         palm.Press({50, 50});
         palm.Rest(0.1);
         palm.LetGo();
         hand.Rest(0.2);
         hand.LetGo();
     },
     true},
    {"a pull that returns",
     [](Hand& hand, Vec2 way) {
         Press(hand);
         hand.Move(way, 0.3);
         hand.Move(way * -1, 0.3);
         hand.LetGo();
     },
     false},
    {"Escape",
     [](Hand& hand, Vec2 way) {
         Press(hand);
         hand.Move(way, 0.3);
         hand.Strike(Key::Escape);
         hand.Rest(0.2);
         hand.LetGo();
     },
     false},
    {"a window that goes",
     [](Hand& hand, Vec2 way) {
         Press(hand);
         hand.Move(way, 0.3);
         hand.LetGo();
         Input::TakeBack();
     },
     false},
    {"the settings come up",
     [](Hand& hand, Vec2 way) {
         Press(hand);
         hand.Move(way, 0.3);
         auto settings = PanelController::Find<SettingsPanel>();
         settings->Open();
         hand.Rest(0.5);
         hand.LetGo();
         hand.Rest(0.2);
         settings->Close();
     },
     false},
};

class Pulls : public RealBattle {
protected:
    void FightWithTwoUnits() {
        Progress player = progress;
        player.deck = {"Wrecker", "Scout"};
        player.TakeDeck();
        game.EnterMenu();
        battle = game.battle;
        UnitsController::Instance()->overrideEnemyBotUnitIds = {"Wrecker"};
        Fight();
    }

    int shots = 0;
};

TEST_F(Pulls, FireOnlyWhatIsMeant) {
    Begin();
    auto aim = ProjectileController::Instance();
    aim->freeFireTestingMode = true;  // the turn goes on
    GlobalEvents::onPlayerFireWeapon.Add(aim, [this] { ++shots; });
    const Vec2 way = Vec2(-250, -60) * Canvas::PixelsPerUnit();
    for (const double framesPerSecond : {60, 15})
        for (const Pull& pull : pulls) {
            SCOPED_TRACE(std::string(pull.name) + " at " + std::to_string(int(framesPerSecond)) + " frames a second");
            Hand hand(framesPerSecond);
            pull.play(hand, way);
            hand.Rest(0.5);
            EXPECT_EQ(std::exchange(shots, 0), pull.fires);
            EXPECT_FALSE(aim->isTouching);
            EXPECT_FALSE(PanelController::IsOpen<SettingsPanel>());
            EXPECT_TRUE(pull.fires || CastleMoveControls::Instance()->movementsScreen->IsActiveInHierarchy())
                << "the arrows for driving have not come back";
            PlayUntilAllHaveEnded(20);
        }
}

// Whatever has been aimed by then is fired, and letting go changes nothing any more.
TEST_F(Pulls, EndWhenTheTimeIsUp) {
    Begin();
    GlobalEvents::onPlayerFireWeapon.Add(battle, [this] { ++shots; });
    for (const float length : {250, 20}) {
        Hand hand(60);
        Press(hand);
        hand.Move(Vec2(-length, 0) * Canvas::PixelsPerUnit(), 0.3);
        battle->clock->timer = 0;
        hand.Rest(0.1);
        EXPECT_EQ(shots, length > 50);
        hand.LetGo();
        hand.Rest(0.2);
        EXPECT_EQ(std::exchange(shots, 0), length > 50);
        ASSERT_TRUE(HurryUntil(60, [&] { return battle->CanEnemyShoot(); }));
        ASSERT_TRUE(HurryUntil(60, [&] { return game.IsPlayersTurn(); }));
    }
}

// Nor do they choose the unit below: for that, a finger stays where it came down.
TEST_F(Pulls, ThatAreTooShortDoNothing) {
    FightWithTwoUnits();
    auto units = UnitsController::Instance();
    auto aim = ProjectileController::Instance();
    aim->freeFireTestingMode = true;  // the turn goes on
    GlobalEvents::onPlayerFireWeapon.Add(aim, [this] { ++shots; });
    for (const double framesPerSecond : {60, 15})
        for (int stray = 0; stray <= 60; stray += 3) {
            SCOPED_TRACE(std::to_string(stray) + " at " + std::to_string(int(framesPerSecond)) + " frames a second");
            const std::string before = units->GetSelectedPlayerUnitID();
            const auto other = std::ranges::find_if(units->playerUnits,
                                                    [&](const auto& unit) { return unit->unitData->cardID != before; });
            Hand thumb(framesPerSecond);
            thumb.Press(Camera::Main()->WorldToScreen((*other)->Place().Position().XY() + Vec2(0, 0.3f)));
            thumb.Move(Vec2(-float(stray), 0) * Canvas::PixelsPerUnit(), 0.15);
            thumb.LetGo();
            thumb.Rest(0.2);  // the view still glides to it
            EXPECT_EQ(units->GetSelectedPlayerUnitID() != before, stray < 10);
            EXPECT_EQ(std::exchange(shots, 0), stray > 50);
            PlayUntilAllHaveEnded(20);
        }
}

// Whoever had been chosen before fired, and the turn was over.
TEST_F(Pulls, DontBeginOnAUnitsButton) {
    FightWithTwoUnits();
    GlobalEvents::onPlayerFireWeapon.Add(battle, [] { ADD_FAILURE(); });
    for (const double framesPerSecond : {60, 15})
        for (const auto& button : SceneObject::FindAll<UnitSelector>()) {
            Hand mouse(framesPerSecond);
            mouse.Press(MiddleOf(*button->Object()));
            mouse.Move(Vec2(60, 0) * Canvas::PixelsPerUnit(), 0.1);
            mouse.LetGo();
            mouse.Rest(0.5);
            EXPECT_EQ(UnitsController::Instance()->GetSelectedPlayerUnitID(), button->cachedUnitData->cardID);
        }
}

// In a high castle somebody may stand right behind it.
TEST_F(Pulls, DontReachThroughAUnitsButton) {
    FightWithTwoUnits();
    const auto units = UnitsController::Instance();
    for (const int chosen : {0, 1, 0}) {
        const Vec2 button = MiddleOf(*units->unitSelectors[size_t(chosen)]);
        const auto& other = units->playerUnits[size_t(1 - chosen)];
        other->Place().SetPosition(Camera::Main()->ScreenToWorld(button) - Vec2(0, 0.4f));
        Hand hand(60);
        hand.Tap(button);
        hand.Rest(0.5);
        EXPECT_EQ(units->selectedPlayerUnit, chosen);
    }
}

TEST_F(Pulls, BeginOnTheButtonOfTheChosenUnitAlone) {
    FightWithTwoUnits();
    ProjectileController::Instance()->freeFireTestingMode = true;  // the turn goes on
    GlobalEvents::onPlayerFireWeapon.Add(battle, [this] { ++shots; });
    for (const double framesPerSecond : {60, 15})
        for (const auto& button : SceneObject::FindAll<UnitSelector>()) {
            const bool isChosen = button->selector->IsActive();
            Hand hand(framesPerSecond);
            hand.Press(MiddleOf(*button->Object()));
            hand.Move(Vec2(-250, -60) * Canvas::PixelsPerUnit(), 0.05);
            hand.LetGo();
            hand.Rest(0.5);
            EXPECT_EQ(std::exchange(shots, 0), isChosen) << button->cachedUnitData->cardID;
            PlayUntilAllHaveEnded(20);
        }
}

// Letting go there is a click, too.
TEST_F(Pulls, ThatReturnToTheButtonLetThePlayerDrive) {
    FightWithTwoUnits();
    const Vec2 way = Vec2(-250, 60) * Canvas::PixelsPerUnit();
    for (const double framesPerSecond : {60, 15})
        for (const auto& button : SceneObject::FindAll<UnitSelector>()) {
            if (!button->selector->IsActive()) continue;
            Hand hand(framesPerSecond);
            hand.Press(MiddleOf(*button->Object()));
            hand.Move(way, 0.3);
            EXPECT_FALSE(CastleMoveControls::Instance()->movementsScreen->IsActiveInHierarchy());
            hand.Move(way * -1, 0.3);
            hand.LetGo();
            hand.Rest(0.5);
            EXPECT_TRUE(CastleMoveControls::Instance()->movementsScreen->IsActiveInHierarchy());
        }
}

TEST_F(Pulls, LeaveTheEnemyInSight) {
    Begin();
    const auto glass = CameraController::Instance()->magnifyingGlass;
    Vec2 start = Canvas::ScreenSize() / 4;
    for (const bool isGlassOnRight : {true, false, true}) {
        Hand hand(60);
        hand.Press(start);
        hand.Move(Vec2(-250, -60) * Canvas::PixelsPerUnit(), 0.3);
        hand.Rest(0.5);
        start = MiddleOf(*glass) + Vec2(0, 100) * Canvas::PixelsPerUnit();  // there the next one begins
        EXPECT_EQ(start.x > Canvas::ScreenSize().x / 2, isGlassOnRight);
        const Vec2 walls(Castle(PlayingSide::Enemy)->GetMinMaxX().x, 0);
        EXPECT_LT(glass->Get<UiRect>()->WorldCorners()[2].x, Camera::Main()->WorldToScreen(walls).x);
        hand.Move(Vec2(250, 60) * Canvas::PixelsPerUnit(), 0.3);
        hand.LetGo();
        hand.Rest(0.5);
    }
}

}  // namespace
