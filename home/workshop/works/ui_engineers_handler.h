#pragma once
#include <vector>

#include "engine/object/scene_object.h"

class UIEngineerItem;

// The rows of all engineers beside the castle.
class UIEngineersHandler : public Component {
public:
    std::vector<Ref<UIEngineerItem>> engineerItems;

    void Init();
    void UpdateEngineersData();
    void HideEngineers();
};
