/*
 * Pits whole castles against fixed results: one test cuts masks directly and compares fingerprints
 * with constants, the other plays a battle through scene objects and compares two runs with each
 * other. In the first, each blast is pressed into the standing mask, MaskParts separates what no
 * longer hangs together, and Composer paints the outcome. In the second, FallingPieces listens to
 * the castle's splits, lets new pieces fall and breaks the big ones further. Both need fixed seeds
 * and formulas, because a single changed mask byte or a different order of pieces changes the sum.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/destructible/composer.h"
#include "engine/destructible/destructible_renderer.h"
#include "engine/destructible/mask_parts.h"
#include "engine/destructible/stamp.h"
#include "engine/draw/camera.h"
#include "engine/draw/gpu.h"
#include "engine/object/frame.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/rigid_body.h"
#include "tests/engine/destructible/test_castle.h"

namespace {

// This is 64-bit FNV-1a: xor first, then multiply, with unsigned wrap-around. The order of bytes
// counts, and an empty vector gives the start value.
uint64_t Fingerprint(const std::vector<uint8_t>& bytes) {
    uint64_t hash = 14695981039346656037ull;
    for (uint8_t byte : bytes) hash = (hash ^ byte) * 1099511628211ull;
    return hash;
}

// Shoots a castle five times, shatters what breaks off, and leaves pictures to look at.
TEST(CastleBattle, LeavesTheSamePixelsInEveryBuild) {
    std::filesystem::create_directories("build/shots");
    TestCastle castle = BuildTestCastle();
    EXPECT_GT(castle.mask.SolidCount(), 5000);
    EXPECT_LT(castle.mask.SolidCount(), 9000);
    // An exact value, unlike the loose bounds above: any change to the blocks, to Bake or to Halve
    // that moves one byte of the mask shows up here.
    EXPECT_EQ(Fingerprint(castle.mask.Pixels()), 8349591153635688315u);
    Masked(castle.picture, castle.mask).SavePng("build/shots/castle_before.png");

    AlphaMask standing = castle.mask;
    std::vector<AlphaMask> loose;
    Image blast = BlastShape(128);
    const Vec2 hits[] = {{28, 42}, {36, 38}, {24, 30}, {92, 60}, {103, 57}};
    for (Vec2 hit : hits) {
        // Hits are in mask pixels. The turn comes from hit.x, so each hit bites with another side
        // of the ragged edge. Damage adds up in standing, while castle.mask stays whole.
        Stamp::At(blast, hit, {20, 20}, hit.x * 10).Press(standing, castle.mask);
        MaskParts islands = MaskParts::Islands(standing);
        for (int i = 0; i < int(islands.All().size()); ++i) {
            if (i == islands.Largest()) continue;
            MaskParts shards = MaskParts::Shards(islands.Extract(i, 3), 6, 7);
            for (int shard = 0; shard < int(shards.All().size()); ++shard) loose.push_back(shards.Extract(shard, 3));
        }
        // Only the largest island goes on to the next hit. It replaces standing after the others
        // have been extracted and shattered.
        standing = islands.Extract(islands.Largest(), 3);
    }
    uint64_t all = Fingerprint(standing.Pixels());
    // Multiplying by 31 before each addition makes the order of the loose pieces count, not just
    // their contents.
    for (const AlphaMask& piece : loose) all = all * 31 + Fingerprint(piece.Pixels());
    EXPECT_GE(loose.size(), 6u);
    EXPECT_EQ(all, 8975734397776863849u);

    Composer scene;
    std::vector<Image> pictures;
    // Sprites point to their pictures, so the vector must not move its elements while the scene is
    // filled. The extra place is for the standing castle.
    pictures.reserve(loose.size() + 1);
    Image sky(4, 4, {120, 186, 232});
    scene.Add(Composer::Sprite::At(sky, {512, 512}, {2000, 2000}));
    scene.Add(Composer::Sprite::At(pictures.emplace_back(Masked(castle.picture, standing)), {512, 512}, {1024, 1024}));
    for (size_t i = 0; i < loose.size(); ++i) {
        // Spreads the pieces by -45 to 45 sideways and 0 to 60 down, without random numbers. Piece
        // 1 gets 4 * 9 - 45 = -9 and 4 * -10 = -40.
        Vec2 flight{float(i * 37 % 11) * 9 - 45, float(i * 53 % 7) * -10};
        scene.Add(Composer::Sprite::At(pictures.emplace_back(Masked(castle.picture, loose[i])), Vec2{512, 512} + flight,
                                       {1024, 1024}, float(i * 29 % 9) - 4));
    }
    scene.Bake({0, 0, 1024, 1024}, 1024, 1024).SavePng("build/shots/castle_after.png");
}

// What breaks off falls, and shatters if it is large.
struct FallingPieces : Component {
    void Watch(DestructibleSprite& castle) { castle.split.Add(this, &FallingPieces::Fall); }
    void Fall(const DestructibleSprite::Pieces& pieces) {
        // The first entry is the sprite that was cut and stays, so only the entries after it are
        // new.
        for (size_t i = 1; i < pieces.size(); ++i) {
            Ref<RigidBody> body = pieces[i]->Get<RigidBody>();
            // Pieces copy the body they broke from. Those of the kinematic castle pass here, while
            // shards of an already falling piece are dynamic and are left alone, which ends the
            // chain of shattering.
            if (!body->IsKinematic()) continue;
            body->SetType(RigidBody::Type::Dynamic);
            body->Push({float(i % 3) - 1, 2});
            body->SetSpin(float(i * 37 % 80) - 40);
            if (pieces[i]->SolidCount() < 300) continue;
            Watch(*pieces[i]);
            // The type was set before this, so the shards are copied from a dynamic body. The
            // solid count serves as seed, which gives the same shards in each run.
            pieces[i]->Shatter(6, uint32_t(pieces[i]->SolidCount()));
        }
    }
};

// A battle with everything in it. Gives a fingerprint of all masks and places at its end.
uint64_t PlayBattle(const char* shot) {
    auto castle = SceneObject::Create("castle")->Add<DestructibleSprite>();
    castle->Object()->Add<RigidBody>()->SetType(RigidBody::Type::Kinematic);
    castle->Object()->Add<DestructibleRenderer>();
    castle->SetPicture(std::make_shared<Image>(BuildTestCastle().picture), {-7, 0, 14, 14});
    auto ground = SceneObject::Create("ground")->Add<BoxCollider>();
    ground->SetBox({0, -1}, {60, 2});
    // Must listen before the first shot, or the pieces of that shot would stay kinematic and hang
    // in the air.
    SceneObject::Create("rules")->Add<FallingPieces>()->Watch(*castle);
    auto camera = SceneObject::Create("camera")->Add<Camera>();
    camera->Place().SetPosition({0, 6.5f});
    camera->size = 7.5f;
    camera->background = Color::Hex(0x86C5EE);

    auto blast = std::make_shared<Image>(BlastShape(128));
    for (Vec2 hit : {Vec2{-4, 4.6f}, Vec2{-3.1f, 4.1f}, Vec2{-4.4f, 3.3f}, Vec2{3, 6.5f}, Vec2{4.3f, 6.2f}}) {
        castle->Press(blast, hit, {2.4f, 2.4f}, hit.x * 40);
        // Nine steps of 0.02 give 0.18 seconds between shots, so later shots meet a world in which
        // pieces already move.
        for (int i = 0; i < 9; ++i) Frame::Run(0.02);
    }
    camera->Draw();
    if (Gpu::IsThere()) Gpu::Capture().SavePng(shot);

    uint64_t all = 0;
    for (auto& piece : SceneObject::FindAll<DestructibleSprite>()) {
        Vec3 place = piece->Place().Position();
        // Places count in steps of 1/10000, cut toward zero. The factor 7 keeps x and y apart:
        // (1.5, 2) adds 15000 * 7 + 20000 = 125000.
        all = all * 31 + Fingerprint(piece->Mask().Pixels()) +
              uint64_t(int64_t(place.x * 1e4f) * 7 + int64_t(place.y * 1e4f));
    }
    EXPECT_GE(SceneObject::FindAll<DestructibleSprite>().size(), 8u);
    Frame::Reset();
    return all;
}

// The first battle has to run before Gpu::Start. Equal sums mean that drawing has no influence on
// masks or places.
TEST(CastleBattle, EndsTheSameWithAndWithoutAScreen) {
    uint64_t unseen = PlayBattle("");
    Gpu::Start(Gpu::Mode::Offscreen, {1280, 800});
    uint64_t seen = PlayBattle("build/shots/castle_battle.png");
    EXPECT_EQ(unseen, seen);
    Gpu::Stop();
}

}  // namespace
