#pragma once
#include "ui/button.h"

namespace Tessaro {

// Answers the clicks of a button by moving another object: a plate beside it, its icon.
class ButtonClickEvent : public Component {
public:
    Ref<Button> button;  // the one on the own object, if the scene names no other

    void OnWoken() override {
        if (!button) button = Get<Button>();
        if (!button) return;
        button->onClickNow.Add(this, &ButtonClickEvent::AnswerPress);
        button->onRefused.Add(this, &ButtonClickEvent::AnswerRefusal);
    }

private:
    using Type = ButtonFeedback::AnimationType;

    void AnswerPress() { Play({Type::Squeeze, 0.3f, 0.2f, 10, 1, {1, -0.5f}}); }
    void AnswerRefusal() { Play({Type::Shake, 10, 0.2f, 20, 1}); }
    void Play(const ButtonFeedback::AnimationData& data) {
        Tweens::Kill(Ref<SceneObject>(Object()));
        Place().SetLocalScale(Vec3::One());
        Place().SetLocalAngle(0);
        ButtonFeedback::Play(Object(), data);
    }
};

}  // namespace Tessaro
