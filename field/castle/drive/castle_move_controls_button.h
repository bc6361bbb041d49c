#pragma once
#include "engine/input/input.h"
#include "engine/ui/selectable.h"

// Drives the player's castle as long as the button or its key is held.
class MoveButton : public Selectable {
public:
    float direction = 1;
    Key key = Key::Right;

    void OnPressed(const PointerTouch& touch) override;
    void OnReleased(const PointerTouch& touch) override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Begin();
    void End();

    bool isDriving = false, isByKey = false;
};
