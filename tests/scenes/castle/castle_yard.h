#pragma once
#include "engine/data/paths.h"
#include "engine/object/frame.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_building_blocks.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/castle/damage/sprite_merger_test.h"
#include "scenes/castle/castle_art.h"
#include "scenes/castle/castle_rig.h"

// Real castles without the rest of the game, to be looked at and to be shot at.
class CastleYard {
public:
    CastleYard() {
        AddCastleArt(*Catalogue<CastleBuildElements>());
        AddCastleArt(*Catalogue<CastleBuildingBlocks>());
    }

    static CastleGrid Grown(int blocks, int level) {
        CastleGrid grid = CastleGrid::NewGame();
        while (int(grid.Blocks().size()) < blocks) grid.Set(grid.WhereCanAdd().back(), 1);
        for (CastleGrid::Cell cell : grid.Blocks()) grid.Set(cell, level);
        return grid;
    }

    static Ref<CastleManager> Build(Vec2 place, const CastleGrid& grid, PlayingSide side = PlayingSide::Player) {
        auto castle = AddCastleRig(side, place);
        castle->castleMaker->InitRefs();
        castle->castleMaker->grid = grid;
        castle->castleMaker->Build(true, false);
        return castle;
    }

    static void Bake(const Ref<CastleManager>& castle) {
        castle->castleMaker->TriggerBuildCastleDestructible();
        const auto baker = castle->castleMaker->GetInChildren<SpriteMergerTest>();
        while (!baker->IsBaked()) Frame::Run(1 / 64.);
        Frame::Run(1 / 64.);
    }

    // A blast at a place in the space of the castle.
    static void Hit(const Ref<CastleManager>& castle, Vec2 place, Vec2 size, float angle = 0) {
        static const auto shape =
            std::make_shared<Image>(*Image::LoadPng(Paths::Built() / "art/parts/effects/dot.png"));
        Press(castle, shape, place, size, angle);
    }
    static void Slit(const Ref<CastleManager>& castle, Vec2 place, Vec2 size) {
        static const auto shape = std::make_shared<Image>(4, 4, Color32{255, 255, 255, 255});
        Press(castle, shape, place, size, 0);
    }

    static int StandingPixels(const Ref<CastleManager>& castle) {
        int pixels = 0;
        for (const auto& piece : castle->StandingPieces()) pixels += piece->GetPixelsCount();
        return pixels;
    }

private:
    template <class T>
    static Ref<T> Catalogue() {
        auto catalogue = SceneObject::Create("Catalogue")->Add<T>();
        catalogue->Init();
        return catalogue;
    }
    static void Press(const Ref<CastleManager>& castle, const std::shared_ptr<const Image>& shape, Vec2 place,
                      Vec2 size, float angle) {
        for (const auto& piece : castle->StandingPieces())
            piece->Get<DestructibleSprite>()->Press(shape, castle->Place().ToWorld(place).XY(), size, angle);
    }
};
