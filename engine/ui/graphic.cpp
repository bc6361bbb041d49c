#include "engine/ui/graphic.h"

#include <algorithm>

#include "engine/ui/mask.h"

void Graphic::SetColor(Color newColor) {
    if (newColor == color) return;
    color = newColor;
    ShapeChanged();
}

void Graphic::FadeTint(Color target, float seconds) {
    tintStart = tint;
    tintGoal = target;
    tintSeconds = seconds;
    tintTime = 0;
    if (seconds > 0) return;
    tint = target;
    ShapeChanged();
}

void Graphic::OnWoken() { Get<UiRect>()->onResized.Add(this, &Graphic::ShapeChanged); }

void Graphic::OnFrame() {
    if (tint == tintGoal) return;
    tintTime += Time::UnscaledDelta();
    float share = tintSeconds > 0 ? std::min(tintTime / tintSeconds, 1.f) : 1;
    tint = share < 1 ? LerpUnclamped(tintStart, tintGoal, share) : tintGoal;
    ShapeChanged();
}

bool Graphic::Catches(Vec2 screenPoint) const {
    if (!catchesPointer || !Get<UiRect>()->ContainsWorldPoint(screenPoint)) return false;
    for (SceneObject* above = Object()->Parent(); above; above = above->Parent())
        if (above->Get<Mask>() && !above->Get<UiRect>()->ContainsWorldPoint(screenPoint)) return false;
    return true;
}

const UiMesh& Graphic::Mesh() {
    if (!isShapeKnown) {
        isShapeKnown = true;
        mesh.Clear();
        Build(mesh);
    }
    return mesh;
}
