#include "engine/destructible/composer.h"

#include <algorithm>
#include <cmath>
#include <list>
#include <map>

#include "engine/math/angle.h"

namespace {

constexpr int64_t One = 1 << 20;
int64_t Fixed(double v) { return std::llround(v * double(One)); }

// The colour between four pixels, weighted by opacity so that clear ones don't darken the
// edge. The outermost pixels reach to the border: blocks side by side show no seam.
struct Sample {
    int64_t r = 0, g = 0, b = 0, a = 0;  // colours times opacity, all times 256 * 256

    void Add(const Image& picture, int64_t x, int64_t y, int64_t weight) {
        Color32 c = picture.At(int(std::clamp<int64_t>(x, 0, picture.width - 1)),
                               int(std::clamp<int64_t>(y, 0, picture.height - 1)));
        weight *= c.a;
        r += c.r * weight, g += c.g * weight, b += c.b * weight, a += weight;
    }
};

Sample Read(const Image& picture, int64_t u, int64_t v) {
    u -= One / 2, v -= One / 2;
    int64_t x = u >> 20, y = v >> 20, right = (u >> 12) & 255, up = (v >> 12) & 255;
    Sample sample;
    sample.Add(picture, x, y, (256 - right) * (256 - up));
    sample.Add(picture, x + 1, y, right * (256 - up));
    sample.Add(picture, x, y + 1, (256 - right) * up);
    sample.Add(picture, x + 1, y + 1, right * up);
    return sample;
}

uint8_t Blend(int64_t front, int64_t frontAlpha, int64_t back, int64_t backShare, int64_t alpha) {
    return uint8_t((front * frontAlpha * 255 + back * backShare + alpha / 2) / alpha);
}

void Lay(Color32& back, const Sample& sample, Color32 tint) {
    int64_t frontAlpha = (sample.a * tint.a / 255 + 32768) >> 16;
    if (frontAlpha == 0) return;
    auto tinted = [&](int64_t sum, int by) { return (sum / sample.a * by + 127) / 255; };
    const int64_t r = tinted(sample.r, tint.r), g = tinted(sample.g, tint.g), b = tinted(sample.b, tint.b);
    if (frontAlpha == 255) {  // as most are: nothing shines through
        back = {uint8_t(r), uint8_t(g), uint8_t(b), 255};
        return;
    }
    int64_t backShare = back.a * (255 - frontAlpha), alpha = frontAlpha * 255 + backShare;
    back = {Blend(r, frontAlpha, back.r, backShare, alpha), Blend(g, frontAlpha, back.g, backShare, alpha),
            Blend(b, frontAlpha, back.b, backShare, alpha), uint8_t((alpha + 127) / 255)};
}

// The same picture with half the sides.
Image Halved(const Image& picture) {
    Image half((picture.width + 1) / 2, (picture.height + 1) / 2);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            Sample sum;
            for (int part = 0; part < 4; ++part) sum.Add(picture, 2 * x + part % 2, 2 * y + part / 2, 1);
            if (sum.a > 0)
                half.At(x, y) = {uint8_t(sum.r / sum.a), uint8_t(sum.g / sum.a), uint8_t(sum.b / sum.a),
                                 uint8_t((sum.a + 2) / 4)};
        }
    return half;
}

// Pictures much finer than the canvas would flicker into it; they are drawn from smaller
// copies, made once for all sprites that show them.
class SmallerCopies {
public:
    const Image& Fitting(const Image& picture, Vec2 drawnSize) {
        const Image* fitting = &picture;
        std::list<Image>& sizes = copies[&picture];
        for (auto next = sizes.begin(); fitting->width > 2 * drawnSize.x && fitting->height > 2 * drawnSize.y; ++next) {
            if (next == sizes.end()) next = sizes.insert(next, Halved(*fitting));
            fitting = &*next;
        }
        return *fitting;
    }

private:
    std::map<const Image*, std::list<Image>> copies;
};

// Where a sprite lies on the picture that is being made, in its pixels.
struct Placed {
    Vec2 centre, right, up;
    Vec2 Reach() const { return {(std::abs(right.x) + std::abs(up.x)) / 2, (std::abs(right.y) + std::abs(up.y)) / 2}; }
};

void Draw(Image& canvas, const Image& picture, const Placed& place, Color32 tint) {
    double area = double(place.right.x) * place.up.y - double(place.right.y) * place.up.x;
    if (std::abs(area) < 1e-6) return;
    int64_t uByX = Fixed(place.up.y / area * picture.width), uByY = Fixed(-place.up.x / area * picture.width);
    int64_t vByX = Fixed(-place.right.y / area * picture.height), vByY = Fixed(place.right.x / area * picture.height);
    int64_t centreX = Fixed(place.centre.x), centreY = Fixed(place.centre.y);

    Vec2 low = place.centre - place.Reach(), high = place.centre + place.Reach();
    int left = std::max(int(std::floor(low.x)), 0), right = std::min(int(std::ceil(high.x)), canvas.width);
    int bottom = std::max(int(std::floor(low.y)), 0), top = std::min(int(std::ceil(high.y)), canvas.height);
    for (int y = bottom; y < top; ++y)
        for (int x = left; x < right; ++x) {
            int64_t dx = x * One + One / 2 - centreX, dy = y * One + One / 2 - centreY;
            int64_t u = (dx * uByX + dy * uByY) / One + picture.width * One / 2;
            int64_t v = picture.height * One / 2 - (dx * vByX + dy * vByY) / One;  // from the top
            if (u < 0 || v < 0 || u >= picture.width * One || v >= picture.height * One) continue;
            Sample sample = Read(picture, u, v);
            if (sample.a > 0) Lay(canvas.At(x, canvas.height - 1 - y), sample, tint);
        }
}

}  // namespace

Composer::Sprite Composer::Sprite::At(const Image& picture, Vec2 centre, Vec2 size, float angle) {
    Vec2 along{std::cos(ToRadians(angle)), std::sin(ToRadians(angle))};
    return {&picture, centre, along * size.x, along.Left() * size.y, Color::White(), 0};
}

Rect Composer::Bounds() const {
    Rect bounds;
    for (const Sprite& sprite : sprites) {
        Rect own = Rect::Around(sprite.centre, Placed{sprite.centre, sprite.right, sprite.up}.Reach() * 2);
        bounds = &sprite == &sprites.front() ? own : bounds.Joined(own);
    }
    return bounds;
}

Image Composer::Bake(Rect view, int width, int height) const {
    std::vector<const Sprite*> ordered;
    for (const Sprite& sprite : sprites) ordered.push_back(&sprite);
    std::stable_sort(ordered.begin(), ordered.end(), [](auto* a, auto* b) { return a->order < b->order; });

    Image canvas(width, height);
    Vec2 scale = Vec2(float(width), float(height)) / view.Size();
    SmallerCopies copies;
    for (const Sprite* sprite : ordered) {
        Placed place{(sprite->centre - view.Min()) * scale, sprite->right * scale, sprite->up * scale};
        Vec2 drawnSize{std::max(place.right.Length(), 1.f), std::max(place.up.Length(), 1.f)};
        Draw(canvas, copies.Fitting(*sprite->picture, drawnSize), place, sprite->tint);
    }
    return canvas;
}
