#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

// A colour with opacity, each part from 0 to 1, not premultiplied.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    // Color::Hex(0xFFC93C)
    static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
        return {((rgb >> 16) & 255) / 255.f, ((rgb >> 8) & 255) / 255.f, (rgb & 255) / 255.f, alpha};
    }
    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    friend constexpr Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
    friend constexpr bool operator==(Color, Color) = default;
};

constexpr Color LerpUnclamped(Color a, Color b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// Eight bits a channel, as pictures and vertices store it.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr Color32() = default;
    constexpr Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    Color32(Color c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
    constexpr operator Color() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
    friend constexpr bool operator==(Color32, Color32) = default;

private:
    static uint8_t Byte(float v) { return uint8_t(std::nearbyint(std::clamp(v, 0.f, 1.f) * 255)); }
};
