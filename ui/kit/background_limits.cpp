#include "ui/kit/background_limits.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "engine/math/angle.h"
#include "ui/kit/background_settings.h"

namespace Tessaro::BackgroundLimits {

namespace {

constexpr float Free = std::numeric_limits<float>::max();

struct Range {
    float BackgroundLook::*value;
    float low, high;
};
using L = BackgroundLook;
constexpr Range ranges[] = {
    {&L::radiusUniform, 0, 500},
    {&L::outlineUniform, 0, Free},
    {&L::innerShadowSize, 0, Free},
    {&L::innerShadowDist, 0, Free},
    {&L::innerShadowChoke, 0, 1},
    {&L::gradientPos, -1, 1},
    {&L::gradientScale, 0.02f, Free},
    {&L::patternRotation, -360, 360},
    {&L::distortStrength, 0, 1},
    {&L::dropShadowBlur, 0, 50},
    {&L::dropShadowSpread, -20, 20},
    {&L::shineWidthPercent, 0, 200},
    {&L::shineRotation, -90, 90},
    {&L::shineOffset, 0, 200},
    {&L::shineSoftness, 0, 1},
    {&L::shineDuration, 0.1f, 5},
    {&L::shineDelay, 0, 10},
    {&L::shineDebugPosition, 0, 1},
    {&L::glowSize, 0, 100},
    {&L::glowOutlineThickness, 1, 20},
    {&L::glowAnimSpeed, 0.1f, 10},
    {&L::bevelFillDepth, 0, 1000},
    {&L::bevelFillSize, 0, 250},
    {&L::bevelFillSoften, 0, 16},
    {&L::bevelFillAltitude, 0, 90},
    {&L::bevelFillHighlight, 0, 1},
    {&L::bevelFillShadow, 0, 1},
    {&L::bevelFrameDepth, 0, 1000},
    {&L::bevelFrameSize, 0, 250},
    {&L::bevelFrameSoften, 0, 16},
    {&L::bevelFrameAltitude, 0, 90},
    {&L::bevelFrameHighlight, 0, 1},
    {&L::bevelFrameShadow, 0, 1},
    {&L::frameThicknessUniform, 0, Free},
    {&L::frameGradientOffset, 0, 1},
    {&L::frameTextureTiling, 0.1f, Free},
    {&L::frameAnimSpeed, 0.1f, 10},
    {&L::frameRotationSpeed, 0, 10},
    {&L::bubbleWidth, 2, 200},
    {&L::bubbleHeight, 10, 100},
    {&L::bubblePointOffset, -100, 100},
    {&L::bubblePointRadius, 0, 50},
};

Vec4 Each(Vec4 v, auto change) { return {change(v.x), change(v.y), change(v.z), change(v.w)}; }
Vec4 All(float v) { return {v, v, v, v}; }
Vec4 Clamped(Vec4 v, float low, float high) {
    return Each(v, [=](float x) { return std::clamp(x, low, high); });
}
Vec4 WholeUpTo(Vec4 v, float high) {
    return Each(v, [=](float x) { return std::floor(std::clamp(x, 0.f, high)); });
}
float Largest(Vec4 v) { return std::max({v.x, v.y, v.z, v.w}); }

// Two neighbours that would need more room than there is shrink by the same share.
void Share(float& a, float& b, float room) {
    float sum = a + b;
    if (sum <= 0 || sum <= room) return;
    a *= room / sum;
    b *= room / sum;
}

void SharePairs(BackgroundLook& look, Vec2 size) {
    Vec4 &x = look.cornerOffset, &y = look.cornerOffsetY;
    Share(x.x, x.y, size.x);
    Share(x.w, x.z, size.x);
    Share(y.x, y.w, size.y);
    Share(y.y, y.z, size.y);
}

bool IsConcave(const BackgroundLook& look, Vec2 size) {
    Vec2 half = size / 2;
    const Vec4 &x = look.cornerOffset, &y = look.cornerOffsetY;
    const std::array<Vec2, 4> corners{Vec2{-half.x + x.x, half.y - y.x}, Vec2{half.x - x.y, half.y - y.y},
                                      Vec2{half.x - x.z, -half.y + y.z}, Vec2{-half.x + x.w, -half.y + y.w}};
    bool turnsLeft = false, turnsRight = false;
    for (size_t i = 0; i < 4; ++i) {
        Vec2 edge = corners[(i + 1) % 4] - corners[i], next = corners[(i + 2) % 4] - corners[(i + 1) % 4];
        turnsLeft |= Cross(edge, next) > 1e-5f;
        turnsRight |= Cross(edge, next) < -1e-5f;
    }
    return turnsLeft && turnsRight;
}

void FitCorners(BackgroundLook& look, Vec2 size) {
    float most = BackgroundSettingsProvider::Settings().trapezoidMaxOffsetPx;
    look.cornerOffset = Clamped(look.cornerOffset, 0, std::min(most, size.x));
    look.cornerOffsetY = Clamped(look.cornerOffsetY, 0, std::min(most, size.y));
    SharePairs(look, size);
    for (int i = 0; i < 8; ++i) {
        if (!IsConcave(look, size)) return;
        auto shrink = [](float x) { return x * 0.9f; };
        look.cornerOffset = Each(look.cornerOffset, shrink);
        look.cornerOffsetY = Each(look.cornerOffsetY, shrink);
    }
    look.cornerOffset = look.cornerOffsetY = {};
}

// A positive angle slants a side inwards at its upper or left end, a negative one at the other.
void CornersFromAngles(BackgroundLook& look, Vec2 size) {
    auto reach = [](float angle, float length) { return std::abs(length * std::tan(ToRadians(angle))); };
    auto split = [&](float angle, float length, float& positive, float& negative) {
        positive = angle > 0 ? reach(angle, length) : 0;
        negative = angle < 0 ? reach(angle, length) : 0;
    };
    Vec4 &x = look.cornerOffset, &y = look.cornerOffsetY;
    split(look.trapezoidAngleLeft, size.y, x.x, x.w);
    split(look.trapezoidAngleRight, size.y, x.y, x.z);
    split(look.trapezoidAngleTop, size.x, y.x, y.y);
    split(look.trapezoidAngleBottom, size.x, y.w, y.z);
}

float ShortestEdge(const BackgroundLook& look, Vec2 size) {
    float shortest = std::min(size.x, size.y);
    if (!look.enableCornerOffset) return shortest;
    const Vec4 &x = look.cornerOffset, &y = look.cornerOffsetY;
    return std::max(
        0.f, std::min({shortest, size.x - x.x - x.y, size.x - x.w - x.z, size.y - y.x - y.w, size.y - y.y - y.z}));
}

float TopOrBottom(bool isOn, bool is4Way, Vec4 edges, float uniform) {
    return !isOn ? 0 : is4Way ? std::max(edges.y, edges.w) : uniform;
}

void FitEdges(BackgroundLook& look, Vec2 size) {
    const BackgroundSettings& settings = BackgroundSettingsProvider::Settings();
    bool isDynamic = settings.enableDynamicLimitations;
    float half = std::floor(ShortestEdge(look, size) / 2);

    float outline = std::floor(settings.outlineMaxThicknessPx);
    if (isDynamic) outline = std::min(outline, half);
    look.outlineUniform = look.enableOutline ? std::min(look.outlineUniform, outline) : 0;
    look.outline4 = !look.enableOutline   ? Vec4{}
                    : look.use4WayOutline ? WholeUpTo(look.outline4, outline)
                                          : All(look.outlineUniform);

    float frame = std::floor(settings.frameMaxThicknessPx);
    if (isDynamic) frame = std::min(frame, std::max(half - Largest(look.outline4), 0.f));
    look.frameThicknessUniform = look.enableFrame ? std::min(look.frameThicknessUniform, frame) : 0;
    look.frameThickness4 = !look.enableFrame   ? Vec4{}
                           : look.use4WayFrame ? WholeUpTo(look.frameThickness4, frame)
                                               : All(look.frameThicknessUniform);

    float taken = TopOrBottom(look.enableOutline, look.use4WayOutline, look.outline4, look.outlineUniform) +
                  TopOrBottom(look.enableFrame, look.use4WayFrame, look.frameThickness4, look.frameThicknessUniform);
    float room = isDynamic ? std::max(std::floor((size.y - taken) / 3), 0.f) : Free;
    auto fitBand = [&](bool isOn, int& height, float most) {
        height = isOn ? std::clamp(height, 0, int(std::min(std::floor(most), room))) : 0;
    };
    fitBand(look.enableHighlight, look.highlightH, settings.highlightMaxHeightPx);
    fitBand(look.enableShadow, look.shadowH, settings.shadowMaxHeightPx);
}

}  // namespace

void KeepRanges(BackgroundLook& look) {
    for (const Range& range : ranges) look.*range.value = std::clamp(look.*range.value, range.low, range.high);
    float steepest = BackgroundSettingsProvider::Settings().trapezoidMaxAngle;
    for (auto angle :
         {&L::trapezoidAngleLeft, &L::trapezoidAngleRight, &L::trapezoidAngleTop, &L::trapezoidAngleBottom})
        look.*angle = std::clamp(look.*angle, -steepest, steepest);
    look.radius4 = look.use4WayCornerRadius ? Clamped(look.radius4, 0, 500) : All(look.radiusUniform);
    look.outline4 = look.use4WayOutline ? WholeUpTo(look.outline4, 10000) : All(look.outlineUniform);
    look.frameThickness4 = WholeUpTo(look.frameThickness4, 10000);
    // A band that is switched off stays gone until it gets a new height.
    look.highlightH = look.enableHighlight ? std::max(look.highlightH, 0) : 0;
    look.shadowH = look.enableShadow ? std::max(look.shadowH, 0) : 0;
}

BackgroundLook Fitted(const BackgroundLook& wish, Vec2 size) {
    BackgroundLook look = wish;
    KeepRanges(look);
    if (size.x <= 0 || size.y <= 0) return look;
    if (look.enableCornerOffset) {
        if (look.trapezoidAngleMode) CornersFromAngles(look, size);
        FitCorners(look, size);
    }
    FitEdges(look, size);
    return look;
}

}  // namespace Tessaro::BackgroundLimits
