#pragma once
#include "engine/object/component.h"
#include "engine/object/scene_object.h"

// The bubble that explains the chests of the day. It goes by itself.
class MenuDailyWinRewardsInfoMessage : public Component {
public:
    Ref<SceneObject> content;  // set by the scene

    bool shown = false;

    void OnClick() { shown ? Hide() : Show(); }
    void Show();
    void Hide();
    void ForceHide();  // at once

    void OnWoken() override { ForceHide(); }

private:
    void ScaleTo(float scale, float seconds);
    Routine HideLater();

    RoutineHandle hiding;
};
