#include "field/castle/damage/castle_destruction_audio_hooks.h"
#include "field/castle/damage/castle_destruction_crumble_decider.h"
#include "tests/engine/object/world.h"

namespace {

using enum SoundTypeSecondary;

TEST(CastleDestructionCrumble, IsAsLoudAsWhatBreaks) {
    struct {
        float intensity;
        int pieces;
        SoundTypeSecondary sound;
        int plays;
    } const cases[] = {
        {1, 0, castleCrumbleBig, 2},   {1 / 3.f, 0, castleCrumbleSmall, 1}, {1 / 3.f, 3, castleCrumbleMedium, 2},
        {0, 2, castleCrumbleSmall, 1}, {0, 100, castleCrumbleMedium, 2},    {1, 100, castleCrumbleBig, 2},
    };
    for (const auto& c : cases) {
        const auto decision = CastleDestructionCrumbleDecider::Decide(c.intensity, c.pieces);
        EXPECT_EQ(decision.sound, c.sound) << c.intensity << " and " << c.pieces;
        EXPECT_EQ(decision.plays, c.plays) << c.intensity << " and " << c.pieces;
    }
}

class CastleDestructionAudio : public WorldTest {
protected:
    CastleDestructionAudio() {
        CastleDestructionAudioHooks::GlobalCrumble.Add(
            listener, std::function<void(float)>([this](float intensity) { crumbles.push_back(intensity); }));
        CastleDestructionAudioHooks::GlobalSplit.Add(listener,
                                                     std::function<void(int)>([this](int count) { pieces += count; }));
        auto object = SceneObject::Create("Wall");
        wall = object->Add<DestructibleSprite>();
        wall->SetPicture(std::make_shared<Image>(100, 20, Color32{255, 255, 255, 255}), {0, 0, 10, 2}, 0);
        object->Add<CastleDestructionAudioHooks>();
    }
    static void Press(const Ref<DestructibleSprite>& part, float x, float width, Stamp::Mode mode = Stamp::Mode::Cut) {
        part->Press(std::make_shared<Image>(8, 8, Color32{255, 255, 255, 255}), {x, 1}, {width, 10}, 0, mode);
    }

    Ref<SceneObject> listener = SceneObject::Create("Listener");
    Ref<DestructibleSprite> wall;
    std::vector<float> crumbles;
    int pieces = 0;
};

TEST_F(CastleDestructionAudio, AddsUpWhatAllPiecesLose) {
    Press(wall, 6, 1);  // it falls in two
    Frames(1, 0.01);
    EXPECT_EQ(crumbles, std::vector<float>{1 / 3.f});
    EXPECT_EQ(pieces, 2);
    for (const auto& part : SceneObject::FindAll<DestructibleSprite>()) Press(part, part == wall ? 2 : 8, 1.5f);
    Frames(2, 0.01);
    EXPECT_EQ(crumbles.size(), 1u) << "too soon after the last time";
    Frames(5, 0.01);
    EXPECT_EQ(crumbles.size(), 4u) << "600 pixels in one go";

    crumbles.clear();
    Press(wall, 2, 1, Stamp::Mode::Heal);
    Frames(10, 0.01);
    EXPECT_TRUE(crumbles.empty()) << "what is built anew doesn't crumble";
}

}  // namespace
