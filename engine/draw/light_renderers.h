#pragma once
#include "engine/draw/renderer.h"

// A ray of light between two points: a white core in a coloured glow that flickers.
class BeamRenderer : public Renderer {
public:
    Vec2 from, to{5, 0};  // in the world
    float width = 0.4f;
    Color color = Color::Hex(0x3EC6FF);

protected:
    const Mesh& Shape() override;
    const Transform::Placement* ShapePlace() const override { return nullptr; }

private:
    void AddStrip(float halfWidth, Color middle, Color rim);

    Mesh mesh;
};

// Goo: drops that flow together where they come near each other, with one rim around all.
class GooRenderer : public Renderer {
public:
    struct Drop {
        Vec2 place;  // in the world
        float radius = 0.5f;
    };
    // As many as the shader takes; those behind them are not drawn.
    static constexpr size_t Most = 48;
    std::vector<Drop> drops;
    Color color = Color::Hex(0x7EE04A);
    Color rim = Color::Hex(0x2B2140);
    float rimWidth = 0.07f;
    float stickiness = 0.35f;  // from how far apart two drops reach for each other

protected:
    const Mesh& Shape() override;
    const Transform::Placement* ShapePlace() const override { return nullptr; }

private:
    Mesh mesh;
};
