#pragma once
#include <vector>

#include "engine/draw/likeness.h"
#include "engine/math/rect.h"

// What each part of a picture shows, as numbers. Where they have stayed the same, nothing has to be drawn anew. All
// areas are in pixels, and rows count as they lie in memory.
class PictureTiles {
public:
    explicit PictureTiles(Vec2 pixels = {});

    Vec2 Size() const { return size; }

    // Something lies over all that has been told so far.
    void Cover(Rect area, Likeness likeness);
    // It is another picture, of which this much is seen, from the area's first corner to the opposite one.
    void Cover(Rect area, Likeness likeness, const PictureTiles& picture, Vec2 from, Vec2 to);

    // Whole tiles, in few rectangles.
    std::vector<Rect> ChangedSince(const PictureTiles& before) const;

private:
    // As drivers cut a picture where the main processor draws: one that is covered whole costs least.
    static constexpr int Side = 64;

    // Calls back with each tile in the area, and where it lies.
    template <class Call>
    void Visit(Rect area, Call call) const;

    Vec2 size;
    int columns, rows;
    std::vector<Likeness> tiles;
};
