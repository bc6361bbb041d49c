#pragma once
#include "engine/base/date_time.h"
#include "engine/object/component.h"

class Label;
class PopUp;

// The offer after a lost battle stands for a day. Until then a button in the menu brings it
// back, and both tell the time that is left.
class TimedOfferPopUp : public Component {
public:
    // Set by the scene.
    int offerDurationHours = 24;
    Ref<Label> buttonTimerText, popUpTimerText;
    Ref<PopUp> lossOfferPopUp;
    Ref<SceneObject> lossOfferButton;

    bool isActive = false;

    void OnStarted() override;
    void OnFrame() override;

private:
    TimeSpan TimeLeft() const;
    void End();

    DateTime firstShowMsgTimeStamp;
    int shownSeconds = -1;
};
