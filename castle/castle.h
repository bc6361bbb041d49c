#pragma once

#include "castle/castle_layout.h"
#include "engine/destructible/destructible_sprite.h"

// A castle in the world. In the menu it is a set of blocks that is built anew after every change; for a battle they
// are baked into one picture, which can be shot to pieces. What is still standing then is its health.
class Castle : public Component {
public:
    void Build(const CastleGrid& grid, CastleSide side);
    // Call it after Build. The blocks give way to the picture.
    void Bake();

    // From 1 to 0. A castle of which only crumbs are left counts as destroyed; one that isn't baked is whole.
    float Health() const;
    bool IsDestroyed() const;

    // None until the castle is baked.
    Ref<DestructibleSprite> Walls() const { return walls; }

private:
    void Show(const CastleLayout::Piece& piece);
    void DropLooseParts(const DestructibleSprite::Pieces& parts);
    void DropShards(const DestructibleSprite::Pieces& parts);

    std::vector<CastleLayout::Piece> pieces;
    Ref<SceneObject> blocks;
    Ref<DestructibleSprite> walls;
};
