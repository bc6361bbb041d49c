#include "engine/ui/ui_particles.h"

#include "tests/engine/object/world.h"

namespace {

class Flights : public WorldTest {
protected:
    Flights() {
        auto purse = SceneObject::Create("purse")->Add<UiRect>();
        coins = SceneObject::Create("coins")->Add<UiRect>()->Object()->Add<UiParticles>();
        coins->target = purse;
        coins->onFirstArrived.Add(coins, [this] { ++first; });
        coins->onArrived.Add(coins, [this] { ++each; });
        coins->onLastArrived.Add(coins, [this] { ++last; });
    }
    Ref<UiParticles> coins;
    int first = 0, each = 0, last = 0;
};

TEST_F(Flights, TellOfTheFirstOfEachAndOfTheLastLanding) {
    coins->Play();
    Frames(60);
    EXPECT_EQ(last, 0);
    Frames(60);
    EXPECT_EQ(std::tuple(first, each, last), std::tuple(1, 10, 1));
    EXPECT_FALSE(coins->IsFlying());
}

TEST_F(Flights, WaitForTheGamesClockUnlessToldOtherwise) {
    Time::SetScale(0);
    coins->Play();
    Frames(200);
    EXPECT_EQ(each, 0);
    coins->usesRealTime = true;
    Frames(200);
    EXPECT_EQ(each, 10);
}

TEST_F(Flights, MayEndInTheirOwnDestruction) {
    coins->onFirstArrived.Add(coins, [this] { Destroy(Ref<SceneObject>(coins->Object())); });
    coins->Play();
    Frames(200);
    EXPECT_EQ(std::tuple(first, each, last), std::tuple(1, 0, 0));
}

}  // namespace
