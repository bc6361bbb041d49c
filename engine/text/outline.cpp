#include "engine/text/outline.h"

#include <algorithm>
#include <cmath>

namespace {

// So many straight pieces stay within a fifteenth of a pixel of a curve. `bend` is how far
// its middle points stand away from an even spread, `weight` how much that counts.
int PiecesFor(Vec2 bend, float weight) {
    return std::clamp(int(std::ceil(std::sqrt(bend.Length() * weight * 15))), 1, 32);
}

// Four pixels of a row, reckoned with at once: a page of Chinese must not stall a frame.
struct Four {
    using Floats [[gnu::vector_size(16)]] = float;
    Floats squares;
};

// Squared distances of pixels to the nearest piece.
class Distances {
public:
    Distances(int width, int height, float reach)
        : reach(reach), width(width), height(height), stride((width + 3) / 4), fours(size_t(stride * height)) {
        for (Four& four : fours) four.squares = Four::Floats{} + reach * reach;
    }

    // Only pixels within reach can come nearer. Coordinates are those of pixel centres.
    void Add(Vec2 from, Vec2 to) {
        auto [left, right] = std::minmax(from.x, to.x);
        auto [bottom, top] = std::minmax(from.y, to.y);
        int firstX = std::max(0, int(left - reach)) / 4, endX = std::min(width - 1, int(right + reach)) / 4 + 1;
        int firstY = std::max(0, int(bottom - reach)), endY = std::min(height, int(top + reach) + 1);
        Vec2 along = to - from;
        Vec2 share = along / std::max(along.LengthSquared(), 1e-12f);
        constexpr Four::Floats none{}, steps{0, 1, 2, 3}, all = none + 1;
        for (int y = firstY; y < endY; ++y) {
            float dy = float(y) - from.y;
            for (int x = firstX; x < endX; ++x) {
                Four::Floats& nearest = fours[size_t(y * stride + x)].squares;
                Four::Floats dx = steps + (float(x * 4) - from.x);
                Four::Floats at = dx * share.x + dy * share.y;
                at = at < none ? none : at;
                at = at > all ? all : at;
                Four::Floats awayX = dx - at * along.x, awayY = dy - at * along.y;
                Four::Floats square = awayX * awayX + awayY * awayY;
                nearest = square < nearest ? square : nearest;
            }
        }
    }

    float At(int x, int y) const { return std::sqrt(fours[size_t(y * stride + x / 4)].squares[x % 4]); }

private:
    float reach;
    int width, height, stride;
    std::vector<Four> fours;
};

// How often the edge winds around each pixel; those that it winds around are inside.
class Windings {
public:
    Windings(int width, int height) : width(width), turns(size_t(width + 1) * size_t(height)) {}

    // Every pixel to the right of the piece is turned around once more.
    void Add(Vec2 from, Vec2 to) {
        int turn = from.y < to.y ? 1 : -1;
        if (turn < 0) std::swap(from, to);
        float slope = (to.x - from.x) / (to.y - from.y);
        for (int y = int(std::ceil(from.y)); float(y) < to.y; ++y) {
            float x = from.x + (float(y) - from.y) * slope;
            turns[size_t(y * (width + 1) + std::clamp(int(std::ceil(x)), 0, width))] += turn;
        }
    }

    const int* Row(int y) const { return &turns[size_t(y * (width + 1))]; }

private:
    int width;
    std::vector<int> turns;
};

}  // namespace

void Outline::LineTo(Vec2 to) {
    if (to != pen) pieces.push_back({pen, to});
    pen = to;
}

void Outline::CurveTo(Vec2 bend, Vec2 to) {
    Vec2 from = pen;
    int count = PiecesFor(from - bend * 2 + to, 0.25f);
    for (int i = 1; i <= count; ++i) {
        float t = float(i) / float(count), s = 1 - t;
        LineTo(from * (s * s) + bend * (2 * s * t) + to * (t * t));
    }
}

void Outline::CurveTo(Vec2 firstBend, Vec2 secondBend, Vec2 to) {
    Vec2 from = pen;
    Vec2 first = from - firstBend * 2 + secondBend, second = firstBend - secondBend * 2 + to;
    int count = PiecesFor(first.LengthSquared() > second.LengthSquared() ? first : second, 0.75f);
    for (int i = 1; i <= count; ++i) {
        float t = float(i) / float(count), s = 1 - t;
        LineTo(from * (s * s * s) + firstBend * (3 * s * s * t) + secondBend * (3 * s * t * t) + to * (t * t * t));
    }
}

Outline::Field Outline::DistanceField(float reach) const {
    if (pieces.empty()) return {};
    Vec2 low = pieces.front().from, high = low;
    for (const Piece& piece : pieces) {
        low = {std::min(low.x, piece.to.x), std::min(low.y, piece.to.y)};
        high = {std::max(high.x, piece.to.x), std::max(high.y, piece.to.y)};
    }
    Field field{int(std::floor(low.x - reach)), int(std::floor(low.y - reach))};
    field.width = int(std::ceil(high.x + reach)) - field.left;
    field.height = int(std::ceil(high.y + reach)) - field.bottom;

    Distances distances(field.width, field.height, reach);
    Windings windings(field.width, field.height);
    Vec2 firstCentre{float(field.left) + 0.5f, float(field.bottom) + 0.5f};
    for (const Piece& piece : pieces) {
        distances.Add(piece.from - firstCentre, piece.to - firstCentre);
        windings.Add(piece.from - firstCentre, piece.to - firstCentre);
    }

    field.bytes.reserve(size_t(field.width) * size_t(field.height));
    for (int y = field.height - 1; y >= 0; --y) {
        int turns = 0;
        for (int x = 0; x < field.width; ++x) {
            turns += windings.Row(y)[x];
            float inside = turns ? distances.At(x, y) : -distances.At(x, y);
            field.bytes.push_back(uint8_t(std::clamp(127.5f + inside / reach * 127.5f, 0.f, 255.f)));
        }
    }
    return field;
}
