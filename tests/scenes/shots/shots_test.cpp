// Shots from the pull to the hole in the wall.
#include "tests/scenes/shots/firing_range.h"

#include <gmock/gmock.h>

#include "combat/confusion.h"

namespace {

class Shots : public FiringRange {};

TEST_F(Shots, AreAimedLikeWithASlingshot) {
    AddSoldier("Wrecker");
    Pull({-210, -120});
    Play(0.5);
    KeepShot("shot_aim");
    EXPECT_GT(aim->shootForce, 15);
}

struct Kind {
    const char* unit;
    Vec2 pull;
    double seconds;  // until it can be seen well
};
class EveryKind : public Shots, public testing::WithParamInterface<Kind> {};
INSTANTIATE_TEST_SUITE_P(All, EveryKind,
                         testing::Values(Kind{"Wrecker", {-150, -90}, 0.9}, Kind{"Scout", {-150, -90}, 1},
                                         Kind{"Bomber", {-150, -90}, 0.9}, Kind{"Crow", {-150, -90}, 1.2},
                                         Kind{"Breacher", {-150, -90}, 0.9}, Kind{"Poisoneer", {-150, -90}, 0.9},
                                         Kind{"Barrager", {-150, -90}, 0.9}, Kind{"Burrower", {-150, -90}, 0.9},
                                         Kind{"Saxton", {-190, -90}, 0.9}, Kind{"Vulcany", {-150, -90}, 1.1},
                                         Kind{"Confuser", {-150, -90}, 0.9}, Kind{"Sniper", {-150, -60}, 0.6}),
                         [](auto& kind) { return kind.param.unit; });

TEST_P(EveryKind, FliesAndStrikes) {
    const int whole = CastleYard::StandingPixels(battle->castles[1]);
    Fire(GetParam().unit, GetParam().pull);
    Play(GetParam().seconds);
    KeepShot(std::string("shot_") + GetParam().unit + "_flight");
    EXPECT_FALSE(battle->projectiles.empty());
    for (int i = 0; i < 100 && battle->projectilesAmount > 0; ++i) Play(0.1);
    Play(0.15);
    KeepShot(std::string("shot_") + GetParam().unit + "_hit");
    EXPECT_EQ(battle->projectilesAmount, 0);
    EXPECT_TRUE(battle->projectiles.empty());
    EXPECT_LT(CastleYard::StandingPixels(battle->castles[1]), whole);
}

}  // namespace
