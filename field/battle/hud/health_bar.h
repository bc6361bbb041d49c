#pragma once
#include "engine/math/gradient.h"
#include "engine/motion/tween.h"
#include "engine/object/component.h"

class Label;
class Slider;
namespace Tessaro {
class Background;
}

// The small bar over a unit, a helper item or a shield. What was just lost stays white for a moment.
class HealthBar : public Component {
public:
    // Set by the template.
    Ref<Slider> healthSlider, whiteSlider;
    Ref<Tessaro::Background> healthFillImage;
    Ref<Label> levelText;

    float delayBeforeWhite = 0.75f;
    float whiteAnimDuration = 0.35f;
    float autoHideDelay = 1;
    static constexpr float sliderVisualMin = 0.05f;
    static constexpr float sliderMinVisible = 0.1f;
    bool autoHideEnabled = false;
    bool isBinded = false;  // lent to somebody, shown or not
    bool followTransform = true;
    Ref<SceneObject> followTarget;
    float offset = 1.3f;

    void SetColor(const Gradient& gradient);
    void ForceChange(float normalizedValue, int level);
    void OnTakeDamage(float normalizedValue, float damage, Ref<SceneObject> pos);
    void OnHeal(float normalizedValue, float damage, Ref<SceneObject> pos);
    void Show();
    void Hide();
    void Bind() { isBinded = true; }
    void Unbind();
    void SetFollowTarget(Ref<SceneObject> target) { followTarget = target; }

    // A living owner always shows at least a tenth of a bar.
    static float VisibleFill(float share);

    void OnLateFrame() override;

private:
    void Trail(Ref<Slider> slider, float to);
    void RestartHideTimer();

    Tween trail;
    RoutineHandle hideTimer;
};
