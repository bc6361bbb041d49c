#pragma once
#include "home/workshop/works/engineer_card.h"
#include "home/workshop/works/engineer_data.h"
#include "ui/panel.h"

// An engineer who has nothing to do: who it is, and what gems can teach them.
class EngineerInfoPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    EngineerCard card;
    Ref<SceneObject> contentParent;

    void ForceClose();
    void SetData(const EngineerData& ed);
    void TriggerUpgrade();
    // Beside the engineer's row.
    void MoveToFixedScreenPostition(int index);

private:
    std::string engineerName;
};
