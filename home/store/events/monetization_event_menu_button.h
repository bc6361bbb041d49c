#pragma once
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "home/store/events/i_monetization_event.h"

class ImageView;
class Label;

namespace MonetizationEvents {

// The way from the menu into the event that is on. It is there as long as the event, counts down
// to its end, and carries a dot until the player has had a look.
class MonetizationEventMenuButton : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> buttonContainer;  // all of it; this component stands outside
    Ref<ImageView> iconImage;
    Ref<Label> timerText;
    Ref<SceneObject> notificationDot;
    bool hideTimerAtEnd = false;
    float hideTimerThresholdSeconds = 0;

    void RefreshState();
    const std::shared_ptr<IMonetizationEvent>& GetCurrentEvent() const { return currentEvent; }  // none while hidden
    void OnClicked();

    void OnStarted() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void UpdateCountdown();

    std::shared_ptr<IMonetizationEvent> currentEvent;
};

}  // namespace MonetizationEvents
