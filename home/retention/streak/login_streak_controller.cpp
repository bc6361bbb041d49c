#include "home/retention/streak/login_streak_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/localization/words.h"
#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/progression/cashier.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/quests/quest_chests.h"
#include "home/retention/streak/login_reward_item.h"
#include "home/retention/streak/login_streak_rewards_panel.h"
#include "home/shell/agenda.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using Mistvale::NetworkDateTime;
using enum LoginStreakRewardStatus;
using enum LoginStreakRewardType;

namespace {

struct Catalogue {
    std::vector<LoginStreakAllDaysCollection> collections;
    static void Fields(auto& field) { field("collections", &Catalogue::collections); }
};

constexpr const char *daysKey = "LoginStreakItemData", *loginKey = "LastLoginMidnightUtc";

bool IsOn() { return Ravelok::LoginStreakConfig::GetConfig()->dailyLogin; }

// New players have other things to learn first.
bool IsMenuLearned() {
    auto tutorial = TutorialController::Instance();
    return !tutorial || tutorial->IsTutorialOnEnterSceneOver();
}

bool IsOwned(const std::string& unit) {
    auto cards = CardController::Instance();
    auto card = cards && !unit.empty() ? cards->GetUnitCardData(unit) : nullptr;
    return card && card->isUnlocked;
}

}  // namespace

void LoginStreakController::OnInitialized() {
    if (allDaysCollections.empty())
        if (auto catalogue = Assets<Catalogue>::Load("config/login_streak"))
            allDaysCollections = catalogue->collections;
    freezeController = Get<LoginStreakFreezeController>();
    if (!freezeController) freezeController = Object()->Add<LoginStreakFreezeController>();
    SetUIAndOpenPopUpIfNewDay();
}

// The calendar and its days.

LoginStreakItemData* LoginStreakController::Current() {
    const int day = streak + 1;
    return day >= 0 && day < DayCount() ? &loginStreakItemData[size_t(day)] : nullptr;
}

const LoginStreakAllDaysCollection* LoginStreakController::Collection() const {
    return allDaysCollections.empty() ? nullptr : &allDaysCollections[size_t(currentCollectionIndex)];
}

DateTime LoginStreakController::GetTodayMidnightUtc() { return NetworkDateTime::Now().Date(); }

DateTime LoginStreakController::LoadLastLoginMidnightUtc() const {
    return SaveController::Instance()->Load<DateTime>(loginKey, false);
}

void LoginStreakController::SaveLastLoginMidnightUtc(DateTime date) const {
    SaveController::Instance()->Save(loginKey, false, date);
    SaveController::Instance()->Save("LastLoginMidnightUtcString", false, date.Text("yyyy-MM-dd HH:mm:ss") + " UTC");
}

int LoginStreakController::GetDaysInBetween() const {
    const DateTime last = LoadLastLoginMidnightUtc();
    return last.IsNone() ? 0 : (GetTodayMidnightUtc() - last).Days();
}

// One that can't be read keeps its place, or all behind it would come a day early.
LoginStreakController::Days LoginStreakController::GetLoginStreakItemData() const {
    const auto saved = SaveController::Instance()->Load<std::vector<Json>>(daysKey, false);
    if (saved.empty()) return loginStreakItemData;
    Days days(saved.size());
    for (size_t i = 0; i < days.size(); ++i) Salvage::TryRead(saved[i], days[i]);
    return days;
}

void LoginStreakController::SaveDays() const { SaveController::Instance()->Save(daysKey, false, loginStreakItemData); }

void LoginStreakController::SaveAll() const {
    SaveController::Instance()->Save("CurrentCollectionIndex", false, currentCollectionIndex);
    SaveController::Instance()->Save("Streak", false, streak);
    SaveDays();
}

void LoginStreakController::LoadCalendar(int days) {
    // The streak never stands on the last day: that one waits until it is fetched.
    streak = std::clamp(SaveController::Instance()->Load<int>("Streak", false, -1), -1, std::max(-1, days - 2));
    loginStreakItemData.assign(size_t(days), {});
    loginStreakItemData = GetLoginStreakItemData();
    loginStreakItemData.resize(size_t(days));
}

