// Rewards for videos: what counts, what doesn't, and what players get who bought themselves free.
#include "engine/ui/controls.h"
#include "engine/ui/ui_rect.h"
#include "home/result/moving_arrow_multiplier.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/rv_button_end_screen.h"
#include "player/purse/currency_controller.h"
#include "player/videos/rewarded_ad_controller.h"
#include "player/videos/rv_buttons_controller.h"
#include "sdk/ads/abstract_rewarded_video_ad.h"
#include "sdk/ads/iaa.h"
#include "sdk/mv.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

using Mistvale::IAA::IAA;
using Tessaro::Internal::IAP::StoreController;

namespace {

// A video that ends as the test wants.
class TestVideo : public Mistvale::IAA::Impl::AbstractRewardedVideoAd {
public:
    enum class End { Watched, ClosedEarly, Broken };
    static inline End end = End::Watched;
    static inline int shows = 0;

    void Load() override {}
    void Show() override {
        ++shows;
        if (end == End::Broken) return onError(7);
        onClose(end == End::Watched);
    }
};

class Videos : public GameWorld {
protected:
    Videos() {
        IAA::device.makeRewardedVideo = [](const std::string&) {
            return SceneObject::Create("Video")->Add<TestVideo>();
        };
        *Mistvale::MV::ShouldRemoveAds = true;
        TestVideo::end = TestVideo::End::Watched;
        TestVideo::shows = 0;
        ComeOn(0);
        Begin();
    }
    ~Videos() override {
        IAA::device.makeRewardedVideo = {};
        *Mistvale::MV::ShouldRemoveAds = false;
    }

    static void ComeOn(int day) {
        Mistvale::NetworkDateTime::UpdateNetworkDateTime(DateTime(2026, 3, 1, 23) + TimeSpan::FromDays(day));
    }
    void Begin() {
        Start<StoreController, RVButtonsController, RewardedAdController>();
        button = AddButton<RVButton>();
    }
    template <class T>
    Ref<T> AddButton() {
        auto object = SceneObject::Create("Gift");
        object->Add<UiRect>();
        auto video = object->Add<T>();
        video->ID = "gift";
        video->dailyLimit = 2;
        video->hideAfterClick = false;
        video->watchAdButton = object->Add<Button>();
        video->onRVSuccessWatch.Add(video, [this] { ++gifts; });
        video->onRVFailWatch.Add(video, [this] { ++failures; });
        Frames(1);
        return video;
    }
    void Press() {
        button->watchAdButton->onClickNow();
        Frames(1);
    }

