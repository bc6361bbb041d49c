#pragma once
#include "engine/ui/graphic.h"

class Label;

// What rides on a path: the little castle on the way through the arenas, with the player's trophies.
class CastleHandleTag : public Component {
public:
    Ref<Label> trophyAmountField;  // set by the scene; may be absent

    void SetScale(float value) { Place().SetLocalScale(Vec3::One() * value); }
    void UpdateTrophyAmount(int amount);
};

// A progress bar along a winding way: a faint ribbon through all points, a bright one as far
// as one has come, and a handle that rides on its end. It follows its points when they move.
class UIPathSlider : public Graphic {
public:
    std::vector<Ref<UiRect>> pathPoints;
    Ref<UiRect> handle;  // else it is found among the slider's children
    float thickness = 16;
    Color trackColor{1, 1, 1, 0.25f}, fillColor;
    float value = 0;
    bool roundCaps = true, smoothPath = true;
    int smoothStepsPerSegment = 12;
    bool rotateHandleAlongTangent = false;

    void SetValue(float t);
    void Rebuild();
    // In the world. Without a path it is the slider's own place.
    Vec2 GetPositionOnThePath(float progress) const;

    // As it was built last, in the slider's own space.
    const std::vector<Vec2>& Points() const { return pts; }
    float Length() const { return totalLen; }

    void OnEnabled() override { Rebuild(); }
    static constexpr int LateFrameOrder = 60;  // after layouts
    void OnLateFrame() override { Rebuild(); }

protected:
    void Build(Mesh& mesh) override;

private:
    struct Spot {
        Vec2 point, direction;
    };
    Spot At(float progress) const;
    void BuildPolyline();
    void UpdateHandle();

    std::vector<Vec2> pts;
    float totalLen = 0;
};
