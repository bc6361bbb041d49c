#pragma once
#include "engine/math/color.h"
#include "engine/ui/ui_mesh.h"
#include "engine/ui/ui_rect.h"

class Material;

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

    // None is the plain shader for pictures.
    Ref<Material> GetMaterial() const { return material; }
    void SetMaterial(Ref<Material> newMaterial) { material = newMaterial; }

    // Whether the point of the screen lies on it, and within all masks around it.
    bool Catches(Vec2 screenPoint) const;

    // In the element's own space, with the shown colour.
    const UiMesh& Mesh();
    void ShapeChanged() { isShapeKnown = false; }

    void OnWoken() override;
    void OnFrame() override;

protected:
    virtual void Build(UiMesh& mesh) = 0;
    Rect Area() const { return Get<UiRect>()->Local(); }

private:
    Color color, tint, tintGoal, tintStart;
    float tintSeconds = 0, tintTime = 0;
    Ref<Material> material;
    UiMesh mesh;
    bool isShapeKnown = false;
};
