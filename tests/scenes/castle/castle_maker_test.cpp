// Castles as the battle and the menu know them: built from a grid, measured, baked, shot at.
#include "field/castle/castle_maker.h"

#include <gmock/gmock.h>

#include "engine/draw/renderers.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/physics.h"
#include "field/battle/roster/spawn_point.h"
#include "field/castle/castle_bottom.h"
#include "field/castle/castle_upgrade_data.h"
#include "field/castle/room_decor.h"
#include "tests/engine/object/world.h"
#include "tests/scenes/castle/castle_yard.h"

namespace {

class BuiltCastle : public WorldTest {
protected:
    static Ref<SceneObject> AddSquare(const Ref<SceneObject>& parent, Vec2 place) {
        auto picture = SceneObject::Create("Square", parent)->Add<SpriteRenderer>();
        picture->SetSprite(Sprite::Find("castle/wall_left_right_up_down_1"));
        picture->Place().SetLocalPosition(place);
        return picture->Object();
    }

    CastleYard yard;
};

TEST_F(BuiltCastle, IsMeasuredByItsBounds) {
    auto castle = yard.Build({10, 2}, CastleGrid::NewGame());
    EXPECT_EQ(castle->castleMaker->bounds.size(), 18u);
    EXPECT_EQ(castle->GetMinMaxX(), Vec2(8.9f, 11.1f));
    EXPECT_EQ(castle->GetMinMaxY(), Vec2(1.5f, 5));
    EXPECT_FLOAT_EQ(castle->castleMaker->GetWorldWidth(), 3.2f);
    EXPECT_FLOAT_EQ(castle->castleMaker->GetWorldHeight(), 4.5f);
    EXPECT_EQ(castle->GetMinMaxXBottom(), Vec2(8.4f, 11.6f));

    // Bays hang above the ground.
    EXPECT_NEAR(yard.Build({0, 0}, yard.Grown(21, 1))->GetMinMaxXBottom().x, -3.1f, 1e-5f);
}

TEST_F(BuiltCastle, CanBeBuiltAgainAndAgain) {
    auto castle = yard.Build({0, 0}, yard.Grown(21, 2));
    auto& maker = *castle->castleMaker;
    const auto bottom = maker.castleBottomHolder->Get<CastleBottom>();
    maker.grid = yard.Grown(7, 1);
    for (int i = 0; i < 3; ++i) maker.Build(true, true);

    EXPECT_EQ(maker.castleBlocksAmount, 7);
    EXPECT_EQ(maker.spawnPoints.size(), 7u);
    EXPECT_EQ(castle->bottomChunkTransforms.size(), size_t(maker.wideAmount));
    EXPECT_EQ(maker.castleBottomHolder->GetAll<CastleBottom>().size(), 1u);
    EXPECT_EQ(maker.castleBottomHolder->Get<CastleBottom>(), bottom);
    EXPECT_EQ(maker.bottomCollider->Object()->tag, "CastleBottomPart");
}

TEST_F(BuiltCastle, HasAPlaceForAUnitInEveryBlock) {
    auto castle = yard.Build({0, 0}, yard.Grown(21, 1));
    std::vector<Vec2> cells;
    for (const auto& place : castle->castleMaker->spawnPoints) {
        cells.push_back(place->Get<SpawnPoint>()->index);
        EXPECT_GT(place->ChildCount(), 0) << "the first child holds the unit";
    }
    std::vector<Vec2> blocks;
    for (CastleGrid::Cell cell : castle->castleMaker->grid.Blocks()) blocks.push_back(cell.Point());
    EXPECT_EQ(cells, blocks);
}

// It may be built anew in the middle of a frame.
TEST_F(BuiltCastle, HasFurnishedRoomsAtOnce) {
    Ref<CastleManager> castle;
    SceneObject::Create("Builder")->Add<Component>()->After(0, [&] { castle = yard.Build({0, 0}, yard.Grown(21, 1)); });
    Frames(1, 0.001);
    for (const auto& room : castle->castleMaker->interiorHolder->Children())
        EXPECT_EQ(std::ranges::count_if(room->Get<RoomDecor>()->things, &SceneObject::IsActive, &Ref<SceneObject>::Get),
                  1);
}

TEST_F(BuiltCastle, BakesIntoAPictureInTheSamePlace) {
    auto root = SceneObject::Create("Root");
    auto target = SceneObject::Create("Target", root);
    target->transform.SetLocalPosition({0, -0.5f, 0});
    target->transform.SetLocalScale({1 / 3.f, 1 / 3.f, 1});
    auto walls = SceneObject::Create("Walls", root);
    for (Vec2 place : {Vec2{-0.5f, 0}, Vec2{0.5f, 0}, Vec2{-0.5f, 1}, Vec2{0.5f, 1}}) AddSquare(walls, place);
    auto baker = walls->Add<SpriteMergerTest>();
    baker->targetRoot = target;
    baker->CombineNow();
    while (!baker->IsBaked()) Frames(1);

    auto baked = target->Get<DestructibleSprite>();
    EXPECT_FLOAT_EQ(target->transform.Position().x, -0.5f);
    EXPECT_NEAR(baked->Frame().width, 6, 1e-4f);
    EXPECT_EQ(baked->SolidCount(), 128 * 128);
    const Rect bounds = target->Get<PolygonCollider>()->Bounds();
    constexpr float pixel = 2 / 128.f;
    EXPECT_NEAR(bounds.x, -1, pixel);
    EXPECT_NEAR(bounds.Max().x, 1, pixel);
    EXPECT_NEAR(bounds.y, -0.5f, pixel);
    EXPECT_NEAR(bounds.Max().y, 1.5f, pixel);

    baker->TearDownCombinedSprite();
    Frames(1);
    EXPECT_FALSE(baker->IsBaked());
    EXPECT_FALSE(target->Get<DestructibleSprite>());
    EXPECT_FALSE(target->Get<PolygonCollider>());
}

TEST_F(BuiltCastle, DropsWhatASlitSeparates) {
    auto castle = yard.Build({5, 3}, yard.Grown(21, 3));
    yard.Bake(castle);
    const int whole = yard.StandingPixels(castle);
    ASSERT_EQ(castle->StandingPieces().size(), 1u);

    yard.Slit(castle, {0, 1.7f}, {12, 0.12f});
    Frames(2);
    const int standing = yard.StandingPixels(castle);
    EXPECT_LT(standing, whole * 0.75f);
    EXPECT_GT(standing, whole * 0.3f);
    const auto shards = SceneObject::FindAll<CastleDesctructable>().size();
    EXPECT_GT(shards, 6u);
    const auto height = [] {
        float sum = 0;
        for (const auto& piece : SceneObject::FindAll<CastleDesctructable>())
            sum += piece->Get<PolygonCollider>()->Bounds().Centre().y;
        return sum;
    };
    const float before = height();
    Frames(30);
    EXPECT_EQ(SceneObject::FindAll<CastleDesctructable>().size(), shards) << "shards don't shatter again";
    EXPECT_LT(height(), before) << "they fly up";

    Frames(170);
    EXPECT_EQ(SceneObject::FindAll<CastleDesctructable>().size(), 1u);
    EXPECT_EQ(yard.StandingPixels(castle), standing);
}

TEST_F(BuiltCastle, CollapsesWhenItLosesItsFoot) {
    auto castle = yard.Build({0, 0}, yard.Grown(12, 2));
    yard.Bake(castle);
    yard.Slit(castle, {0, -0.3f}, {12, 0.5f});
    Frames(2);
    EXPECT_EQ(yard.StandingPixels(castle), 0);
    Frames(200);
    EXPECT_TRUE(SceneObject::FindAll<CastleDesctructable>().empty());
}

TEST_F(BuiltCastle, ShotsFindItsWallsItsBaseAndItsLevels) {
    auto castle = yard.Build({0, 0}, yard.Grown(12, 4), PlayingSide::Enemy);
    Frames(1);
    yard.Bake(castle);
    const auto walls = Physics::At({0, 1}, Layers::Mask({Layers::EnemyCastle}));
    ASSERT_TRUE(walls);
    EXPECT_TRUE(walls->GetInParents<DestructibleSprite>());
    EXPECT_EQ(Physics::At({0, 1}, Layers::Mask({Layers::PlayerCastle})), nullptr);
    const auto base = Physics::At({0, -0.8f}, Layers::Mask({Layers::EnemyCastle}));
    ASSERT_TRUE(base);
    EXPECT_EQ(base->Object()->tag, "CastleBottomPart");
    EXPECT_TRUE(base->GetInParents<CastleBottom>());
    const auto level = Physics::At({0.3f, 1}, Layers::Mask({Layers::CastleUpgradeData}));
    ASSERT_TRUE(level);
    EXPECT_EQ(level->Get<CastleUpgradeData>()->index, 3);
}

}  // namespace
