#pragma once
#include <string>

#include "engine/object/event.h"
#include "player/videos/rv_buttons_controller.h"

class Button;
class Label;

// Offers a reward for watching a video, a few times a day. Players who own the game without
// videos get the reward at once. What it is, the scene wires to onRVSuccessWatch.
class RVButton : public ListedVideoButton {
public:
    // Set by the scene. What the button shows may be absent.
    std::string ID;  // the videos of the day are counted by it; buttons may share one
    int dailyLimit = 3;
    std::string rvEvent;  // how reports call this place
    Ref<Button> watchAdButton;
    Ref<Label> limitText;
    Ref<SceneObject> watchIcon, replaceUIIfNoRV;  // one or the other
    // While a video is being fetched, and when it is there.
    Ref<SceneObject> adAvailableLoading, spinner, adNotAvailableParent, adAvailableLoaded;
    Ref<SceneObject> shineEffect;           // calls for a press as long as there is something to get
    Ref<SceneObject> adAvailableParent;     // gone with the day's last video, if it should be
    Ref<SceneObject> counterDisplayObject;  // the same, for who comes back later that day
    Ref<SceneObject> topHolder;             // nothing for buttons without a limit
    bool shouldHideAvailableParent = false, hideDisplayIfNotAvailable = false;
    bool hideAfterClick = true;
    bool hideAfterClickTemporarily = false;
    bool isAlwaysAvailable = false;  // the limit is only told
    bool shouldIncreaseCount = true;
    Wiring<> onRVSuccessWatch, onRVFailWatch;
    Wiring<> onRVLimitReached;  // no more today

    bool DailyLimitReached() const { return !IsDailyRewardAvailable(); }
    bool IsDailyRewardAvailable() const;
    // Whether the player still needs to watch.
    void RefreshNoRVState();
    virtual void SetDataRVCount();

    // For platforms that have to wait for their videos. Until somebody says so there always is one.
    void SetAdAvailable(bool adAvailable);
    void OnRVNotAvailable() { SetAdAvailable(false); }
    void OnRvAvailable(bool success) { SetAdAvailable(success); }

    void OnClick();
    void OnRVWatched(bool success);
    void Hide() { SetShown(false); }
    void Show() override { SetShown(true); }
    void Unsubscribe() override;

    void OnStarted() override;

private:
    bool IsOffered() const { return isAlwaysAvailable || IsDailyRewardAvailable(); }
    void IncreaseCounter();
    void ShowOffer();
    void SetShown(bool isShown);

    bool isNoRVActive = false, isReady = true;
};
