#pragma once
#include <string>

#include "engine/object/component.h"
#include "engine/object/event.h"

class Button;
class Label;

// Offers a reward for watching a video, a few times a day. Players who own the game without
// videos get the reward at once. What it is, the scene wires to onRVSuccessWatch.
class RVButton : public Component {
public:
    // Set by the scene. What the button shows may be absent.
    std::string ID;  // the videos of the day are counted by it; buttons may share one
    int dailyLimit = 3;
    std::string rvEvent;  // how reports call this place
    Ref<Button> watchAdButton;
    Ref<Label> limitText;
    Ref<SceneObject> watchIcon, replaceUIIfNoRV;  // one or the other
    bool hideAfterClick = true;
    bool hideAfterClickTemporarily = false;
    bool isAlwaysAvailable = false;  // the limit is only told
    bool shouldIncreaseCount = true;
    Wiring<> onRVSuccessWatch, onRVFailWatch;

    bool DailyLimitReached() const { return !IsDailyRewardAvailable(); }
    bool IsDailyRewardAvailable() const;
    // Whether the player still needs to watch.
    void RefreshNoRVState();
    virtual void SetDataRVCount();

    void OnClick();
    void OnRVWatched(bool success);
    void Hide() { SetShown(false); }
    void Show() { SetShown(true); }

    void OnStarted() override;

private:
    void IncreaseCounter();
    void SetShown(bool isShown);

    bool isNoRVActive = false;
};