// Rewards of an old save give way to today's, once.
void LoginStreakController::MigrateRewards() {
    constexpr const char* doneKey = "RewardsMigrationV1Done";
    auto game = GameController::Instance();
    if (!game || game->GetGameAmount() <= 0 || SaveController::Instance()->Load<bool>(doneKey, false)) return;
    for (auto& day : loginStreakItemData) day._loginRewardItems.clear();
    SaveController::Instance()->Save(doneKey, false, true);
    SaveDays();
}

void LoginStreakController::FillInRewardDataFromScriptable() {
    const auto* collection = Collection();
    if (!collection) return;
    finalUnitRewardID = collection->idUnitFinalReward;
    const bool isOwned = IsOwned(finalUnitRewardID);
    for (size_t i = 0; i < loginStreakItemData.size(); ++i) {
        auto& rewards = loginStreakItemData[i]._loginRewardItems;
        if (!rewards.empty()) continue;
        rewards.push_back(collection->loginStreakItemData[i]);
        if (isOwned && rewards.front().type == Unit) rewards.front().type = WildCards;
    }
}

// Looking at it.

void LoginStreakController::SetUIAndOpenPopUpIfNewDay(bool shouldOpenPopUpIfNewDay) {
    if (!IsOn() || allDaysCollections.empty()) return;
    _isInSetup = true;
    struct Ending {
        LoginStreakController& self;
        ~Ending() { self._isInSetup = false; }
    };
    {
        Ending ending{*this};
        SetUp();
    }
    // What was lost or passed over meanwhile changes the whole picture.
    if (std::exchange(_pendingReinitializeAfterSetup, false)) return SetUIAndOpenPopUpIfNewDay(shouldOpenPopUpIfNewDay);
    ShowDaysInARow();
    if (shouldOpenPopUpIfNewDay) ShowPopUpIfReady();
}

void LoginStreakController::SetUp() {
    _nextResetUtc = GetTodayMidnightUtc() + TimeSpan::FromDays(1);
    currentCollectionIndex = std::clamp(SaveController::Instance()->Load<int>("CurrentCollectionIndex", false), 0,
                                        int(allDaysCollections.size()) - 1);
    LoadCalendar(int(Collection()->loginStreakItemData.size()));
    // Whoever left the game right after a reward, or fetched it right before midnight, still comes one day further.
    const bool isShown = _delayedClaimUiRefreshRoutine.IsRunning() && GetDaysInBetween() <= 0;
    if (auto day = Current(); day && day->IsFetched() && !isShown) {
        _delayedClaimUiRefreshRoutine.Stop();
        GoToNextDay();
        LoadCalendar(int(Collection()->loginStreakItemData.size()));
    }
    MigrateRewards();
    FillInRewardDataFromScriptable();
    if (IsNewLoginDay() && PassOverUnclaimedDay()) {
        _pendingReinitializeAfterSetup = true;
        return;
    }
    Show(closeButton, false);
    for (int i = 0; i <= streak; ++i)
        if (auto& status = loginStreakItemData[size_t(i)].status; status == Locked) status = Unlocked;
    CreateVisibleRewardItems();
    SaveDays();
    if (LoadLastLoginMidnightUtc().IsNone()) SaveLastLoginMidnightUtc(GetTodayMidnightUtc());
    ShowToday();
}

// A reward that nobody has fetched in its day is lost, but for the last one.
bool LoginStreakController::PassOverUnclaimedDay() {
    auto day = Current();
    if (!day || IsLast(streak + 1) || day->status != Unlocked) return false;
    day->status = Locked;
    ++streak;
    SaveAll();
    return true;
}

void LoginStreakController::ShowToday() {
    const int days = GetDaysInBetween();
    auto day = Current();
    if (days == 1) {
        freezeController->SaveTimeStamp({});
        SaveLastLoginMidnightUtc(GetTodayMidnightUtc());
        const bool isDone = !day || day->IsFetched();
        OfferClaim(!isDone);
        if (isDone) return;
        SetRewardClaimable();
        shouldOpenNormalPopUp = true;
    } else if (days <= 0) {
        if (!day) return;
        OfferClaim(day->status == Unlocked);
        if (day->status != Unlocked) return;
        SetRewardClaimable();
        shouldOpenNormalPopUp = true;
    } else if (streak < 0) {  // nothing is at stake, and what was not fetched still waits
        SaveLastLoginMidnightUtc(GetTodayMidnightUtc());
        ShowToday();
    } else if (loginStreakItemData.back().status == Unlocked) {
        streak = DayCount() - 2;
        SaveController::Instance()->Save("Streak", false, streak);
        shouldOpenFreezePopUp = false;
        OfferClaim(true);
        SetRewardClaimable();
        shouldOpenNormalPopUp = true;
    } else {
        PutStreakAtStake();
    }
}

