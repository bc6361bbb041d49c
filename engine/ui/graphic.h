#pragma once
#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/ui/ui_rect.h"

// The base of everything that can be seen on a canvas: pictures, texts, procedural widgets.
// It builds its shape once and again only when something about it has changed.
class Graphic : public Component {
public:
    // Whether touches end here; otherwise they fall through to what lies behind.
    bool catchesPointer = true;

    Color GetColor() const { return color; }
    void SetColor(Color newColor);
    void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }

    // The tint of a control's state. It multiplies with the colour.
    void FadeTint(Color target, float seconds);
    Color ShownColor() const { return color * tint; }

    // What it is drawn with; none is the plain shader for pictures.
    std::shared_ptr<Material> material;
    virtual std::shared_ptr<Texture> Picture() const { return nullptr; }

    // Whether a touch at this point of the screen ends here.
    bool Catches(Vec2 screenPoint) const;

    // In the element's own space, with the shown colour.
    const Mesh& Shape();
    // A part through which nothing shines, where that is drawn by itself. Then what lies below it costs nothing.
    struct Core {
        Mesh mesh;
        std::shared_ptr<Material> material;
    };
    const Core& OwnCore() const { return core; }
    void ShapeChanged() { isShapeKnown = false; }

    void OnWoken() override;
    void OnFrame() override;

protected:
    virtual void Build(Mesh& mesh) = 0;
    Rect Area() const { return Get<UiRect>()->Local(); }

    Core core;  // built with the shape

private:
    Color color, tint, tintGoal, tintStart;
    float tintSeconds = 0, tintTime = 0;
    Mesh mesh;
    bool isShapeKnown = false;
};
