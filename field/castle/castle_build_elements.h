#pragma once
#include <memory>
#include <vector>

#include "core/mono_singleton.h"

struct Sprite;

enum class WallType { wall, tower, topper, none };
enum class AttachDirection { left, right, up, down };

// One kind of block, drawn for each level, with the sides on which it joins its neighbours: it shows no rim there.
struct CastleElement {
    std::vector<std::shared_ptr<const Sprite>> spritesTemp;
    WallType type = WallType::wall;
    std::vector<AttachDirection> attachDirections;
};

// The pictures of a castle's blocks, towers, roofs and windows. All lists hold one picture per level, from 1 on; the
// length of `roofs` is the number of levels there are.
class CastleBuildElements : public MonoSingleton<CastleBuildElements> {
public:
    using Pictures = std::vector<std::shared_ptr<const Sprite>>;

    std::vector<CastleElement> elements;
    Pictures roofs, roofsEnemy;
    Pictures window, smallWindow;
    Pictures towers, specialToppers;
    Pictures wallDecor;  // hangs on some of the plain walls
    std::shared_ptr<const Sprite> door, scafolding;

    // Also where no scene has filled the catalogue.
    static int Levels();
    // A level out of range gives the nearest one; none when the list is empty.
    static std::shared_ptr<const Sprite> At(const Pictures& pictures, int index);

    // The directions may come in any order. What was never drawn is logged, and the block with the most similar
    // sides takes its place.
    std::shared_ptr<const Sprite> GetSpriteElement(const std::vector<AttachDirection>& attachDirections,
                                                   WallType wallType, int upgradeIndex) const;

protected:
    void OnInitialized() override {}
};
