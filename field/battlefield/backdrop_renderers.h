#pragma once
#include "engine/draw/renderers.h"

// The sky behind an arena. It carries the values of the whole background, which ParallaxBackgroundController writes;
// BackdropLayer draws its layers. Only what covers a part of the screen is drawn: a shader that looked up all layers
// for every pixel would be far too slow without a graphics card.
class BackdropSky : public SpriteRenderer {
public:
    // What is set for this background alone goes before what its material says.
    const Material& Of(ShaderProperty value);

protected:
    const Mesh& Shape() override;
    std::shared_ptr<Texture> Picture() const override { return nullptr; }
    const Transform::Placement* ShapePlace() const override { return nullptr; }

private:
    Mesh sky;
};

// One layer of the background that its parent describes: copies of a picture that go by at their own speed.
class BackdropLayer : public Renderer {
public:
    size_t slot = 0;

protected:
    const Mesh& Shape() override;
    std::shared_ptr<Texture> Picture() const override;
    const Transform::Placement* ShapePlace() const override { return nullptr; }

private:
    Ref<BackdropSky> Sky() const { return Object()->Parent()->Get<BackdropSky>(); }
    void AddCopy(Rect area, float fadeHeight);

    Mesh mesh;
};
