#include "field/castle/castle_bottom.h"

#include "engine/draw/renderers.h"
#include "field/castle/drive/castle_movement.h"
#include "player/catalogue/wheel_data.h"
#include "tests/engine/object/world.h"

namespace {

class Base : public WorldTest {
protected:
    Base() {
        wheel->powerFactor = 1;
        movement->activeWheel = wheel;
        auto object = SceneObject::Create("Base", movement->Object());
        picture = object->Add<SpriteRenderer>();
        base = object->Add<CastleBottom>();
        base->Init(PlayingSide::Player, ice, movement);
    }

    static constexpr Color ice{0.6f, 0.9f, 1, 1};
    std::shared_ptr<WheelData> wheel = std::make_shared<WheelData>();
    Ref<CastleMovement> movement = SceneObject::Create("Rig")->Add<CastleMovement>();
    Ref<SpriteRenderer> picture;
    Ref<CastleBottom> base;
};

TEST_F(Base, FlashesRedAndReturnsToItsColour) {
    base->FlashRed(0.08f, 0.03f, 0.12f, 0.5f);
    Frames(10, 0.01);
    EXPECT_NEAR(picture->GetColor().g, 0.5f, 0.02f);
    EXPECT_FLOAT_EQ(picture->GetColor().r, 1);
    Frames(20, 0.01);
    EXPECT_EQ(picture->GetColor(), Color::White());

    base->SetSlowed(3);
    base->FlashRed(0.08f, 0.03f, 0.12f, 1);
    Frames(30, 0.01);
    EXPECT_EQ(picture->GetColor(), ice);
}

TEST_F(Base, AStrongDriveBreaksTheIceSooner) {
    struct Case {
        float asked, power, needed;
    };
    for (const Case& c : {Case{3, 1, 2.2f}, Case{1, 2, 0.5f}, Case{10, 0, 5}}) {
        wheel->powerFactor = c.power;  // it was mounted after the castle had been built
        base->SetSlowed(c.asked);
        EXPECT_FLOAT_EQ(base->secondsNeededToBreakSlow, c.needed);
    }
}

TEST_F(Base, DrivingMeltsTheIce) {
    base->SetSlowed(1.3f);  // half a second
    Frames(100, 0.02);
    EXPECT_TRUE(base->isSlowed);
    movement->moveDirection = 1;
    Frames(20, 0.02);
    EXPECT_TRUE(base->isSlowed);
    Frames(10, 0.02);
    EXPECT_FALSE(base->isSlowed);
}

TEST_F(Base, TwoOfItsOwnTurnsMeltTheIce) {
    base->SetSlowed(3);
    for (PlayingSide side : {PlayingSide::Enemy, PlayingSide::Player, PlayingSide::Enemy})
        GlobalEvents::onTurnEnd(side);
    EXPECT_TRUE(base->isSlowed);
    GlobalEvents::onTurnEnd(PlayingSide::Player);
    EXPECT_FALSE(base->isSlowed);
}

}  // namespace
