// The forge: how experience becomes levels, what they give, and what the pass adds to them.
#include <gmock/gmock.h>

#include "engine/base/device_clock.h"
#include "home/progression/cards/chest_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/forge/forge_reward_items.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

using Mistvale::NetworkDateTime;
using enum ForgeRewardType;

namespace {

const DateTime today(2026, 3, 2, 12);

class Forge : public GameWorld {
protected:
    Forge() {
        NetworkDateTime::UpdateNetworkDateTime(today);
        Begin();
    }
    // No level unlocks anything, so that every number is as plain as its rule.
    void Begin() {
        Start<CurrencyController, ArenaProgressionController, ChestController, ForgePassController, UtilitiesController,
              ForgeController>([](SceneObject& controllers) {
            auto forge = controllers.GetInChildren<ForgeController>();
            forge->baseExpNeeded = 5;
            forge->expIncrease = 2;
            forge->increaseStep = 3;
            forge->maxExpNeeded = 10;
            forge->Object()->Add<ForgeRewardsManager>()->forgeRewardsDatas = {
                {10, 20, 2, 10, 1, 3, {Chests::ChestType::Bronze, Chests::ChestType::Silver}},
                {25, 40, 2, 30, 1, 5, {Chests::ChestType::Gold, Chests::ChestType::Silver}}};
        });
        forge = ForgeController::Instance();
        pass = ForgePassController::Instance();
        UtilitiesController::Instance()->helperItemsData.clear();
        UtilitiesController::Instance()->wheelsData.clear();
    }
    std::shared_ptr<ForgeRewardsManager::LevelUpCache> Reach(int level) {
        int missing = forge->GetTotalExpForLevel(level) - forge->GetForgeSaveData().accumulatedExp;
        auto found = forge->Get<ForgeRewardsManager>()->SimulateStoredExpRewards(missing);
        auto copy = std::make_shared<ForgeRewardsManager::LevelUpCache>(*found);
        found->chestRewards.clear();  // nobody here opens chests
        forge->CollectRewardsFromManager();
        return copy;
    }

    Ref<ForgeController> forge;
    Ref<ForgePassController> pass;
};

TEST_F(Forge, AsksForMoreWithEveryStep) {
    std::vector<int> costs;
    for (int level = 0; level < 10; ++level) costs.push_back(forge->GetExpForNextLevel(level));
    EXPECT_THAT(costs, testing::ElementsAre(5, 5, 5, 7, 7, 7, 9, 9, 9, 10));
    EXPECT_TRUE(forge->IsExactlyLevelPointBasedOnExp(0));
    EXPECT_TRUE(forge->IsExactlyLevelPointBasedOnExp(15));
    EXPECT_EQ(forge->GetLevelFromExp(21), 3);
    EXPECT_EQ(forge->GetExtraExp(21), 6);
    EXPECT_EQ(forge->GetMissingExp(21), 1);
    EXPECT_FLOAT_EQ(forge->GetProgressToNextLevel(21), 6 / 7.f);
}

TEST_F(Forge, CountsStoredExperienceOnlyWhenItIsCollected) {
    for (int i = 0; i < 11; ++i) forge->StoreExp();
    EXPECT_EQ(forge->GetCurrentLevel(), 0);
    auto found = forge->Get<ForgeRewardsManager>()->SimulateStoredExpRewards(forge->GetStoredExp());
    EXPECT_THAT(found->woodRewards, testing::ElementsAre(22));  // level 1
    EXPECT_THAT(found->coinRewards, testing::ElementsAre(12));  // level 2
    forge->CollectRewardsFromManager();
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Wood), 22);
    Begin();
    EXPECT_EQ(forge->GetCurrentLevel(), 2);
    EXPECT_EQ(forge->GetStoredExp(), 0);
}

TEST_F(Forge, GivesChestsInTurnAndGemsAtEveryTenthLevel) {
    auto found = Reach(12);
    using enum Chests::ChestType;
    EXPECT_THAT(found->chestRewards, testing::ElementsAre(Bronze, Silver, Bronze, Gold));
    EXPECT_THAT(found->gemRewards, testing::ElementsAre(5));
    EXPECT_EQ(forge->GetRewardTypeForLevel(30), Chest);
}

