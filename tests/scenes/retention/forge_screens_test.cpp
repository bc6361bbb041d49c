// The forge as the player sees it: its bar on the menu, which counts what was stored, and its road.
#include "core/game_settings.h"
#include "engine/ui/label.h"
#include "home/retention/forge/forge_hand_out.h"
#include "home/retention/forge/forge_pass_rewards_alert_panel.h"
#include "home/retention/forge/forge_reward_items.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "home/retention/forge/infinite_scroll_rect.h"
#include "home/retention/forge/menu_forge_progress_tracker.h"
#include "home/retention/forge/scrollable_forge_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "tests/engine/app/hand.h"
#include "tests/scenes/retention/retention_menu.h"

namespace {

class ForgeScreens : public RetentionMenu {
protected:
    explicit ForgeScreens(Vec2 size = {1600, 800}) : RetentionMenu(size) {
        Mistvale::NetworkDateTime::UpdateNetworkDateTime({2026, 3, 5, 18});
        SaveController::Instance()->Save("Progress", false, ForgeData{16, 5});
        Begin();
        forge = ForgeController::Instance();
        ArenaProgressionController::Instance()->currentArenaIndex = 1;
        panels->GetPanel<MenuPanel>()->Open();
        bar = SceneObject::Find<MenuForgeProgressTracker>();
    }

