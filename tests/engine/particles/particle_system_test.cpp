#include "engine/particles/particle_system.h"

#include "tests/engine/object/world.h"

namespace {

class Particles : public WorldTest {
protected:
    Ref<ParticleSystem> system = SceneObject::Create("smoke")->Add<ParticleSystem>();
    Emitter& emitter = system->emitter;
};

TEST_F(Particles, ComeInBurstsAndStreamsUntilTheEndAndDie) {
    emitter.bursts = {{0, 5}, {0.5f, 3}};
    emitter.rate = 10;
    emitter.life = {2, 2};
    Frames(1);
    EXPECT_FALSE(system->IsAlive());
    system->Play();
    Frames(1);
    EXPECT_EQ(system->Particles().size(), 5u);
    Frames(80);
    EXPECT_EQ(system->Particles().size(), 18u);
    EXPECT_FALSE(system->IsPlaying());
    EXPECT_TRUE(system->IsAlive());
    Frames(130);
    EXPECT_FALSE(system->IsAlive());
}

TEST_F(Particles, ALoopRepeatsItsBurstsAndItsRateMayChange) {
    emitter.bursts = {{0, 1}};
    emitter.duration = 0.5f;
    emitter.isLooping = true;
    emitter.life = {100, 100};
    system->Play();
    Frames(64 * 2 - 1);
    EXPECT_EQ(system->Particles().size(), 4u);
    emitter.rate = 100;
    Frames(64 * 10);
    EXPECT_EQ(system->Particles().size(), size_t(emitter.mostParticles));
    system->StopAndClear();
    EXPECT_FALSE(system->IsAlive());
}

TEST_F(Particles, StayInTheWorldOrFollowTheirEmitter) {
    emitter.bursts = {{0, 1}};
    auto trail = SceneObject::Create("trail", Ref(system->Object()))->Add<ParticleSystem>();
    trail->emitter = emitter;
    trail->emitter.staysInWorld = false;
    system->Place().SetPosition({5, 5});
    system->Play();
    Frames(1);
    system->Place().SetPosition({9, 9});
    EXPECT_EQ(system->Particles()[0].position, Vec2(5, 5));
    EXPECT_EQ(trail->Particles()[0].position, Vec2(0, 0));
}

// The shared generator decides battles: effects must not touch it.
TEST_F(Particles, LeaveTheChanceOfTheGameAlone) {
    emitter.bursts = {{0, 100}};
    Random::Seed(7);
    float expected = Random::Value();
    Random::Seed(7);
    system->Play();
    Frames(2);
    EXPECT_EQ(Random::Value(), expected);
}

}  // namespace
