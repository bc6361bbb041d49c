/*
 * Shows a castle as separate sprites, then composes the same pieces into one destructible picture
 * whose solid pixels are its health. Build fills the list of pieces that Bake reads, so Build has
 * to come first. After Bake, each split of the walls arrives in DropLooseParts, which lets the
 * loose parts fall, breaks the larger ones up and removes them after a while.
 */
#include "castle/castle.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/destructible/composer.h"
#include "engine/destructible/destructible_renderer.h"
#include "engine/draw/renderers.h"
#include "engine/physics/rigid_body.h"

namespace {

constexpr float outlineScale = 1.015f;
constexpr int outlineOrder = -8;
constexpr int looseOrder = 5;

constexpr int bakedPixels = 1024;
constexpr float crumbs = 0.015f;  // the share of the walls that no longer counts as a castle
// Counted in solid pixels, like the size of a shard below.
constexpr int smallestToShatter = 300;
constexpr int pixelsPerShard = 150;
constexpr double secondsToFall = 2.5;

}  // namespace

// Removes both the blocks and the baked walls, so it can also be called on a castle that has been
// through a battle.
void Castle::Build(const CastleGrid& grid, CastleSide side) {
    if (blocks) Destroy(blocks);
    if (walls) Destroy(walls->Object());
    blocks = SceneObject::Create("Blocks", Object());
    pieces = CastleLayout(grid, side).pieces;
    for (const CastleLayout::Piece& piece : pieces) Show(piece);
}

void Castle::Show(const CastleLayout::Piece& piece) {
    const auto add = [&](float scale, int order, Color color) {
        auto picture = SceneObject::Create(piece.sprite, blocks)->Add<SpriteRenderer>();
        picture->SetSprite(Sprite::Find(piece.sprite));
        picture->SetColor(color);
        picture->order = order;
        picture->Place().SetLocalPosition(piece.position);
        picture->Place().SetLocalScale({scale, scale, 1});
    };
    add(piece.scale, piece.order, Color::White());
    // The copy is 1.5% larger and lies at order -8, behind all the pieces, so only a thin black
    // rim of it shows around the castle.
    if (piece.outlined) add(piece.scale * outlineScale, outlineOrder, Color::Black());
}

void Castle::Bake() {
    std::map<std::string, Image> pictures;
    Composer composer;
    for (const CastleLayout::Piece& piece : pieces) {
        // Many pieces share a picture, so each file is loaded just once per bake.
        if (!pictures.contains(piece.sprite)) {
            auto picture = Image::LoadPng(Paths::Built() / "art/parts" / (piece.sprite + ".png"));
            if (!picture) Log::Error("Castle: the picture is missing: " + piece.sprite);
            // A missing picture is logged and replaced by a single pixel, so that the rest of the
            // castle still gets baked.
            pictures[piece.sprite] = picture.value_or(Image(1, 1));
        }
        const Vec2 size = Sprite::Find(piece.sprite)->Size() * piece.scale;
        auto sprite = Composer::Sprite::At(pictures[piece.sprite], piece.position, size);
        sprite.order = piece.order;
        composer.Add(sprite);
        if (!piece.outlined) continue;
        sprite = Composer::Sprite::At(pictures[piece.sprite], piece.position, size * outlineScale);
        sprite.order = outlineOrder;
        sprite.tint = Color::Black();
        composer.Add(sprite);
    }
    const Rect bounds = composer.Bounds();
    const float side = std::max(bounds.width, bounds.height);
    // The frame is square because the baked picture is; otherwise the castle would be sampled more
    // finely one way than the other. Bounds 5 wide and 7 high give a side of 7, with one spare
    // unit at the left and right.
    const Rect frame{bounds.Centre().x - side / 2, bounds.y, side, side};

    Destroy(blocks);
    walls = SceneObject::Create("Walls", Object())->Add<DestructibleSprite>();
    // Kinematic, so the standing walls don't fall; only the parts that break off become dynamic.
    walls->Object()->Add<RigidBody>()->SetType(RigidBody::Type::Kinematic);
    walls->Object()->Add<DestructibleRenderer>();
    walls->SetPicture(std::make_shared<Image>(composer.Bake(frame, bakedPixels, bakedPixels)), frame);
    walls->split.Add(this, &Castle::DropLooseParts);
}

// Takes the crumbs off the standing share and stretches the rest back to 0 to 1. With half the
// pixels left it is (0.5 - 0.015) / 0.985, about 0.49; at 1.5% or less it is 0. The early return
// also keeps a picture without solid pixels from dividing by zero.
float Castle::Health() const {
    if (!walls || walls->WholeSolidCount() == 0) return 1;
    const float whole = float(walls->WholeSolidCount());
    return std::clamp((float(walls->SolidCount()) / whole - crumbs) / (1 - crumbs), 0.f, 1.f);
}

// Rounds to whole percents, so a health below 0.005 is enough. That is reached when a little under
// 2% of the pixels stand.
bool Castle::IsDestroyed() const { return std::lround(Health() * 100) == 0; }

void Castle::DropLooseParts(const DestructibleSprite::Pieces& parts) {
    // Entry 0 is skipped, so it keeps its parent, its body type and its place in the castle.
    for (size_t i = 1; i < parts.size(); ++i) {
        const Ref<DestructibleSprite>& part = parts[i];
        part->Object()->SetParent(nullptr);
        part->Object()->Get<RigidBody>()->SetType(RigidBody::Type::Dynamic);
        part->Object()->Get<DestructibleRenderer>()->order = looseOrder;
        DestroyAfter(part->Object(), secondsToFall);
        if (part->SolidCount() < smallestToShatter) continue;
        // The handler is added before Shatter, so that the split which that call causes finds it.
        // One shard comes per 150 pixels, within 2 to 14: 900 pixels give 6, and from 2100 on it
        // stays at 14.
        part->split.Add(this, &Castle::DropShards);
        part->Shatter(std::clamp(part->SolidCount() / pixelsPerShard, 2, 14), uint32_t(part->SolidCount()));
    }
}

// Shards only get a time to live. They aren't shattered again, which ends the chain.
void Castle::DropShards(const DestructibleSprite::Pieces& parts) {
    for (size_t i = 1; i < parts.size(); ++i) DestroyAfter(parts[i]->Object(), secondsToFall);
}
