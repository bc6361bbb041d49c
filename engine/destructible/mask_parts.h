#pragma once
#include <cstdint>
#include <vector>

#include "engine/destructible/alpha_mask.h"
#include "engine/destructible/pixel_rect.h"

// The solid pixels of a mask, sorted into parts that hold together. Pixels that only touch
// at a corner don't.
class MaskParts {
public:
    // What a cut has left: islands without a bridge between them.
    static MaskParts Islands(const AlphaMask& mask);
    // Shatters the mask into cells around as many chance points. The same seed gives the
    // same cells; one that lies on both sides of a hole counts as two parts.
    static MaskParts Shards(const AlphaMask& mask, int cells, uint32_t seed);

    struct Part {
        int solidCount = 0;
        PixelRect bounds;
    };
    const std::vector<Part>& All() const { return parts; }
    // The one with the most pixels; of equal ones the one that begins lowest, then leftmost.
    int Largest() const;

    // The part alone, in a mask of the same size. The soft edge around it, up to `feather`
    // pixels wide, goes with the nearest part; where two parts break apart both get a soft
    // edge of their own. No solid pixel is lost or doubled.
    AlphaMask Extract(int part, int feather) const;

private:
    struct Run {
        int start, end, y, cell;
        int first;  // leads to the first run of its part
    };

    MaskParts(const AlphaMask& mask, const std::vector<int>& cellOf);
    void FindRuns(int y, std::vector<int>& row);
    void JoinRuns(const std::vector<int>& below, const std::vector<int>& row);
    int FirstOf(int run);
    void NumberParts();
    int CellAt(int x, int y) const { return cellOf.empty() ? 0 : cellOf[size_t(mask.IndexOf(x, y))]; }
    int PartAt(int x, int y) const;
    int NearestPart(int x, int y, int reach) const;
    int OwnOpacityAround(int part, int x, int y) const;

    static constexpr int None = -1;

    const AlphaMask mask;
    std::vector<int> cellOf;  // for each pixel; empty if there is but one
    std::vector<int> partOf;  // for each pixel
    std::vector<Run> runs;
    std::vector<Part> parts;
};

// How many cells a piece breaks into, if each solid pixel of the full-size picture adds
// `perPixel`, and there are at most `most`.
int ShardCount(const AlphaMask& mask, float perPixel, int most);
