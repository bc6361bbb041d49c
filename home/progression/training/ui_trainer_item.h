#pragma once
#include "engine/base/date_time.h"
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
    void RefreshEndTime();
    void ToggleTimeInfo(bool toggle) { timeHolder->SetActive(toggle); }
    // Tells more, if there is more to tell.
    void OpenTrainerInfo();

    void OnFrame() override {
        if (isWorking) SetTimeText();
    }

private:
    void SetTimeText();

    int trainerIndex = 0;
    bool unlocked = false, isWorking = false;
    DateTime endTime;
};
