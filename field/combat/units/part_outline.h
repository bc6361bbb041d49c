#pragma once
#include "engine/draw/renderers.h"

// A line of light around one picture of a figure: its shape once more, in one colour and a little to each side.
class PartOutline : public Renderer {
public:
    Ref<SpriteRenderer> part;
    float width = 0.035f;  // in the world
    Color color = Color::White();

protected:
    const Mesh& Shape() override;
    std::shared_ptr<Texture> Picture() const override;
    const Transform::Placement* ShapePlace() const override { return nullptr; }

private:
    Mesh mesh;
};
