#include "home/retention/streak/login_streak_freeze_controller.h"

#include "core/localization/words.h"
#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/shell/top_bar_panel_iap.h"
#include "home/workshop/editor/price_text.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using Mistvale::NetworkDateTime;

namespace {

constexpr const char *stampKey = "FirstFreezeShownTimeStamp", *seenKey = "FreezeOfferSeen";

void SaveSeen(bool isSeen) { SaveController::Instance()->Save(seenKey, false, isSeen); }

}  // namespace

void LoginStreakFreezeController::OnStarted() {
    if (saveYourStreakPopup) saveYourStreakPopup->OnClosed.Add(this, &LoginStreakFreezeController::MarkFreezeOfferSeen);
}

void LoginStreakFreezeController::MarkFreezeOfferSeen() {
    // Who went for gems finds it again afterwards, and an offer that is over leaves the next one unseen.
    if (!PanelController::IsOpen<TopBarPanelIAP>() && !firstFreezeShowMsgTimeStamp.IsNone()) SaveSeen(true);
}

void LoginStreakFreezeController::Init(std::shared_ptr<const Sprite> sprite,
                                       const LoginStreakRewardData& rewardItemData, int dayCount, int lostDayStreak) {
    const DateTime now = NetworkDateTime::Now();
    Write(descriptionUpperText, Format(Words("popups_saveStreak_desc_upper"), lostDayStreak + 1));
    firstFreezeShowMsgTimeStamp = SaveController::Instance()->Load<DateTime>(stampKey, false);
    if (firstFreezeShowMsgTimeStamp.IsNone()) {
        SaveSeen(false);
        SaveTimeStamp(now);
    }
    if (now > End()) return LoseStreak();

    const bool isWildCards = rewardItemData.type == LoginStreakRewardType::WildCards && wildCard;
    if (wildCard) wildCard->SetActive(isWildCards);
    if (currentItemIcon) {
        currentItemIcon->Object()->SetActive(!isWildCards);
        currentItemIcon->SetSprite(std::move(sprite));
    }
    if (currentItemAmountText) {
        currentItemAmountText->SetText(FormatNumber::Format(rewardItemData.amount));
        currentItemAmountText->Object()->SetActive(rewardItemData.type != LoginStreakRewardType::Unit &&
                                                   rewardItemData.type != LoginStreakRewardType::Chest);
    }
    Write(dayAmountText, Format(Words("popups_saveStreak_day"), dayCount));
    gemCost = gemCostBase + dayCount * gemCostIncreasePerDay;
    Write(gemCostText, std::to_string(gemCost));
}

void LoginStreakFreezeController::OpenPopUp(bool isAutomatic) {
    auto tutorial = TutorialController::Instance();
    if (isAutomatic && tutorial && !tutorial->IsTutorialOnEnterSceneOver()) return;
    if (firstFreezeShowMsgTimeStamp.IsNone()) return;
    if (isAutomatic && SaveController::Instance()->Load<bool>(seenKey, false)) return;
    if (!IsFreezeOfferActive()) return LoseStreak();
    if (saveYourStreakPopup) saveYourStreakPopup->Open();
}

bool LoginStreakFreezeController::IsFreezeOfferActive() const {
    return !firstFreezeShowMsgTimeStamp.IsNone() && NetworkDateTime::Now() < End();
}

void LoginStreakFreezeController::SaveTimeStamp(DateTime date) {
    firstFreezeShowMsgTimeStamp = date;
    SaveController::Instance()->Save(stampKey, false, date);
}

void LoginStreakFreezeController::LoseStreak() {
    SaveTimeStamp({});
    SaveSeen(false);
    if (saveYourStreakPopup) saveYourStreakPopup->Close();
    LoginStreakController::Instance()->LoseStreak(true);
}

void LoginStreakFreezeController::OnFrame() {
    if (firstFreezeShowMsgTimeStamp.IsNone()) return;
    TimeSpan left = End() - NetworkDateTime::Now();
    if (left < TimeSpan()) {
        left = {};
        LoseStreak();
    }
    const std::string time = FormatNumber::TimeLeft(left, "hh mm ss");
    Write(timeLeftText, Words("popups_saveStreak_timeLeft") + " " + time);
    PriceText::Recolour(gemCostText, gemCost, CurrencyType::Gems);
    Write(LoginStreakController::Instance()->timeLeftOnMenuButton, time);
}

void LoginStreakFreezeController::OnFreezeWithGemsClicked() {
    // Two quick taps buy it once.
    if (firstFreezeShowMsgTimeStamp.IsNone()) return;
    if (!CurrencyController::Instance()->Pay({.gems = gemCost}, PlacementType::LoginStreak_FreezeUsed)) return;
    SaveTimeStamp({});
    SaveSeen(false);
    LoginStreakController::Instance()->ClaimReward(LoginStreakRewardStatus::Frozen);
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackGemCostEvent(gemCost, "签到冻结");
    if (saveYourStreakPopup) saveYourStreakPopup->Close();
}
