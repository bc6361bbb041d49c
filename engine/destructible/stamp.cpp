#include "engine/destructible/stamp.h"

#include <cmath>

#include "engine/math/angle.h"

namespace {

// From pixels of the mask to places on the shape. All further steps are whole numbers, so
// that every build of the game cuts the same pixels.
class ShapeReader {
public:
    ShapeReader(const Stamp& stamp) : shape(*stamp.shape), strength(std::lround(stamp.strength * 256)) {
        double area = double(stamp.right.x) * stamp.up.y - double(stamp.right.y) * stamp.up.x;
        uByX = Fixed(stamp.up.y / area * shape.width);
        uByY = Fixed(-stamp.up.x / area * shape.width);
        vByX = Fixed(-stamp.right.y / area * shape.height);
        vByY = Fixed(stamp.right.x / area * shape.height);
        centreX = Fixed(stamp.centre.x), centreY = Fixed(stamp.centre.y);
    }

    // The mean of four points in the pixel: shapes are mostly finer than masks.
    int OpacityAt(int x, int y) const {
        int sum = 0;
        for (int part = 0; part < 4; ++part)
            sum += Read(x * One + (part & 1 ? 3 : 1) * One / 4, y * One + (part & 2 ? 3 : 1) * One / 4);
        return int(sum * strength / (4 * 256));
    }

private:
    static constexpr int64_t One = 1 << 20;
    static int64_t Fixed(double v) { return std::llround(v * One); }

    int Read(int64_t x, int64_t y) const {
        int64_t dx = x - centreX, dy = y - centreY;
        int64_t u = ((dx * uByX + dy * uByY) / One + shape.width * One / 2) >> 20;
        int64_t v = ((dx * vByX + dy * vByY) / One + shape.height * One / 2) >> 20;
        bool isInside = u >= 0 && v >= 0 && u < shape.width && v < shape.height;
        return isInside ? shape.At(int(u), shape.height - 1 - int(v)).a : 0;
    }

    const Image& shape;
    int64_t strength, uByX, uByY, vByX, vByY, centreX, centreY;
};

PixelRect Covered(const Stamp& stamp) {
    float reachX = (std::abs(stamp.right.x) + std::abs(stamp.up.x)) / 2;
    float reachY = (std::abs(stamp.right.y) + std::abs(stamp.up.y)) / 2;
    auto whole = [](float v) { return int(std::clamp(v, -1e6f, 1e6f)); };
    return {whole(std::floor(stamp.centre.x - reachX)), whole(std::floor(stamp.centre.y - reachY)),
            whole(std::ceil(stamp.centre.x + reachX)), whole(std::ceil(stamp.centre.y + reachY))};
}

}  // namespace

Stamp Stamp::At(const Image& shape, Vec2 centre, Vec2 size, float angle, Mode mode) {
    Vec2 along{std::cos(ToRadians(angle)), std::sin(ToRadians(angle))};
    return {&shape, centre, along * size.x, along.Left() * size.y, 1, mode};
}

PixelRect Stamp::Press(AlphaMask& mask, const AlphaMask& whole, std::vector<int>* turned) const {
    if (!shape || std::abs(Cross(right, up)) < 1e-3f) return {};
    ShapeReader reader(*this);
    PixelRect area = Covered(*this).Within(mask.Width(), mask.Height()), changed;
    for (int y = area.bottom; y < area.top; ++y)
        for (int x = area.left; x < area.right; ++x) {
            int index = mask.IndexOf(x, y), before = mask.Pixels()[size_t(index)];
            int limit = mode == Mode::Cut ? 0 : whole.At(x, y);
            if (before == limit) continue;
            int opacity = reader.OpacityAt(x, y);
            int after =
                mode == Mode::Cut ? std::max(before - opacity, 0) : std::max(before, std::min(before + opacity, limit));
            if (after == before) continue;
            mask.Set(index, uint8_t(after));
            changed.Include(x, y);
            if (turned && (before >= AlphaMask::SolidFrom) != (after >= AlphaMask::SolidFrom)) turned->push_back(index);
        }
    return changed;
}
