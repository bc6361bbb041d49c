#pragma once
#include "engine/ui/selectable.h"

// The simple controls: something to press, to switch, to pull.

class Button : public Selectable {
public:
    // Wired when the screen is built; copied with it.
    Wiring<> onClick;
    // Added at run time, for this life only.
    Event<> onClickNow;
    // A tap on a locked button: it may shake or say why.
    Wiring<> onRefused;

    void OnClicked(const PointerTouch&) override;
};

class Toggle : public Selectable {
public:
    Ref<SceneObject> mark;  // shown while it is on
    Wiring<bool> onChanged;

    bool IsOn() const { return isOn; }
    void Set(bool on);
    void SetQuietly(bool on);

    void OnClicked(const PointerTouch&) override {
        if (IsInteractable()) Set(!isOn);
    }

private:
    bool isOn = false;
};

class Slider : public Selectable, public HearsDrags {
public:
    float minimum = 0, maximum = 1;
    bool isWhole = false;      // whole numbers only
    Ref<UiRect> fill, handle;  // each follows the value by its anchors
    Wiring<float> onChanged;

    float Value() const { return value; }
    void Set(float newValue);
    void SetQuietly(float newValue);

    void OnPressed(const PointerTouch& touch) override;
    void OnDragged(const PointerTouch& touch) override { Follow(touch); }
    void OnEnabled() override;

private:
    void Follow(const PointerTouch& touch);
    void ShowValue();

    float value = 0;
};