// Who has nothing to fetch leaves by the cross: days may pass while the calendar is open.
void LoginStreakController::OfferClaim(bool isOffered) const {
    Show(claimButton, isOffered);
    if (!isOffered && dailyLoginPopup && dailyLoginPopup->closeButton) dailyLoginPopup->SetCloseButton(true);
}

void LoginStreakController::PrepareFreeze() {
    OfferClaim(false);
    shouldOpenNormalPopUp = false;
    if (dailyLoginPopup) dailyLoginPopup->Close();
    auto reward = loginStreakItemData.back()._loginRewardItems.front();
    const auto icon = GetRewardIconByType(reward);
    reward.amount = GrantedAmount(reward);
    freezeController->Init(icon, reward, DayCount(), streak);
}

void LoginStreakController::PutStreakAtStake() {
    PrepareFreeze();
    shouldOpenFreezePopUp = !freezeController->firstFreezeShowMsgTimeStamp.IsNone();  // or it was too late
}

void LoginStreakController::ShowPopUpIfReady() {
    if (!shouldOpenNormalPopUp && !shouldOpenFreezePopUp) return;
    // In the first arena its button is enough: nothing comes between a new player's battles.
    if (!IsOn() || !IsMenuLearned() || CurrentArena() < 1 || coming.IsRunning()) return;
    coming = Start(ShowPopUp());
}

Routine LoginStreakController::ShowPopUp() {
    const Agenda::Turn turn(Due::Calendar);
    co_await turn.Come();
    const bool isStreakAtStake = std::exchange(shouldOpenFreezePopUp, false);
    if (std::exchange(shouldOpenNormalPopUp, false)) {
        if (!HasClaimableReward() || !dailyLoginPopup) co_return;
        // On a new day the reward is the way out. The last one waits for as long as the player likes.
        if (dailyLoginPopup->closeButton) dailyLoginPopup->SetCloseButton(HasMissedADayInBetween());
        dailyLoginPopup->Open();
    } else if (isStreakAtStake) {
        freezeController->OpenPopUp(true);
    }
}

void LoginStreakController::OpenFromMenu() {
    Show(closeButton, true);
    const auto day = Current();
    if (!day)
        return Log::Warning(Format("[LoginStreak] OpenFromMenu out of range. streak={0}, currentIndex={1}, count={2}",
                                   streak, streak + 1, DayCount()));
    const bool isClaimable = !day->IsFetched() && (day->status == Unlocked || IsNewLoginDay());
    if (isClaimable) SetRewardClaimable();
    if (HasMissedADayInBetween() && streak >= 0) {
        if (loginStreakItemData.back().status != Unlocked) {
            PrepareFreeze();
            return freezeController->OpenPopUp(false);
        }
        streak = std::max(DayCount() - 2, -1);
        SaveController::Instance()->Save("Streak", false, streak);
    }
    OfferClaim(isClaimable);
    if (!dailyLoginPopup) return;
    if (dailyLoginPopup->closeButton) dailyLoginPopup->SetCloseButton(true);
    dailyLoginPopup->Open();
}

void LoginStreakController::SetRewardClaimable() {
    auto day = Current();
    if (!day) return;
    if (day->status == Locked) {
        day->status = Unlocked;
        SaveDays();
        if (IsLast(streak + 1)) CreateVisibleRewardItems();  // without its padlock
    }
    if (IsLast(streak + 1) || loginRewardItems.empty()) return;
    const int place = streak + 1 - _firstVisibleIndex, last = int(loginRewardItems.size()) - 1;
    if (place >= 0 && place <= last) return loginRewardItems[size_t(place)]->SetTodayRewardText();
    loginRewardItems[size_t(std::clamp(place, 0, last))]->SetNextRewardText();
    Log::Warning(
        Format("[LoginStreak] Today index {0} not visible (firstVisible={1}).", streak + 1, _firstVisibleIndex));
}

