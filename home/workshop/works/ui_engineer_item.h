#pragma once

#include "engine/base/date_time.h"
#include "engine/object/scene_object.h"
#include "home/workshop/works/engineer_data.h"

class ImageView;
class Label;

// The row of one engineer beside the castle: free, at work with the time left, or still to be found in an arena.
class UIEngineerItem : public Component {
public:
    // Set by the scene.
    Ref<ImageView> engineerImage, unavaiableEngineerImage, engineerBg;
    Ref<SceneObject> avaiableHolder, unavaiableHolder, infoIcon, unlockAtArena, timeHolder;
    Ref<Label> unlockAtArenaText, timeLeftField, levelText;

    void SetData(int index, const EngineerData& data, bool isUnlocked);
    // Tells more, if there is more to tell.
    void OpenEngineerInfo();

    void OnFrame() override;

private:
    void SetTimeText();

    int engineerIndex = 0;
    bool unlocked = false, isWorking = false;
    DateTime endTime;
};
