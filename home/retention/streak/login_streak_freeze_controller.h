#pragma once
#include <memory>

#include "engine/base/date_time.h"
#include "engine/object/component.h"
#include "home/retention/streak/login_streak_data.h"

class ImageView;
class Label;
class PopUp;
struct Sprite;

// Offers to save a streak with gems, for two hours after the player has come back.
class LoginStreakFreezeController : public Component {
public:
    DateTime firstFreezeShowMsgTimeStamp;  // none: there is no offer
    int freezeDurationHours = 2;
    int gemCostBase = 20, gemCostIncreasePerDay = 10;  // for each day of the calendar
    int gemCost = 25;

    // Set by the scene; each may be absent.
    Ref<PopUp> saveYourStreakPopup;
    Ref<ImageView> currentItemIcon;
    Ref<SceneObject> wildCard;
    Ref<Label> currentItemAmountText, dayAmountText, timeLeftText, gemCostText, descriptionUpperText;

    // The reward at the end of the calendar is what the player would lose.
    void Init(std::shared_ptr<const Sprite> sprite, const LoginStreakRewardData& rewardItemData, int dayCount,
              int lostDayStreak);
    void OpenPopUp(bool isAutomatic);
    bool IsFreezeOfferActive() const;
    void SaveTimeStamp(DateTime date);
    void LoseStreak();

    void OnFreezeWithGemsClicked();
    void OnResetClicked() { LoseStreak(); }
    void MarkFreezeOfferSeen();

    void OnStarted() override;
    void OnFrame() override;

private:
    DateTime End() const { return firstFreezeShowMsgTimeStamp + TimeSpan::FromHours(freezeDurationHours); }
};
