#pragma once
#include <vector>

#include "engine/object/component.h"

// A tab of the utilities screen: wheels (0), attack (1), defence (2).
class UtilityTabItem : public Component {
public:
    int index = 0;
    Ref<SceneObject> notSelectedGO, notifyDot;

    void OnTabSelected();
};

class UtilitiesTabSwitcher : public Component {
public:
    std::vector<Ref<UtilityTabItem>> tabs;

    void OnTabSelected(int index);
    void ToggleNotifyDotOnTab(int tabIndex, bool on);
};
