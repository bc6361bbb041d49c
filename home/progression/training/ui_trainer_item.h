#pragma once
#include "engine/object/scene_object.h"

class ImageView;
class Label;
struct TrainerData;

// The row of one trainer beside the units: free, at work with the time left, or still to be found
// in an arena.
class UITrainerItem : public Component {
public:
    // Set by the scene.
    Ref<ImageView> trainerImage, unavailableTrainerImage, trainerBg;
    Ref<SceneObject> availableHolder, unavailableHolder, infoIcon, unlockAtArena, timeHolder;
    Ref<Label> unlockAtArenaText, timeLeftField, levelText;

    void SetData(const TrainerData& trainerData);
    void SetVisuals(int level) const;
    // Whether the trainer is at work, and how long still.
    void RefreshEndTime();
    void ToggleTimeInfo(bool toggle) { timeHolder->SetActive(toggle); }
    // Tells more, if there is more to tell.
    void OpenTrainerInfo();

    // A training may be paid for, shortened or over at any moment, and nobody has to tell.
    void OnFrame() override { RefreshEndTime(); }

private:
    int trainerIndex = 0;
    bool unlocked = false;
};
