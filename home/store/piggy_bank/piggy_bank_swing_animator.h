#pragma once
#include "engine/object/component.h"

class UiRect;

// Lets the piggy bank on the menu swing like a sign on its rope: now and then, more often while
// it has something to tell, and as soon as it has. After a battle it waits until all is paid out.
class PiggyBankSwingAnimator : public Component {
public:
    Ref<UiRect> target;       // else its own rectangle
    Vec2 ropePivot{0.5f, 1};  // where the rope is tied, as a fraction of the size
    float maxAngle = 12;      // degrees
    float frequency = 1.5f;   // swings a second
    float damping = 1.5f;     // a second
    float swingDuration = 4;
    Vec2 interval{45, 75};  // seconds between two swings
    Vec2 notificationInterval{15, 30};
    bool swingOnNotificationAppear = true;
    float notificationAppearDelay = 1;
    float postBattleDelay = 8;

    // For developers: swings right now, or hangs still again.
    void DebugTriggerSwing();
    void StopDebugSwing();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    static bool IsNotifying();
    void Watch();
    Routine SwingNowAndThen();
    Routine SwingSoon();
    Routine Swing();
    Routine WaitUntilSafe();
    void HangOnRope();
    void Reset();

    RoutineHandle idle, announcement, tryOut;
    bool wasNotifying = false;
    bool isOnRope = false;
    Vec2 pivotBefore, positionBefore;
};
