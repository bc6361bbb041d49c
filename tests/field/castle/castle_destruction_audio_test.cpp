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
        hooks = AddWall();
        wall = hooks->Get<DestructibleSprite>();
        hooks->Crumble().Add(listener, {[this](float intensity) { crumbles.push_back(intensity); }});
        hooks->Split().Add(listener, {[this](int count, int pixels) { pieces += count, pixelsOfPieces += pixels; }});
    }
    static Ref<CastleDestructionAudioHooks> AddWall() {
        auto object = SceneObject::Create("Wall");
        object->Add<DestructibleSprite>()->SetPicture(std::make_shared<Image>(100, 20, Color32{255, 255, 255, 255}),
                                                      {0, 0, 10, 2}, 0);
        return object->Add<CastleDestructionAudioHooks>();
    }
    static void Press(const Ref<DestructibleSprite>& part, float x, float width, Stamp::Mode mode = Stamp::Mode::Cut) {
        part->Press(std::make_shared<Image>(8, 8, Color32{255, 255, 255, 255}), {x, 1}, {width, 10}, 0, mode);
    }

    Ref<SceneObject> listener = SceneObject::Create("Listener");
    Ref<CastleDestructionAudioHooks> hooks;
    Ref<DestructibleSprite> wall;
    std::vector<float> crumbles;
    int pieces = 0, pixelsOfPieces = 0;
};

TEST_F(CastleDestructionAudio, AddsUpWhatAllPiecesLose) {
    Press(wall, 6, 1);  // it falls in two
    Frames(1, 0.01);
    EXPECT_EQ(crumbles, std::vector<float>{1 / 3.f});
    EXPECT_EQ(pieces, 2);
    EXPECT_EQ(pixelsOfPieces, wall->WholeSolidCount() - 200);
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

TEST_F(CastleDestructionAudio, IsHeardOfOneCastleOrOfAll) {
    const auto other = AddWall();
    std::vector<std::string> castles;
    CastleDestructionAudioHooks::GlobalCrumble.Add(
        listener, {[&](const std::string& castle, float) { castles.push_back(castle); }});
    Press(other->Get<DestructibleSprite>(), 6, 1);
    Frames(1, 0.01);
    EXPECT_EQ(castles, std::vector{other->GroupId()});
    EXPECT_NE(other->GroupId(), hooks->GroupId());
    EXPECT_TRUE(crumbles.empty());

    Vec2 hit;
    other->Impact().Add(listener, {[&](Vec2 at, float) { hit = at; }});
    for (const auto& piece : SceneObject::FindAll<CastleDestructionAudioHooks>())
        if (piece != other) piece->ReportImpact({3, 4}, 5);
    EXPECT_EQ(hit, Vec2(3, 4)) << "of the piece that broke off";
}

TEST_F(CastleDestructionAudio, IsExplainedToWhoeverTunesIt) {
    auto decider = listener->Add<CastleDestructionCrumbleDecider>();
    std::string log;
    auto former = Log::Listen([&](Log::Level, std::string_view line) { log += std::string(line) + "\n"; });
    *CastleDestructionCrumbleDecider::enablePrints = *CastleDestructionAudioHooks::enableDebugLogs = true;
    Press(wall, 6, 1);
    Frames(20, 0.01);
    EXPECT_NE(log.find(">>> PLAY_CRUMBLE calls=1 intensity=0.33"), std::string::npos) << log;
    EXPECT_NE(log.find("play medium crumble | plays=1 boosted=0.49 avg=0.33 events=1 splitPieces=2"), std::string::npos)
        << log;

    const struct {
        Ref<CastleDestructionAudioHooks> hooks;
        bool listensToAll, isHeard;
    } cases[] = {{hooks, false, true}, {AddWall(), true, false}, {nullptr, true, true}, {nullptr, false, false}};
    for (const auto& c : cases) {
        log.clear();
        decider->hooks = c.hooks;
        decider->listenToGlobalEvents = c.listensToAll;
        CastleDestructionAudioHooks::GlobalCrumble(hooks->GroupId(), 1);
        Frames(20, 0.01);
        EXPECT_EQ(log.find("play big crumble") != std::string::npos, c.isHeard) << &c - cases;
    }
    Log::Listen(former);
    RestartProcess();
}

}  // namespace