    Ref<RVButton> button;
    int gifts = 0, failures = 0;
};

TEST_F(Videos, ComeAFewTimesADay) {
    for (int i = 0; i < 5; ++i) Press();
    EXPECT_EQ(gifts, 2);
    EXPECT_FALSE(button->watchAdButton->isInteractable);
    EXPECT_TRUE(button->DailyLimitReached());

    Begin();  // the same day
    EXPECT_FALSE(button->watchAdButton->isInteractable);
    ComeOn(1);
    Begin();
    EXPECT_TRUE(button->watchAdButton->isInteractable);
    Press();
    EXPECT_EQ(gifts, 3);
}

TEST_F(Videos, GiveTheDayBackToButtonsThatStandAlready) {
    for (int i = 0; i < 2; ++i) Press();
    RewardedAdController::Instance()->ResetAllCnt();
    EXPECT_TRUE(button->watchAdButton->isInteractable);
}

TEST_F(Videos, MayHaveToBeWaitedFor) {
    button->adAvailableLoading = SceneObject::Create("Loading");
    button->adAvailableLoaded = SceneObject::Create("Ready");
    int limits = 0;
    button->onRVLimitReached.Add(button, [&] { ++limits; });
    const auto state = [&] {
        return std::tuple(button->adAvailableLoading->IsActive(), button->adAvailableLoaded->IsActive(),
                          button->watchAdButton->isInteractable);
    };
    button->OnRVNotAvailable();
    EXPECT_EQ(state(), std::tuple(true, false, false));
    RVButtonsController::Instance()->ResetAllRVButtons();
    EXPECT_EQ(state(), std::tuple(true, false, false)) << "a new day brings no video";
    button->OnRvAvailable(true);
    EXPECT_EQ(state(), std::tuple(false, true, true));
    Press();
    EXPECT_EQ(limits, 0);
    Press();
    EXPECT_EQ(limits, 1);
    button->OnRvAvailable(true);
    EXPECT_EQ(state(), std::tuple(false, true, false)) << "there are no more today";
}

TEST_F(Videos, TakeTheirTrimmingsWithThem) {
    const auto add = [&](const char* name, Ref<SceneObject> RVButton::*part) {
        return (*button).*part = SceneObject::Create(name);
    };
    const auto shine = add("Shine", &RVButton::shineEffect), offer = add("Offer", &RVButton::adAvailableParent),
               top = add("Top", &RVButton::topHolder), counter = add("Counter", &RVButton::counterDisplayObject);
    button->shouldHideAvailableParent = button->hideDisplayIfNotAvailable = true;
    const auto shown = [&] {
        return std::tuple(shine->IsActive(), offer->IsActive(), counter->IsActive(), top->IsActive());
    };
    button->OnRVNotAvailable();
    EXPECT_EQ(shown(), std::tuple(false, true, true, true)) << "it is only being fetched";
    button->OnRvAvailable(true);
    EXPECT_TRUE(shine->IsActive());
    for (int i = 0; i < 2; ++i) Press();
    EXPECT_EQ(shown(), std::tuple(false, false, true, true));
    button->OnStarted();
    EXPECT_EQ(shown(), std::tuple(false, false, false, true)) << "who comes back finds no counter";
    button->isAlwaysAvailable = true;
    button->OnStarted();
    EXPECT_EQ(shown(), std::tuple(true, false, false, false));
}

TEST_F(Videos, AreFoundThroughTheirList) {
    auto list = RVButtonsController::Instance();
    list->ShowEndOfChestRewardRVButton();  // nobody
    list->rvButtons = {button};
    button->Hide();
    list->ShowEndOfChestRewardRVButton();
    EXPECT_TRUE(list->GetEndOfChestRVButton()->Object()->IsActive());
    for (int i = 0; i < 2; ++i) Press();
    list->UnsubscribeAllButtons();
    RewardedAdController::Instance()->ResetAllCnt();
    EXPECT_FALSE(button->watchAdButton->isInteractable) << "it hasn't heard of the new day";
}

TEST_F(Videos, PayOnlyWhoWatchesToTheEnd) {
    *Mistvale::MV::ShouldRemoveAds = false;
    for (auto end : {TestVideo::End::ClosedEarly, TestVideo::End::Broken}) {
        TestVideo::end = end;
        Press();
    }
    EXPECT_EQ(gifts, 0);
    EXPECT_EQ(failures, 2);
    EXPECT_EQ(RewardedAdController::Instance()->GetWatchedRVCnt("gift"), 0);
}

// A second tap on the film's last button meets whatever lies below it.
TEST_F(Videos, AreNotFollowedByAPurchaseAtOnce) {
    Start<CurrencyController, StoreController, RVButtonsController, RewardedAdController>();
    button = AddButton<RVButton>();
    auto purse = CurrencyController::Instance();
    purse->ChangeAmount(CurrencyType::Gems, 100, PlacementType::None);
    Press();
    Frames(6);
    EXPECT_FALSE(purse->Pay({.gems = 10}, PlacementType::None));
    Frames(40);
    EXPECT_TRUE(purse->Pay({.gems = 10}, PlacementType::None));
}

TEST_F(Videos, TakeTheirButtonAwayForAMomentOrForGood) {
    button->hideAfterClickTemporarily = true;
    Press();
    EXPECT_FALSE(button->Object()->IsActive());
    Frames(30, 0.05);
    EXPECT_TRUE(button->Object()->IsActive());
    button->hideAfterClick = true;
    Press();
    Frames(30, 0.05);
    EXPECT_FALSE(button->Object()->IsActive());
}

TEST_F(Videos, AreLeftOutForThoseWhoPaidForIt) {
    *Mistvale::MV::ShouldRemoveAds = false;
    StoreController::Instance()->AddIAPItemData(Tessaro::Internal::IAP::IAPItemData::Now("ravelok.ads.no_video"));
    RVButtonsController::Instance()->UpdateNoRVBought();
    for (int i = 0; i < 3; ++i) Press();
    EXPECT_EQ(gifts, 2);  // the limit of the day stays
    EXPECT_EQ(TestVideo::shows, 0);
}

TEST_F(Videos, OfTheResultScreenCountOnlyForTheBestShot) {
    auto arrow = SceneObject::Create("Arrow")->Add<MovingArrowMultiplier>();
    auto result = AddButton<RVButtonEndScreen>();
    result->movingArrowMultiplier = arrow;
    arrow->rvButton = result;
    button = result;
    const auto stopAt = [&](float angle) {
        arrow->minRotation = arrow->maxRotation = angle;
        arrow->OnStarted();
        Frames(2, 0.1);
        arrow->StopMoving();
        Press();
        return arrow->multiplier;
    };
    EXPECT_EQ(stopAt(-80), 1.5f);
    EXPECT_EQ(stopAt(30), 2);
    EXPECT_EQ(RewardedAdController::Instance()->GetWatchedRVCnt("gift"), 0);
    EXPECT_EQ(stopAt(5), 3);
    EXPECT_EQ(RewardedAdController::Instance()->GetWatchedRVCnt("gift"), 1);
}

}  // namespace
