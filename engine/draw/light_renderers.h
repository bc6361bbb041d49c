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
