#pragma once
#include "engine/math/gradient.h"
#include "engine/motion/sequence.h"
#include "engine/object/component.h"

class Label;
class UiRect;

// A number that jumps off whoever was hurt or healed.
class DamageText : public Component {
public:
    // Set by the template.
    Ref<Label> damageText;
    Ref<UiRect> rectTransform;  // of the text: it jumps about the place that this object follows
    float endScaleMultiplier = 0.3f;
    bool followTransform = true;
    Ref<SceneObject> followTarget;

    void Show(float damage, Ref<SceneObject> target);
    void SetColor(const Gradient& gradient);
    void Hide();

    void OnLateFrame() override;
    void OnDisabled() override;

private:
    void PlayJump();
    float FreeSide(float wanted) const;
    void Follow();

    Tween jump;
    Vec2 place;  // in the battlefield
    float aside = 0;
};
