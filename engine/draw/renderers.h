#pragma once
#include "engine/draw/renderer.h"
#include "engine/draw/sprite.h"
#include "engine/math/curve.h"
#include "engine/math/gradient.h"

// A picture in the world. Stretching modes need a size of their own, in units.
class SpriteRenderer : public Renderer {
public:
    enum class Mode { Whole, Sliced, Tiled };

    std::shared_ptr<const Sprite> GetSprite() const { return sprite; }
    void SetSprite(std::shared_ptr<const Sprite> newSprite);
    void SetColor(Color newColor);
    Color GetColor() const { return color; }
    void SetFlipped(bool horizontally, bool vertically);
    void SetMode(Mode newMode, Vec2 newSize);
    // Seen from the object, before its own scale.
    Rect LocalBounds() const;

protected:
    const Mesh& Shape() override;
    std::shared_ptr<Texture> Picture() const override { return sprite ? sprite->texture : nullptr; }

private:
    std::shared_ptr<const Sprite> sprite;
    Color color;
    Mode mode = Mode::Whole;
    Vec2 size{1, 1};
    bool isFlippedX = false, isFlippedY = false, isShapeKnown = false;
    Mesh mesh;
};

// A line through points, as wide and coloured as its way from start to end says.
class LineRenderer : public Renderer {
public:
    std::vector<Vec2> points;
    bool isInWorld = true;  // else the points are seen from the object
    bool isClosed = false;
    float width = 0.1f;
    Curve widthOverWay;  // a factor; empty is 1 everywhere
    Gradient colors;
    std::shared_ptr<const Sprite> sprite;

protected:
    const Mesh& Shape() override;
    std::shared_ptr<Texture> Picture() const override { return sprite ? sprite->texture : nullptr; }
    const Transform::Placement* ShapePlace() const override { return isInWorld ? nullptr : &Place().World(); }

private:
    Mesh mesh;
};

// Any shape that code has made: the earth body of a hill, a beam, a cone of light.
class MeshRenderer : public Renderer {
public:
    Mesh mesh;
    std::shared_ptr<Texture> texture;

protected:
    const Mesh& Shape() override { return mesh; }
    std::shared_ptr<Texture> Picture() const override { return texture; }
};

// Shows the particles of the ParticleSystem on the same object.
class ParticleRenderer : public Renderer {
protected:
    const Mesh& Shape() override;
    std::shared_ptr<Texture> Picture() const override { return sprite ? sprite->texture : nullptr; }
    const Transform::Placement* ShapePlace() const override;

private:
    Mesh mesh;
    std::shared_ptr<const Sprite> sprite;
    std::string spriteName;
};
