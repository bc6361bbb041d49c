#pragma once
#include "core/mono_singleton.h"
#include "engine/base/date_time.h"
#include "home/retention/streak/login_streak_data.h"
#include "home/retention/streak/login_streak_freeze_controller.h"
#include "player/purse/reward.h"

class Label;
class LoginRewardItem;
class PopUp;
struct Sprite;

// A calendar that pays for coming back. Every day one more reward can be fetched; what is not
// fetched by midnight is lost. After a whole day away the streak is at stake: gems save it for
// two hours. The last day of a calendar waits until it is fetched, and then the next one begins.
class LoginStreakController : public MonoSingleton<LoginStreakController> {
public:
    using Status = LoginStreakRewardStatus;
    using Days = std::vector<LoginStreakItemData>;

    std::vector<LoginStreakAllDaysCollection> allDaysCollections;  // config/login_streak, unless set before
    int currentCollectionIndex = 0;
    int streak = -1;  // the last day that has passed
    Days loginStreakItemData;
    std::string finalUnitRewardID;
    bool shouldOpenNormalPopUp = false, shouldOpenFreezePopUp = false;  // when their turn comes
    Ref<LoginStreakFreezeController> freezeController;

    // Set by the scene; each may be absent.
    Ref<PopUp> dailyLoginPopup;
    Ref<SceneObject> claimButton, closeButton;
    Ref<SceneObject> previewButton;  // of the unit at the end
    Ref<Label> dayText, streakTextOnMenuButton, timeLeftText, timeLeftOnMenuButton;
    Ref<SceneObject> notifyDot;  // of the menu's button
    Ref<SceneObject> gridParent, rewardItemsUIPrefab;
    Ref<LoginRewardItem> specialRewardItem;                   // the last day
    std::vector<std::shared_ptr<const Sprite>> rewardsIcons;  // from the first type to the wild cards

    std::vector<Ref<LoginRewardItem>> loginRewardItems;  // the days on show

    // Looks at the calendar anew. It opens as soon as the menu is free, when a reward is within reach; or, if it
    // shouldn't yet, at the next call of ShowPopUpIfReady.
    void SetUIAndOpenPopUpIfNewDay(bool shouldOpenPopUpIfNewDay = true);
    void ShowPopUpIfReady();
    void OpenFromMenu();
    void PreviewFinalUnit();

    void ClaimReward() { ClaimReward(Status::Claimed); }
    void ClaimReward(Status claimedStatus);
    void LoseStreak() { LoseStreak(true); }
    void LoseStreak(bool reinitializeUI);

    Days GetLoginStreakItemData() const;
    const std::string& FinalUnitRewardID() const { return finalUnitRewardID; }
    bool IsEndingWithAUnit() const;
    bool HasClaimableReward() const;
    // What the player really gets: most rewards grow with the arenas.
    static int GrantedAmount(const LoginStreakRewardData& reward);
    std::shared_ptr<const Sprite> GetRewardIconByType(const LoginStreakRewardData& reward) const;

    DateTime LoadLastLoginMidnightUtc() const;
    static DateTime GetTodayMidnightUtc();
    void SaveLastLoginMidnightUtc(DateTime date) const;
    int GetDaysInBetween() const;
    bool IsNewLoginDay() const { return GetDaysInBetween() == 1; }
    bool HasMissedADayInBetween() const { return GetDaysInBetween() > 1; }

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    int DayCount() const { return int(loginStreakItemData.size()); }
    // The day that is on, or none behind the end.
    LoginStreakItemData* Current();
    const LoginStreakItemData* Current() const { return const_cast<LoginStreakController*>(this)->Current(); }
    bool IsLast(int day) const { return day == DayCount() - 1; }
    const LoginStreakAllDaysCollection* Collection() const;

    void SetUp();
    void LoadCalendar(int days);
    void MigrateRewards();
    void FillInRewardDataFromScriptable();
    bool PassOverUnclaimedDay();
    void ShowToday();
    void PutStreakAtStake();
    Routine ShowPopUp();
    void SetRewardClaimable();
    void CreateVisibleRewardItems();
    void GoToNextDay();
    static Reward RewardOf(const LoginStreakRewardData& day);
    void GrantReward();
    void UnlockFinalUnit() const;
    void OfferClaim(bool isOffered) const;
    void PrepareFreeze();
    void UpdateNotifyDot();
    void ShowDaysInARow() const;
    void SaveDays() const;
    void SaveAll() const;

    DateTime _nextResetUtc;
    bool _isInSetup = false, _pendingReinitializeAfterSetup = false;
    RoutineHandle _delayedClaimUiRefreshRoutine, coming;
    int _firstVisibleIndex = 0;
    float untilNextLook = 0;  // seconds; the countdown shows minutes
};
