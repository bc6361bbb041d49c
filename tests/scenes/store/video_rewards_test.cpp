// The places in the game that give something for a video.
#include "core/localization/localization.h"
#include "engine/ui/label.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/store/offers/rv_button.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/cards/card_controller.h"
#include "player/purse/currency_controller.h"
#include "player/videos/rewarded_ad_controller.h"
#include "player/videos/rv_buttons_controller.h"
#include "sdk/mv.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/game_scene.h"
#include "ui/kit/background.h"
#include "ui/panel_controller.h"

using Mistvale::NetworkDateTime;
using Quillon::Distribution::Localization;

namespace {

class VideoRewards : public PlayerTest {
protected:
    VideoRewards() : PlayerTest({1600, 800}) { *Mistvale::MV::ShouldRemoveAds = true; }
    ~VideoRewards() override {
        *Mistvale::MV::ShouldRemoveAds = false;
        Localization::ForceLanguage("");
    }

    void Begin(const std::function<void(SaveController&)>& prepare = {}, const char* language = "") {
        Localization::ForceLanguage(language);
        game.emplace([&](SaveController& save) {
            save.Save("CurrentArenaIndex", false, 2);
            if (prepare) prepare(save);
        });
    }
    static void Watch(const Ref<SceneObject>& button) {
        ASSERT_TRUE(button->IsActiveInHierarchy());
        button->Get<RVButton>()->OnClick();
        RunningGame::PlayFor(0.6);
    }
    template <class T>
    static Ref<T> Panel() {
        return PanelController::Instance()->GetPanel<T>();
    }
    // It calls for a press, now and then.
    static bool Shines(const Ref<SceneObject>& button) {
        return button->Get<Tessaro::Background>()->Look().enableShine;
    }
    static int Owned(CurrencyType type) { return CurrencyController::Instance()->GetAmount(type); }

    std::optional<GameScene> game;
};

TEST_F(VideoRewards, OfABattleArePaidOnce) {
    Begin([](SaveController& save) {
        save.Save("BattleConclusion", true, GameConclusionData::SaveData{2, true, 0, 100, 41, true, 1.5f});
    });
    ASSERT_TRUE(RunningGame::PlayUntil(10, [] { return ConclusionController::Instance()->conclusionStepIndex > 0; }));
    EXPECT_EQ(Owned(CurrencyType::Coin), 150);
    EXPECT_EQ(Owned(CurrencyType::Wood), 62);
    game->EnterMenu();  // the game was closed before the rest was paid
    RunningGame::PlayFor(10);
    EXPECT_LT(Owned(CurrencyType::Coin), 2 * 150) << "less comes out of the day's chest";
    EXPECT_EQ(Owned(CurrencyType::Wood), 62);
}

TEST_F(VideoRewards, LevelUpAUnitWithoutCoinsAndHalveItsTraining) {
    Begin({}, "DE");
    auto panels = PanelController::Instance();
    auto cards = CardController::Instance();
    cards->GetUnitCardData("Scout")->level = 7;  // which takes its time
    cards->AddPieces("Scout", 900);
    Panel<MenuPanel>()->OnUnitsButtonClicked();
    panels->OpenSinglePanel<UnitPanel>();
    Panel<UnitPanel>()->SetData(cards->GetUnitCardData("Scout"));
    Panel<UnitPanel>()->OnABLevelUpClicked();
    RunningGame::PlayFor(0.6);
    KeepShot("video_level_up");
    Watch(Panel<UnitLevelUpPanel>()->normalUpgradeOption->rvUpgradeButtonGO);

    auto jobs = TimedUnitsUpgradeController::Instance();
    ASSERT_TRUE(jobs->CheckIfUpgrading("Scout"));
    KeepShot("video_training");
    const auto left = [&] {
        return (jobs->GetUnitUpgradingData("Scout")->endTrainingTime - NetworkDateTime::Now()).TotalSeconds();
    };
    const double before = left();
    auto training = Panel<UnitUpgradingPanel>();
    Watch(training->rvButton);
    EXPECT_NEAR(left(), before / 2, 3);
    EXPECT_FALSE(training->rvButton->IsActive());
    KeepShot("video_training_halved");
}

TEST_F(VideoRewards, HalveTheWorksOnTheCastle) {
    Begin({}, "DE");
    auto jobs = TimedCastleBuildingController::Instance();
    jobs->upgradingSecondsPerIndex = {600};
    const Vec2 cell{10, 0};
    jobs->SetUpgradingProgress(cell, 0);
    CastleBuildingController::Instance()->OpenCastleBuilder(false, false);
    jobs->OpenInfoForInProgress(1, cell, 0);
    RunningGame::PlayFor(0.6);
    KeepShot("video_works");
    const auto left = [&] {
        return (jobs->GetUpgradingPartData(cell)->endBuildingTime - NetworkDateTime::Now()).TotalSeconds();
    };
    const double before = left();
    auto works = Panel<TimedBuildingInProgressPanel>();
    const auto video = works->rewardedButton->Get<RVButton>();
    EXPECT_TRUE(Shines(works->rewardedButton));
    video->OnRVNotAvailable();
    RunningGame::PlayFor(0.2);
    KeepShot("video_awaited");
    EXPECT_FALSE(Shines(works->rewardedButton));
    EXPECT_TRUE(video->spinner->IsActiveInHierarchy());
    video->OnRvAvailable(true);
    Watch(works->rewardedButton);
    EXPECT_NEAR(left(), before / 2, 3);
    EXPECT_FALSE(works->rewardedButton->IsActive());

    // The next works, at the end of a day with many videos.
    for (int i = 1; i < 5; ++i) RewardedAdController::Instance()->IncreaseCounter("RV_Building_Time");
    RVButtonsController::Instance()->ResetAllRVButtons();
    jobs->SetUpgradingUsedRewardedVideo(cell, false);
    works->SetData(1, cell, 0);
    RunningGame::PlayFor(0.6);
    KeepShot("video_tomorrow");
    EXPECT_TRUE(works->rewardedButton->IsActive());
    EXPECT_FALSE(works->rewardedButton->Get<Button>()->isInteractable);
    EXPECT_FALSE(Shines(works->rewardedButton));
    const std::string price = works->gemsText->Text();
    NetworkDateTime::UpdateNetworkDateTime(NetworkDateTime::Now() + TimeSpan::FromSeconds(250));
    RunningGame::PlayFor(0.1);
    EXPECT_EQ(works->gemsText->Text(), price) << "it changes under the finger";
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Gems, 1000, PlacementType::None);
    const int gems = Owned(CurrencyType::Gems);
    works->InstantUnlockWithGems();
    EXPECT_EQ(std::to_string(gems - Owned(CurrencyType::Gems)), price);
}

}  // namespace
