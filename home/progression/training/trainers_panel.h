#pragma once
#include "home/progression/training/ui_trainer_item.h"
#include "ui/panel.h"

// The trainers, beside the screen of unit cards.
class TrainersPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    std::vector<Ref<UITrainerItem>> trainerItems;
    Ref<SceneObject> brightBg, dimmedBg;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void UpdateTrainers();
    void RefreshTrainersEndTime();
    void ToggleBrightBg(bool toggle);
};
