#pragma once
#include "engine/base/date_time.h"
#include "engine/object/component.h"

class Button;
class Label;

// The panel of something that is bought for some days: an offer first, then the time that is left.
class TimedStorePanel : public Component {
public:
    // Set by the scene. Who sells for ever has no clock.
    Ref<SceneObject> nonActiveUI, activeUI;
    Ref<Label> countDownText;
    Ref<Button> purchaseButton;

    void SetActive(bool isRunning);
    void OnFrame() override;

protected:
    virtual TimeSpan TimeLeft() const = 0;

private:
    bool isActive = false;
};
