#pragma once

#include "engine/base/date_time.h"
#include "engine/object/component.h"

class Label;

// Shows how long the forge pass still holds. It sits beside a screen of the forge, which is shown
// anew when the pass begins or ends.
class ForgePassTimerPresenter : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> temporaryPassInfo;
    Ref<Label> passExpiresField;

    bool subscribedToTimeLeft = false;

    void HandleTemporaryPassInfoAndSubscribe();
    void FormatTimeLeft(TimeSpan timeLeft);
    void Unsubscribe();
    void ResetData(bool forgePassActive);

private:
};