// Three days at most, from the one before today on, and the last day of all.
void LoginStreakController::CreateVisibleRewardItems() {
    loginRewardItems.clear();
    const int last = DayCount() - 1, today = std::clamp(streak + 1, 0, std::max(last, 0));
    const auto show = [this](const Ref<LoginRewardItem>& item, int day, const LoginRewardItem::Look& look) {
        LoginStreakItemData shown = loginStreakItemData[size_t(day)];
        const auto icon = GetRewardIconByType(shown._loginRewardItems.front());
        shown._loginRewardItems.front().amount = GrantedAmount(shown._loginRewardItems.front());
        item->Init(shown, icon, day + 1, look);
    };
    if (specialRewardItem && last >= 0) {
        const bool isToday = today == last && loginStreakItemData.back().status == Unlocked;
        show(specialRewardItem, last, {isToday, false, true, true});
    }
    Show(previewButton, IsEndingWithAUnit());
    _firstVisibleIndex = std::max(last - 3, 0);
    if (today < last) _firstVisibleIndex = std::clamp(today - 1, 0, _firstVisibleIndex);
    if (!gridParent || !rewardItemsUIPrefab) return;
    for (int i = gridParent->ChildCount() - 1; i >= 0; --i) {
        gridParent->Child(i)->SetActive(false);
        Destroy(gridParent->Child(i));
    }
    for (int day = _firstVisibleIndex; day < std::min(_firstVisibleIndex + 3, last); ++day) {
        auto item = Instantiate(rewardItemsUIPrefab, gridParent)->Get<LoginRewardItem>();
        item->Object()->SetActive(true);
        loginRewardItems.push_back(item);
        show(item, day, {.isHighlighted = day == today});
    }
    // The calendar may be open: a new day comes at midnight.
    if (auto row = gridParent->Get<LayoutGroup>()) row->LayOutSoon();
}

std::shared_ptr<const Sprite> LoginStreakController::GetRewardIconByType(const LoginStreakRewardData& reward) const {
    if (reward.type == Chest) return ClosedChest(Chests::ChestType(reward.amount));
    if (reward.type == Unit) {
        auto units = UnitsHolder::Instance();
        auto unit = units && !finalUnitRewardID.empty() ? units->GetUnitDataById(finalUnitRewardID) : nullptr;
        return unit ? unit->wholeBodyWhiteOutline : nullptr;
    }
    return size_t(reward.type) < rewardsIcons.size() ? rewardsIcons[size_t(reward.type)] : nullptr;
}

// Fetching a reward, and what follows.

void LoginStreakController::ClaimReward(Status claimedStatus) {
    auto day = Current();
    if (!day || day->IsFetched()) return;
    day->status = claimedStatus;
    SaveDays();
    Show(claimButton, false);
    UpdateNotifyDot();
    _delayedClaimUiRefreshRoutine.Stop();
    _delayedClaimUiRefreshRoutine = AfterReal(0.5, [this] {
        GoToNextDay();
        SetUIAndOpenPopUpIfNewDay();
    });
    SaveLastLoginMidnightUtc(GetTodayMidnightUtc());
    GrantReward();
}

void LoginStreakController::GoToNextDay() {
    if (++streak + 1 >= DayCount()) {
        streak = -1;
        currentCollectionIndex = (currentCollectionIndex + 1) % int(allDaysCollections.size());
        loginStreakItemData.assign(Collection()->loginStreakItemData.size(), {});
    }
    SaveAll();
}

int LoginStreakController::GrantedAmount(const LoginStreakRewardData& reward) {
    const bool isFixed =
        reward.type == Gems_Small || reward.type == Gems_Medium || reward.type == Gems_Large || reward.type > WildCards;
    // Nobody goes away with nothing: the first arena gives what the second one does.
    return isFixed ? reward.amount : int(float(std::max(CurrentArena(), 1)) * 1.5f * float(reward.amount));
}

// None for a unit, which joins by itself.
Reward LoginStreakController::RewardOf(const LoginStreakRewardData& day) {
    switch (day.type) {
        case Coins_Small:
        case Coins_Medium:
        case Coins_Large:
            return {RewardType::Coin, GrantedAmount(day)};
        case Wood_Small:
        case Wood_Medium:
        case Wood_Large:
            return {RewardType::Wood, GrantedAmount(day)};
        case Gems_Small:
        case Gems_Medium:
        case Gems_Large:
            return {RewardType::Gem, GrantedAmount(day)};
        case WildCards:
            return {RewardType::WildCards, GrantedAmount(day)};
        case Chest:
            return Reward::ChestOf(Chests::ChestType(day.amount), CurrentArena());
        case Unit:
            break;
    }
    return {};
}

