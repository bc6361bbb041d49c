#pragma once
#include <memory>
#include <vector>

#include "core/mono_singleton.h"
#include "field/castle/interior_tiles.h"

class Material;
struct Sprite;

// What every castle stands on and what it is like inside: the base, the frost over it, and the room behind a block.
class CastleBuildingBlocks : public MonoSingleton<CastleBuildingBlocks> {
public:
    using Picture = std::shared_ptr<const Sprite>;

    std::shared_ptr<Material> customMaterial;  // of the dark outlines
    Picture leftBottom, leftBottomSpecial, centerBottom, rightBottom, rightBottomSpecial;
    std::vector<InteriorTiles::PieceData> interiorSprites;
    Ref<SceneObject> fullInterior;  // a template: sixteen tiles and the place of one unit
    Picture freezeMiddle, freezeLeft, freezeRight;

protected:
    void OnInitialized() override {}
};
