#pragma once
#include "engine/motion/tween.h"

// Makes an entrance whenever its object is shown, after a pause if there shall be one.
class EntranceOnEnable : public Component {
public:
    float animationDuration = 0.4f, delay = -1;
    Event<> onAnimationFinished;

    // For the next time it is shown.
    void SetDelayAndDuration(float newDelay, float duration) {
        delay = newDelay;
        animationDuration = duration;
    }

    void OnEnabled() override { Start(Enter()); }
    void OnDisabled() override { entrance.Kill(); }

protected:
    // As long as the pause lasts.
    virtual void Hide() = 0;
    virtual Tween Appear() = 0;

private:
    Routine Enter() {
        Hide();
        if (delay <= 0)
            co_await EndOfFrame();
        else
            co_await Seconds(delay);
        entrance = Appear().OnComplete([this] { onAnimationFinished(); }).OwnedBy(this);
    }

    Tween entrance;
};