    Ref<ForgeController> forge;
    Ref<MenuForgeProgressTracker> bar;
};

TEST_F(ForgeScreens, HandOutWhatWasStored) {
    bar->SetData(16, 5);
    int level = forge->GetLevelFromExp(21);
    Pass(0.6);
    KeepShot("forge_menu");
    SceneObject::Find<ForgeHandOut>()->Begin();
    Pass(1);
    KeepShot("forge_menu_counts");
    for (int i = 0; i < 20 && !bar->IsAnimationComplete(); ++i) Pass(0.5);
    Pass(2);
    EXPECT_TRUE(bar->IsAnimationComplete());
    EXPECT_EQ(forge->GetCurrentLevel(), level);
    EXPECT_EQ(bar->currentForgeLevelField->Text(), std::to_string(level));
    EXPECT_EQ(Time::Scale(), 1);
    KeepShot("forge_menu_after");
}

TEST_F(ForgeScreens, CountAPointOnceThatFliesWhileTheMenuIsLeft) {
    bar->SetData(16, 1);
    bar->PlayAnimationRoutine();
    for (int i = 0; i < 20 && !bar->expPI->IsFlying(); ++i) Pass(0.1);
    ASSERT_TRUE(bar->expPI->IsFlying());
    auto menu = panels->GetPanel<MenuPanel>();
    menu->Object()->SetActive(false);
    Pass(1);
    bar->SetData(17, 0);
    menu->Object()->SetActive(true);
    const std::string shown = bar->progressField->Text();
    Pass(3);
    EXPECT_EQ(bar->progressField->Text(), shown);
}

TEST_F(ForgeScreens, ShowTheRoad) {
    forge->OpenForgePanel(false);
    Pass(1);
    KeepShot("forge_road");
    auto road = panels->GetPanel<ScrollableForgePanel>()->infiniteScrollRect;
    road->FocusOnIndexInstant(0, false);
    EXPECT_FLOAT_EQ(road->PlaceInView(0), road->startPadding);
    road->scroll->velocity = {-5000, 0};
    Pass(3);
    EXPECT_GE(road->leftIndex, 3);
    EXPECT_EQ(int(road->pool.size()), road->visibleCount);
    ForgePassController::Instance()->OnForgePassPurchased();
    panels->GetPanel<ScrollableForgePanel>()->ResetState();
    Pass(0.4);
    KeepShot("forge_road_pass");
    for (const auto& reward : SceneObject::FindAll<ForgePassRewardItem>())
        EXPECT_NE(reward->lockedGO->IsActive(), reward->collectedGO->IsActive()) << "each level is paid when it comes";
    panels->GetPanel<ForgePassRewardsAlertPanel>()->Open();
    forge->AddPastPassReward(ForgeRewardType::Coin, 240, {}, 0);
    panels->GetPanel<ForgePassRewardsAlertPanel>()->SetData();
    Pass(0.4);
    KeepShot("forge_bank_full");
}

TEST_F(ForgeScreens, PromiseNothingThatWasLostBeforeTheLastPass) {
    for (int i = 0; i < 120; ++i) forge->StoreExp();
    forge->Get<ForgeRewardsManager>()->SimulateStoredExpRewards(forge->GetStoredExp());
    forge->CollectRewardsFromManager();
    for (int month : {4, 5}) {
        ForgePassController::Instance()->OnForgePassPurchased();
        Mistvale::NetworkDateTime::UpdateNetworkDateTime({2026, month, 5, 18});
    }
    forge->OpenForgePanel(false);
    Pass(1);
    panels->GetPanel<ScrollableForgePanel>()->infiniteScrollRect->FocusOnIndexInstant(10, false);
    Pass(0.4);
    KeepShot("forge_road_lost");
    for (const auto& reward : SceneObject::FindAll<ForgePassRewardItem>())
        EXPECT_FALSE(reward->lockedGO->IsActiveInHierarchy());
}

TEST_F(ForgeScreens, LoseNothingToABankWithoutALimit) {
    auto features = *Ravelok::ForgeFeatures::GetConfig();
    features.pastCollectableRewards = -1;
    Ravelok::ForgeFeatures::Install(features);
    forge->OpenForgePanel(false);
    Pass(1);
    KeepShot("forge_road_no_limit");
    for (const auto& reward : SceneObject::FindAll<ForgePassRewardItem>())
        EXPECT_FALSE(reward->unclaimableBg->IsActive());
}

TEST_F(ForgeScreens, ShowLargerHeapsForThePass) {
    for (int level : {1, 4, 10}) {  // wood, coins, gems
        const auto usual = forge->GetRewardSpriteForLevel(level, false),
                   more = forge->GetRewardSpriteForLevel(level, true);
        EXPECT_LT(usual->name, more->name) << forge->GetRewardAmountForLevel(level, true);
    }
}

// One that rests before it lets go: after three such drags the road had come to its end.
TEST_F(ForgeScreens, LeadOnUnderASlowHand) {
    forge->OpenForgePanel(false);
    Pass(1);
    const auto road = panels->GetPanel<ScrollableForgePanel>()->infiniteScrollRect;
    Hand hand(60);
    for (int drag = 0; drag < 8; ++drag) {
        const int before = road->leftIndex;
        hand.Press({1400, 400});
        hand.Move({-1200, 0}, 0.6);
        hand.Rest(0.8);
        hand.LetGo();
        hand.Rest(0.1);
        EXPECT_GT(road->leftIndex, before + 4) << "drag " << drag;
    }
}

// A ticket that turns over, and leaves the menu to its player.
TEST_F(ForgeScreens, TellOfThePassForAMoment) {
    const auto handOut = SceneObject::Find<ForgeHandOut>();
    for (int visit = 0; visit < 2; ++visit) {  // the first one has other news
        handOut->Begin();
        Pass(visit == 0 ? 20 : 2.2);
    }
    ASSERT_TRUE(handOut->forgeOffer->IsActive());
    Pass(3);
    KeepShot("forge_menu_offer");
    Pass(5);
    EXPECT_FALSE(handOut->forgeOffer->IsActive());
}

class OnATabletToo : public ForgeScreens {
protected:
    OnATabletToo() : ForgeScreens({1200, 900}) {}
};

TEST_F(OnATabletToo, TheRoadLiesAtTheLowerEdge) {
    bar->SetData(16, 5);
    Pass(0.6);
    KeepShot("forge_menu_4_3");
    forge->OpenForgePanel(false);
    Pass(1);
    KeepShot("forge_road_4_3");
    EXPECT_TRUE(panels->GetPanel<ScrollableForgePanel>()->isOpen);
}

}  // namespace
