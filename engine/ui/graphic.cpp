/*
 * Keeps colour, tint and mesh of a visible element. Changes only mark the shape as outdated, and
 * Shape builds it when next asked.
 */
#include "engine/ui/graphic.h"

#include <algorithm>

void Graphic::SetColor(Color newColor) {
    if (newColor == color) return;
    color = newColor;
    ShapeChanged();
}

void Graphic::FadeTint(Color target, float seconds) {
    // Starting from the present tint lets a new fade take over a running one without a jump.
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
    return catchesPointer && Get<UiRect>()->ContainsWorldPoint(screenPoint);
}

const Mesh& Graphic::Shape() {
    if (!isShapeKnown) {
        // Set before Build, so that a change reported during it leads to another build.
        isShapeKnown = true;
        mesh.Clear();
        core.mesh.Clear();
        Build(mesh);
    }
    return mesh;
}
