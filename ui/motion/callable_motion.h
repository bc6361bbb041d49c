#pragma once
#include "engine/ui/selectable.h"
#include "ui/motion/looping_motion.h"
#include "ui/motion/pop_in_on_enable.h"

// A movement that calls for a press. It rests while its button can't be used, and waits until
// an object that pops in has arrived.
class CallableMotion : public LoopingMotion {
public:
    Ref<Selectable> button;

    void OnEnabled() override { Show(); }
    void OnDisabled() override { Hide(); }
    void OnFrame() override {
        if (!button || button->IsInteractable() == isEnabled) return;
        isEnabled ? Hide() : Show();
    }

    bool IsRunning() const { return loop.IsRunning(); }

private:
    void Show() {
        isEnabled = true;
        auto popIn = Get<PopInOnEnable>();
        if (!popIn) return StartLoop();
        popIn->onAnimationFinished.Remove(this, &CallableMotion::StartLoop);
        popIn->onAnimationFinished.Add(this, &CallableMotion::StartLoop);
    }
    void Hide() {
        isEnabled = false;
        if (auto popIn = Get<PopInOnEnable>()) popIn->onAnimationFinished.Remove(this, &CallableMotion::StartLoop);
        StopLoop();
    }

    bool isEnabled = false;
};
