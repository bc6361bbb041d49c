#pragma once
#include <string>
#include <vector>

#include "engine/object/component.h"

// "Searching", "Searching." and so on, so that waiting looks like work.
class SearchingTextChanger : public Component {
public:
    float interval = 0.25f;
    std::vector<std::string> states{"", ".", "..", "..."};

    void UpdateText();

    void OnEnabled() override;
    void OnFrame() override;

private:
    float timer = 0;
    size_t index = 0;
};
