#include "field/castle/interior_tiles.h"

#include <algorithm>
#include <array>
#include <set>

#include "engine/base/log.h"
#include "engine/draw/renderers.h"
#include "engine/math/numbers.h"

namespace {

// The lines that tiles stand on, along one axis.
struct Lattice {
    float first = 0, step = 1;

    explicit Lattice(const std::vector<float>& coords, float tolerance)
        : first(*std::min_element(coords.begin(), coords.end())), step(InteriorTiles::DetectStep(coords, tolerance)) {}
    int LineOf(float coord) const { return RoundToInt((coord - first) / step); }
};

constexpr std::array names{"left",        "top",          "bottom",        "right",    "topLeftEC",
                           "topRightEC",  "bottomLeftEC", "bottomRightEC", "topLeftC", "topRightC",
                           "bottomLeftC", "bottomRightC", "full"};

}  // namespace

float InteriorTiles::DetectStep(std::vector<float> coords, float tolerance) {
    for (float& coord : coords) coord = Round(coord / tolerance) * tolerance;
    const std::set<float> lines(coords.begin(), coords.end());
    float least = -1;
    for (auto line = lines.begin(); line != lines.end() && std::next(line) != lines.end(); ++line) {
        const float step = *std::next(line) - *line;
        if (step > tolerance && (least < 0 || step < least)) least = step;
    }
    return least;
}

InteriorTiles::Grid InteriorTiles::BuildGridAuto(const std::vector<Ref<SceneObject>>& pieces, float tolerance) {
    if (pieces.empty()) return {};
    std::vector<float> xs, ys;
    for (const auto& piece : pieces) {
        xs.push_back(piece->transform.Position().x);
        ys.push_back(piece->transform.Position().y);
    }
    Lattice columns(xs, tolerance), rows(ys, tolerance);
    if (columns.step <= 0 || rows.step <= 0) {
        Log::Warning("Couldn’t detect grid spacing (all pieces share the same coordinate?). Falling back to 1 unit.");
        columns.step = rows.step = 1;
    }
    const int width = columns.LineOf(*std::max_element(xs.begin(), xs.end())) + 1;
    const int height = rows.LineOf(*std::max_element(ys.begin(), ys.end())) + 1;
    Grid grid;
    grid.resize(size_t(width), std::vector<Ref<SceneObject>>(size_t(height), nullptr));
    for (size_t i = 0; i < pieces.size(); ++i)
        grid[size_t(columns.LineOf(xs[i]))][size_t(rows.LineOf(ys[i]))] = pieces[i];
    return grid;
}

bool InteriorTiles::Filled(int x, int y) const {
    if (x < 0 || y < 0 || x >= int(interiorGrid.size()) || y >= int(interiorGrid.front().size())) return false;
    return bool(interiorGrid[size_t(x)][size_t(y)]);
}

InteriorTiles::InteriorPieces InteriorTiles::Classify(int x, int y) const {
    using enum InteriorPieces;
    const bool isLeft = Filled(x - 1, y), isRight = Filled(x + 1, y), isUp = Filled(x, y + 1),
               isDown = Filled(x, y - 1);
    const int open = !isLeft + !isRight + !isUp + !isDown;
    if (open == 0) return full;
    if (open == 1) return !isLeft ? left : !isRight ? right : !isUp ? top : bottom;
    if (!isLeft && !isUp) return Filled(x - 1, y + 1) ? topLeftC : topLeftEC;
    if (!isRight && !isUp) return Filled(x + 1, y + 1) ? topRightC : topRightEC;
    if (!isLeft && !isDown) return Filled(x - 1, y - 1) ? bottomLeftC : bottomLeftEC;
    if (!isRight && !isDown) return Filled(x + 1, y - 1) ? bottomRightC : bottomRightEC;
    return full;
}

void InteriorTiles::Paint(const std::vector<PieceData>& sprites) const {
    std::map<InteriorPieces, std::shared_ptr<const Sprite>> byKind;
    for (const PieceData& data : sprites) byKind[data.pieceType] = data.sprite;
    for (int x = 0; x < int(interiorGrid.size()); ++x)
        for (int y = 0; y < int(interiorGrid.front().size()); ++y) {
            if (!Filled(x, y)) continue;
            const InteriorPieces kind = Classify(x, y);
            if (!byKind.contains(kind)) {
                Log::Warning(std::string("No sprite set for ") + names[size_t(kind)]);
                continue;
            }
            auto picture = interiorGrid[size_t(x)][size_t(y)]->Get<SpriteRenderer>();
            picture->SetColor(Color::White());
            picture->SetSprite(byKind[kind]);
        }
}
