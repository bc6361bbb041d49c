#pragma once

#include "engine/base/date_time.h"
#include "engine/math/vector.h"
#include "ui/panel.h"

class Label;
class UIEngineerPanel;
class UiParticles;
class UiRect;
struct TimedPartData;

// One of the works on the castle while it goes on: how long still, who does it, and how to have it sooner.
class TimedBuildingInProgressPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Label> titleText, timeLeftText, gemsText, gemsButtonTitle;
    Ref<UIEngineerPanel> engineerPanel;
    Ref<UiRect> castleZoomPosition;  // here the camera shows the cell
    Ref<SceneObject> rewardedButton;
    Ref<UiParticles> reducedTimeParticle;

    void Init() override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void ForceClose();

    // Type 0 is a new block, 1 a better one.
    void SetData(int type, Vec2 cell, int engineer);
    void InstantUnlockWithGems();
    // Half of the time is saved by a watched video, once for each of the works.
    void Minus30Min();
    void RefreshEndTime();
    void TriggerReduceTimeParticle();

    void OnFrame() override;

private:
    const TimedPartData* FindJob() const;
    void ShowGems();
    void SetTimeText();

    int typeIndex = 0;
    Vec2 position;
    int engineerIndex = -1;
    DateTime endTime;
    int gems = 0;
    bool inited = false;
};
