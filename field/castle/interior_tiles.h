#pragma once
#include <memory>
#include <vector>

#include "engine/object/scene_object.h"

struct Sprite;

// The wallpaper behind a castle's blocks: many small tiles, each with a picture that fits its neighbours, so that the
// rooms of all blocks join into one.
class InteriorTiles {
public:
    // Named by the open sides; EC is an outer corner, C an inner one.
    enum class InteriorPieces {
        // clang-format off
        left, top, bottom, right,
        topLeftEC, topRightEC, bottomLeftEC, bottomRightEC,
        topLeftC, topRightC, bottomLeftC, bottomRightC,
        full
        // clang-format on
    };
    struct PieceData {
        InteriorPieces pieceType;
        std::shared_ptr<const Sprite> sprite;
    };

    using Grid = std::vector<std::vector<Ref<SceneObject>>>;  // by column, then row

    // The smallest distance between two different coordinates, or -1.
    static float DetectStep(std::vector<float> coords, float tolerance);
    static Grid BuildGridAuto(const std::vector<Ref<SceneObject>>& pieces, float tolerance = 0.001f);

    explicit InteriorTiles(Grid tiles) : interiorGrid(std::move(tiles)) {}
    bool Filled(int x, int y) const;
    InteriorPieces Classify(int x, int y) const;
    void Paint(const std::vector<PieceData>& sprites) const;

private:
    Grid interiorGrid;
};