TEST_F(Forge, KeepsTheLastTwentySharesOfThePass) {
    Reach(25);
    EXPECT_EQ(forge->pastPassRewards.size(), 20u);
    for (int level = 1; level <= 25; ++level)
        EXPECT_EQ(forge->GetStatusForForgeLevel(level),
                  level <= 5 ? ForgePassRewardStatus::Unclaimable : ForgePassRewardStatus::Claimable)
            << level;
    int wood = 0;
    for (const auto& kept : forge->pastPassRewards) wood += kept.rewardType == Wood ? kept.rewardAmount : 0;
    auto sum = std::ranges::find(forge->collectedRewards, Wood, &ForgeClaimedRewardsData::rewardType);
    EXPECT_EQ(sum->rewardAmount, wood);
    EXPECT_TRUE(forge->ShouldShowForgePassRewardLimitAlert());
    forge->MarkForgePassRewardLimitAlertShown();
    Reach(29);
    EXPECT_FALSE(forge->ShouldShowForgePassRewardLimitAlert());
    Reach(30);
    EXPECT_TRUE(forge->ShouldShowForgePassRewardLimitAlert());

    pass->OnForgePassPurchased();
    EXPECT_TRUE(forge->collectedRewards.empty());
    EXPECT_EQ(forge->GetStatusForForgeLevel(30), ForgePassRewardStatus::Claimed);
    EXPECT_EQ(forge->GetStatusForForgeLevel(10), ForgePassRewardStatus::Unclaimable);
    EXPECT_FALSE(forge->ShouldShowForgePassMenuAlert());
}

TEST_F(Forge, TicksWhatWasCollected) {
    auto place = SceneObject::Create("Reward");
    place->Add<UiRect>();
    auto reward = place->Add<ForgeRewardItem>();
    const auto group = place->Add<CanvasGroup>();
    reward->picture = place->Add<ImageView>();
    reward->collectedGO = SceneObject::Create("Tick", place);
    const auto sprite = std::make_shared<Sprite>();
    reward->SetSprite(sprite);
    EXPECT_EQ(reward->picture->GetSprite(), sprite);
    for (bool isOn : {false, true}) {
        reward->ToggleCollected(isOn);
        reward->ToggleShown(isOn);
        EXPECT_EQ(reward->collectedGO->IsActive(), isOn);
        EXPECT_EQ(group->opacity, isOn ? 1 : 0);
    }
}

TEST_F(Forge, JoinsSpansThatTouch) {
    LevelSpans touching{{5, 9}, {1, 4}}, apart{{1, 4}, {6, 9}}, within{{1, 9}, {3, 4}, {10, 10}};
    for (auto* spans : {&touching, &apart, &within}) ForgeController::MergeSpans(*spans);
    EXPECT_EQ(touching, (LevelSpans{{1, 9}}));
    EXPECT_EQ(apart.size(), 2u);
    EXPECT_EQ(within, (LevelSpans{{1, 10}}));
}

TEST_F(Forge, GivesMoreWithThePassAndKeepsItForWhatWasEarnedThen) {
    std::vector<bool> told;
    pass->OnPassActiveChanged.Add(forge, [&](bool isOn) { told.push_back(isOn); });
    pass->OnForgePassPurchased();
    pass->OnForgePassPurchased();
    EXPECT_NEAR(pass->GetTimeLeft().TotalDays(), 28, 0.01);
    for (int i = 0; i < 5; ++i) forge->StoreExp();
    NetworkDateTime::UpdateNetworkDateTime(today + TimeSpan::FromDays(29));
    pass->EvaluateForgePassStateNow(true);
    EXPECT_THAT(told, testing::ElementsAre(true, false));
    EXPECT_TRUE(pass->IsEligibleForPassReward(1));
    EXPECT_FALSE(pass->IsEligibleForPassReward(2));
    auto found = Reach(2);
    EXPECT_THAT(found->woodRewards, testing::ElementsAre(55));  // 22 and a half times as much again
    EXPECT_THAT(found->coinRewards, testing::ElementsAre(12));
}

// Who has paid for days gets all of them, and none more.
TEST_F(Forge, KeepsThePassAsLongForWhoFliesElsewhere) {
    const auto flyTo = [](const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
        NetworkDateTime::UpdateNetworkDateTime(DeviceClock::ToLocal(today));
    };
    flyTo("CET-1");
    pass->OnForgePassPurchased();
    for (const char* zone : {"JST-9", "PST8", "UTC0"}) {
        flyTo(zone);
        Begin();
        EXPECT_NEAR(pass->GetTimeLeft().TotalDays(), 14, 0.01) << zone;
    }
}

}  // namespace
