// The calendar of rewards for coming back: days fetched, missed and saved.
#include "home/retention/streak/login_streak_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

using Mistvale::NetworkDateTime;
using enum LoginStreakRewardStatus;
using enum LoginStreakRewardType;

namespace {

class Streak : public GameWorld {
protected:
    Streak() {
        ComeOn(0);
        Start<UnitsHolder, SOHolder, CurrencyController, CardController, ArenaProgressionController>();
        ArenaProgressionController::Instance()->currentArenaIndex = 2;
        Begin();
    }

    void Begin() {
        if (streak) Destroy(streak->Object());
        Frames(1);
        streak = SceneObject::Create("Streak")->Add<LoginStreakController>();
        streak->allDaysCollections = {
            {"A", {{10, Coins_Small}, {5, Gems_Small}, {20, Wood_Small}, {7, Gems_Large}}, ""},
            {"B", {{1, Gems_Small}, {2, Gems_Small}}, ""}};
        streak->Init();
    }
    static void ComeOn(int day, double hour = 12) {
        NetworkDateTime::UpdateNetworkDateTime(DateTime(2026, 3, 1) + TimeSpan::FromDays(day) +
                                               TimeSpan::FromHours(hour));
    }
    // The game is closed meanwhile.
    void ReturnOn(int day) {
        ComeOn(day);
        Begin();
    }
    void Claim() {
        ASSERT_TRUE(streak->HasClaimableReward());
        streak->ClaimReward();
        Frames(40, 1 / 60.);
    }
    static int Owned(CurrencyType type) { return CurrencyController::Instance()->GetAmount(type); }

    Ref<LoginStreakController> streak;
};

TEST_F(Streak, PaysADayAndStartsAnewBehindTheLast) {
    EXPECT_FALSE(streak->HasClaimableReward());  // the first day is only the beginning
    for (int day = 1; day <= 4; ++day) {
        ReturnOn(day);
        Claim();
        EXPECT_FALSE(streak->HasClaimableReward());
    }
    EXPECT_EQ(Owned(CurrencyType::Coin), 30);  // 2 arenas x 1.5 x 10
    EXPECT_EQ(Owned(CurrencyType::Wood), 60);
    EXPECT_EQ(Owned(CurrencyType::Gems), 12);
    EXPECT_EQ(streak->streak, -1);
    EXPECT_EQ(streak->currentCollectionIndex, 1);
    EXPECT_EQ(streak->loginStreakItemData.size(), 2u);
}

TEST_F(Streak, GoesOnAfterADayThatWasNotFetched) {
    ReturnOn(1);
    EXPECT_TRUE(streak->HasClaimableReward());
    ReturnOn(2);
    EXPECT_EQ(streak->streak, 0);
    EXPECT_EQ(streak->loginStreakItemData[0].status, Unlocked);
    EXPECT_TRUE(streak->HasClaimableReward());
    Claim();
    EXPECT_EQ(Owned(CurrencyType::Gems), 5);
}

TEST_F(Streak, MidnightBringsTheNextReward) {
    ReturnOn(1);
    Claim();
    ComeOn(1, 23.9);
    Frames(70, 1 / 60.);
    EXPECT_FALSE(streak->HasClaimableReward());
    ComeOn(2, 0.001);
    Frames(70, 1 / 60.);
    EXPECT_TRUE(streak->HasClaimableReward());
}

TEST_F(Streak, MidnightBringsTheNextRewardToWhoHasJustFetchedOne) {
    ReturnOn(1);
    ComeOn(1, 23.999);
    Frames(50, 1 / 60.);
    streak->ClaimReward();
    ComeOn(2, 0);
    Frames(70, 1 / 60.);
    EXPECT_EQ(streak->streak, 0);
    EXPECT_TRUE(streak->HasClaimableReward());
}

TEST_F(Streak, IsNotStuckWhenTheGameEndsRightAfterAReward) {
    ReturnOn(1);
    streak->ClaimReward();
    ReturnOn(2);
    EXPECT_EQ(streak->streak, 0);
    EXPECT_TRUE(streak->HasClaimableReward());
}

TEST_F(Streak, GemsSaveItAfterADayAway) {
    ReturnOn(1);
    Claim();
    ReturnOn(3);
    EXPECT_TRUE(streak->freezeController->IsFreezeOfferActive());
    EXPECT_EQ(streak->freezeController->gemCost, 60);
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Gems, 100, PlacementType::None);
    streak->freezeController->OnFreezeWithGemsClicked();
    streak->freezeController->OnFreezeWithGemsClicked();
    Frames(40, 1 / 60.);
    EXPECT_EQ(Owned(CurrencyType::Gems), 100 - 60 + 5);
    EXPECT_EQ(streak->streak, 1);
    EXPECT_EQ(streak->loginStreakItemData[1].status, Frozen);
}

TEST_F(Streak, IsLostWhenNobodySavesItInTime) {
    ReturnOn(1);
    Claim();
    ReturnOn(3);
    ComeOn(3, 14.1);
    Frames(2);
    EXPECT_EQ(streak->streak, -1);
    EXPECT_EQ(streak->loginStreakItemData[0].status, Locked);
    EXPECT_FALSE(streak->HasClaimableReward());
    ReturnOn(4);
    EXPECT_TRUE(streak->HasClaimableReward());
}

// Another version may know more kinds of rewards, or states of a day.
TEST_F(Streak, KeepsItsOrderWhenADayCannotBeRead) {
    ReturnOn(1);
    Claim();
    constexpr const char* daysKey = "LoginStreakItemData";
    auto days = SaveController::Instance()->Load<Json>(daysKey, false);
    days.As<Json::Array>()[0]["status"] = 99;
    SaveController::Instance()->Save(daysKey, false, days);
    ReturnOn(2);
    Claim();
    EXPECT_EQ(Owned(CurrencyType::Gems), 5);
}

TEST_F(Streak, TheLastRewardWaits) {
    for (int day = 1; day <= 3; ++day) {
        ReturnOn(day);
        Claim();
    }
    ReturnOn(4);
    ReturnOn(9);
    EXPECT_FALSE(streak->freezeController->IsFreezeOfferActive());
    Claim();
    EXPECT_EQ(Owned(CurrencyType::Gems), 12);
}

}  // namespace
