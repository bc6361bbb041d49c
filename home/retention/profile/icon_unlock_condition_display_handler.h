#pragma once
#include "engine/object/component.h"

class Label;
struct ProfileIconData;

// Tells how to get an icon that is still locked.
class IconUnlockConditionDisplayHandler : public Component {
public:
    Ref<Label> unlockConditionField;  // set by the scene

    void SetData(const ProfileIconData& data);
    // Comes up afresh each time.
    void ToggleOn();
    void ToggleOff();
};
