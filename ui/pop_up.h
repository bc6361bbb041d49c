#pragma once
#include "engine/ui/canvas_group.h"
#include "ui/button.h"

// A small window that comes to the front and must be answered or closed. It grows and fades
// in real time: the game may stand still behind it.
class PopUp : public Component {
public:
    // Set by the scene; each may be absent.
    Ref<Tessaro::Button> shopButton, closeButton;
    Ref<SceneObject> disableTarget;  // what is shown and hidden; else the own object
    float openDuration = 0.2f, closeDuration = 0.18f, hiddenScale = 0.95f;
    Curve easing = Curve::EaseInOut(0, 0, 1, 1);
    Wiring<> OnShopPressed, OnOpened, OnClosed;

    bool isOpen = false;

    void Open();
    void Close();
    void Shop();
    // Some must be answered.
    void SetCloseButton(bool val) { closeButton->Object()->SetActive(val); }

    void OnStarted() override;

private:
    Ref<SceneObject> Target() const { return disableTarget ? disableTarget : Ref<SceneObject>(Object()); }
    void MoveTo(float goal, float seconds, std::function<void()> atEnd);
    void Show(float newShare);

    float share = 1;  // how much of it is there
    Tween movement;
};