void LoginStreakController::GrantReward() {
    auto reward = Current()->_loginRewardItems.front();
    const auto icon = GetRewardIconByType(reward);
    Cashier::Hand(RewardOf(reward), {PlacementType::LoginStreak_Reward});
    if (reward.type == Chest) {
        ShowQueuedChests();
    } else if (reward.type == Unit) {
        UnlockFinalUnit();
    } else if (auto panel = LoginStreakRewardsPanel::Instance) {
        reward.amount = GrantedAmount(reward);
        panel->SetData(reward, icon);
        PanelController::Instance()->OpenSinglePanel(panel, 0.5f);
    }
    if (dailyLoginPopup) dailyLoginPopup->Close();
}

bool LoginStreakController::IsEndingWithAUnit() const {
    if (loginStreakItemData.empty()) return false;
    const auto& rewards = loginStreakItemData.back()._loginRewardItems;
    return !rewards.empty() && rewards.front().type == LoginStreakRewardType::Unit;
}

void LoginStreakController::PreviewFinalUnit() { UnitPreviewPanel::Preview(finalUnitRewardID); }

void LoginStreakController::UnlockFinalUnit() const {
    auto cards = CardController::Instance();
    auto card = cards && !finalUnitRewardID.empty() ? cards->GetUnitCardData(finalUnitRewardID) : nullptr;
    if (!card || card->isUnlocked) return;
    card->UpdateUnlocked(true);
    cards->Save();
    cards->onAnyCardDataChange();
    if (auto reports = AnalyticsController::Instance()) reports->CheckFariyState();
    if (auto conclusion = ConclusionController::Instance()) conclusion->Start(conclusion->ShowUnlockCard(card));
}

void LoginStreakController::LoseStreak(bool reinitializeUI) {
    streak = -1;
    for (auto& day : loginStreakItemData) day.status = Locked;
    SaveLastLoginMidnightUtc(GetTodayMidnightUtc());
    SaveController::Instance()->Save("Streak", false, streak);
    SaveDays();
    if (!reinitializeUI) return;
    if (_isInSetup)
        _pendingReinitializeAfterSetup = true;
    else
        SetUIAndOpenPopUpIfNewDay();
}

// Time goes on.

bool LoginStreakController::HasClaimableReward() const {
    const auto day = Current();
    return day && !day->IsFetched() && (day->status == Unlocked || IsNewLoginDay());
}

void LoginStreakController::UpdateNotifyDot() {
    Show(notifyDot, HasClaimableReward() || freezeController->IsFreezeOfferActive());
}

// Today counts as soon as there is something to fetch. On the very first day there is nothing yet.
void LoginStreakController::ShowDaysInARow() const {
    const auto day = Current();
    const int days = streak + 1 + (HasClaimableReward() || (day && day->IsFetched()));
    for (const auto& label : {dayText, streakTextOnMenuButton}) {
        if (!label) continue;
        label->SetText(std::to_string(days));
        label->Object()->Parent()->SetActive(days > 0);
    }
}

void LoginStreakController::OnFrame() {
    untilNextLook -= Time::UnscaledDelta();
    if (untilNextLook > 0 || !IsOn() || _nextResetUtc.IsNone()) return;
    untilNextLook = 1;
    if (NetworkDateTime::Now() >= _nextResetUtc) SetUIAndOpenPopUpIfNewDay();
    const TimeSpan left = std::max(_nextResetUtc - NetworkDateTime::Now(), TimeSpan());
    const std::string time = FormatNumber::TimeLeft(left, "hh mm");
    UpdateNotifyDot();
    const auto day = Current();
    const bool waitsForEnd = day && IsLast(streak + 1) && day->status == Unlocked;
    if (timeLeftText) {
        timeLeftText->Object()->SetActive(!waitsForEnd);
        timeLeftText->SetText(Words("forge_tracker_nextReward") + " " + time);
    }
    if (freezeController->firstFreezeShowMsgTimeStamp.IsNone()) Write(timeLeftOnMenuButton, time);
}
