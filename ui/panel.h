#pragma once
#include "engine/object/event.h"
#include "engine/ui/canvas_group.h"

// The base of every full screen of the game: the castle, the quests, the battle's controls.
// It fades in and out on game time; who opens and closes it is mostly PanelController.
namespace UIPanel {

class Panel : public Component {
public:
    bool isOpen = false;
    bool alwaysOpen = false;  // neither its own start nor a change of screens closes it
    Ref<CanvasGroup> canvasGroup;

    // Some panels exist in two forms, of which the game's settings choose one. The other
    // stays as the scene made it.
    virtual bool IsInPlay() const { return true; }
    // Whether it frames the castle beside it by itself: then nobody else moves the camera.
    virtual bool ShowsCastle() const { return false; }

    // Once, before anything else. Closes the panel.
    virtual void Init();
    virtual void Open(float animTime = FadeSeconds, bool animateFade = true);
    virtual void Close(float animTime = FadeSeconds, bool animateFade = true);

    static constexpr float FadeSeconds = 0.2f;
    static inline Event<> onAnyOpenedOrClosed;

private:
    Ref<SceneObject> Self() const { return Object(); }
};

}  // namespace UIPanel
