// The weekly race as the player sees it: the list with its pinned row, the flight to a new rank,
// and the reward at the end.
#include "engine/ui/label.h"
#include "home/retention/leaderboard/animated_weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_ui_item.h"
#include "home/retention/leaderboard/weekly_leaderboard_button_handler.h"
#include "home/retention/leaderboard/weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/wlb_fake_player_item.h"
#include "home/retention/leaderboard/wlb_player_item.h"
#include "tests/scenes/retention/retention_menu.h"

namespace {

class LeaderboardScreens : public RetentionMenu {
protected:
    explicit LeaderboardScreens(Vec2 size = {1600, 800}) : RetentionMenu(size) {
        Mistvale::NetworkDateTime::UpdateNetworkDateTime({2026, 3, 5, 18});
        SaveController::Instance()->Save("WeeklyLeaderboardData", false,
                                         WeeklyLeaderboardData{{2026, 3, 2}, 0, {2026, 3, 2}});
        Begin();
        week = WeeklyLeaderboardController::Instance();
    }
    // As many points as the rival of this place has, and one more.
    void PassRivalAt(int place) {
        week->UpdateLeaderboardPlayerPoints(week->leaderboardPlayersData[size_t(place)].points + 1);
    }

    Ref<WeeklyLeaderboardController> week;
};

TEST_F(LeaderboardScreens, ListTheWholeWeekAndPinThePlayer) {
    PassRivalAt(30);
    panels->SetActivePanels({typeid(WeeklyLeaderboardPanel)});  // the rivals go on when it opens
    Pass(0.5);
    auto panel = panels->GetPanel<WeeklyLeaderboardPanel>();
    KeepShot("leaderboard");
    EXPECT_EQ(panel->playerItem->rankField->Text(), std::to_string(week->GetPlayerCurrentRank()));
    EXPECT_TRUE(panel->IsItemVisible(panel->playerItem->Get<UiRect>()));
    EXPECT_EQ(panel->fakePlayerItems[0]->ShownBackground(), "rowGold");

    panel->scrollRect->SetNormalizedPosition({0, 1});
    Pass(0.5);
    KeepShot("leaderboard_top");
    EXPECT_FALSE(panel->IsItemVisible(panel->playerItem->Get<UiRect>()));
    EXPECT_FLOAT_EQ(panel->playerShowcaseRect->AnchoredPosition().y, panel->shownYPos);
}

TEST_F(LeaderboardScreens, LetThePlayerFlyToANewRank) {
    // From the first place without a reward past one milestone.
    for (size_t i = 0; i < 99; ++i) {
        auto& rival = week->leaderboardPlayersData[i];
        rival.points = i < 20 ? 40 : i < 56 ? 10 : 3;
        rival.lastUpdated = DateTime(2026, 3, 3);
    }
    // Among equals a point changes nothing but itself.
    week->UpdateLeaderboardPlayerPoints(5);
    week->OpenAnimatedLeaderboardPanel();
    auto panel = panels->GetPanel<AnimatedWeeklyLeaderboardPanel>();
    Pass(2);
    KeepShot("leaderboard_point");
    const auto& row = panel->oldPositionPlayerItem;
    EXPECT_EQ(row->pointsField->Text(), "5");
    const auto distanceTo = [&](int rival) {
        return std::abs(row->Place().Position().y - panel->fakePlayerItems[size_t(rival)]->Place().Position().y);
    };
    EXPECT_NEAR(distanceTo(55), distanceTo(56), 1) << "a gap";
    Tap({-1000, 0});  // beside it
    Pass(0.5);
    EXPECT_FALSE(panel->isOpen);

    week->UpdateLeaderboardPlayerPoints(11);
    week->OpenAnimatedLeaderboardPanel();
    EXPECT_EQ(panel->animatedPlayerItem->rankField->Text(), "57");
    Pass(1.35);
    KeepShot("leaderboard_rise_before");
    Pass(1.2);
    KeepShot("leaderboard_rise");
    Pass(5);
    KeepShot("leaderboard_rise_after");
    EXPECT_FALSE(panel->clickBlockerGO->IsActive());
    EXPECT_FALSE(panel->oldPositionPlayerItem->Object()->IsActive());
    EXPECT_TRUE(panel->closeIcon->IsActive());
    auto place = panel->newPositionPlayerItem->Get<UiRect>();
    EXPECT_EQ(panel->newPositionPlayerItem->rankField->Text(), "21");
    EXPECT_TRUE(panel->GetWorldRect(place).Overlaps(panel->GetWorldRect(panel->scrollRect->Get<UiRect>())));
}

TEST_F(LeaderboardScreens, TellWhatTheWeekHasEarned) {
    week->endOfWeekAchievedReward = {8, 2000, 800};
    week->OpenEndOfWeekRewardPanel();
    auto panel = panels->GetPanel<EndOfWeekRewardPanel>();
    Pass(0.6);
    EXPECT_FALSE(panel->claimBtn->isInteractable);
    Pass(1.6);
    KeepShot("leaderboard_reward");
    EXPECT_TRUE(panel->claimBtn->isInteractable);
    EXPECT_EQ(std::ranges::count_if(panel->rewardItems, [](auto& i) { return i->Object()->IsActive(); }), 3);

    auto purse = CurrencyController::Instance();
    purse->ChangeAmount(CurrencyType::Coin, 2000, PlacementType::WeeklyLeaderboard_Reward, true, "WLB");
    purse->ChangeAmount(CurrencyType::Wood, 800, PlacementType::WeeklyLeaderboard_Reward, true, "WLB");
    Tap({0, 0});
    EXPECT_TRUE(panels->GetPanel<MenuPanel>()->isOpen);
    week->wlbButtonHandler->Start(week->wlbButtonHandler->PlayRewardParticles());
    Pass(0.7);
    KeepShot("leaderboard_reward_flies");
    EXPECT_EQ(purse->GetShownAmount(CurrencyType::Wood), 0);
    Pass(4);
    EXPECT_EQ(purse->GetShownAmount(CurrencyType::Coin), 2000);
    EXPECT_EQ(purse->GetShownAmount(CurrencyType::Wood), 800);
}

class OnATablet : public LeaderboardScreens {
protected:
    OnATablet() : LeaderboardScreens({1200, 900}) {}
};

TEST_F(OnATablet, TheRaceFillsTheScreen) {
    PassRivalAt(2);
    panels->SetActivePanels({typeid(WeeklyLeaderboardPanel)});
    Pass(0.5);
    KeepShot("leaderboard_4_3");
    week->OpenAnimatedLeaderboardPanel();
    Pass(8);
    KeepShot("leaderboard_rise_4_3");
    week->endOfWeekAchievedReward = {1, 2000, 800};
    week->OpenEndOfWeekRewardPanel();
    Pass(2.5);
    KeepShot("leaderboard_reward_4_3");
    EXPECT_TRUE(panels->GetPanel<EndOfWeekRewardPanel>()->isOpen);
}

}  // namespace
