#include "engine/input/input.h"

#include "tests/engine/object/world.h"

namespace {

using Phase = Touch::Phase;

class Inputs : public WorldTest {
protected:
    Inputs() { Input::Start(); }
};

TEST_F(Inputs, ATouchLivesThroughItsPhases) {
    Input::TellTouch(0, Phase::Began, {10, 10});
    EXPECT_FALSE(Input::IsHeld());  // not before the next frame
    Frames(1);
    EXPECT_TRUE(Input::IsPressed());
    Input::TellTouch(0, Phase::Moved, {15, 10});
    Input::TellTouch(0, Phase::Moved, {20, 12});
    Frames(1);
    EXPECT_FALSE(Input::IsPressed());
    EXPECT_EQ(Input::First()->moved, Vec2(10, 2));
    Frames(1);
    EXPECT_EQ(Input::First()->phase, Phase::Resting);
    Input::TellTouch(0, Phase::Ended, {20, 12});
    Frames(1);
    EXPECT_EQ(Input::First()->phase, Phase::Ended);
    EXPECT_FALSE(Input::IsHeld());
    Frames(1);
    EXPECT_EQ(Input::First(), nullptr);
}

TEST_F(Inputs, NoTapIsTooShort) {
    for (int tap = 0; tap < 2; ++tap) {
        Input::TellTouch(0, Phase::Began, {1, 1});
        Input::TellTouch(0, Phase::Ended, {1, 1});
    }
    std::vector<Phase> phases;
    for (int frame = 0; frame < 6; ++frame) {
        Frames(1);
        if (Input::First()) phases.push_back(Input::First()->phase);
    }
    EXPECT_EQ(phases, (std::vector{Phase::Began, Phase::Ended, Phase::Began, Phase::Ended}));
}

TEST_F(Inputs, KeysArePressedOnceAndHeldUntilLetGo) {
    Input::TellKey(Key('E'), true);
    Frames(1);
    EXPECT_TRUE(Input::IsPressed(Key('E')));
    Input::TellKey(Key('E'), true);  // the keyboard repeats it
    Frames(1);
    EXPECT_FALSE(Input::IsPressed(Key('E')));
    EXPECT_TRUE(Input::IsHeld(Key('E')));
    Input::TellKey(Key('E'), false);
    Frames(1);
    EXPECT_FALSE(Input::IsHeld(Key('E')));
}

}  // namespace
