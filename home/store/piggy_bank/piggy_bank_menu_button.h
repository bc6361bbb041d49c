#pragma once
#include "engine/math/vector.h"
#include "engine/motion/tween.h"
#include "engine/object/component.h"

class Label;
class PiggyPicture;
class Slider;
class UiRect;

// The piggy bank on the menu. It hangs there from the day on which it has got its first gems. What
// a won battle has earned flies into it, and when it is full it opens by itself.
class PiggyBankMenuButton : public Component {
public:
    // Set by the scene; each may be absent.
    Ref<PiggyPicture> picture;
    Ref<Slider> fillSlider;
    Ref<Label> gemsCountText;
    Ref<SceneObject> fullIndicator, notificationDot;

    float shakeStrength = 5, shakeDuration = 0.1f;  // of the jolt that each gem gives it
    int shakeVibrato = 10;
    float autoOpenDelay = 0.3f;  // after the last gem

    Ref<UiRect> IconRect() const;
    void RefreshState();
    void PlayWinGemParticles(Vec3 start);
    void OnButtonClicked();

    void OnStarted() override;

private:
    void OnGemArrived();
    Routine OpenWhenFree(float delay);

    int gemsInTheAir = 0;
    Tween jolt;
    RoutineHandle autoOpen;
};
