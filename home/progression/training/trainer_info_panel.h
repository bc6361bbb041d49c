#pragma once
#include "home/progression/training/ui_trainer_panel.h"
#include "ui/panel.h"

struct TrainerData;
struct TrainerVisualData;

// Who a trainer is.
class TrainerInfoPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Label> titleField;
    Ref<UITrainerPanel> uiTrainerPanel;

    void SetData(const TrainerData& trainerData);
    void ForceClose();
};

// Presents a trainer who has just joined the player, after a battle.
class NewTrainerPanel : public Component {
public:
    // Set by the scene.
    Ref<Label> trainerNameText;
    Ref<ImageView> trainerIcon, trainerBg;

    void SetData(const TrainerVisualData& trainerVisualData);
};
