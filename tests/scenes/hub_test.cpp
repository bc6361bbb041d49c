// The menu as the place to come back to: its ways, the quests, the streak and the profile.
#include "engine/math/random.h"
#include "engine/ui/ui_particles.h"
#include "home/retention/profile/icon_selection_panel.h"
#include "home/retention/profile/profile_info_panel.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/quests/quests_panel.h"
#include "home/retention/quests/ui_quest_item.h"
#include "home/retention/quests/ui_quests_handler.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/retention/streak/login_streak_rewards_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

class Hub : public StartScreen {
protected:
    using StartScreen::StartScreen;

    static Ref<PanelController> Panels() { return PanelController::Instance(); }
    static Ref<MenuPanel> Menu() { return Panels()->GetPanel<MenuPanel>(); }
    // As somebody who has played for some days.
    void PlayToHub() {
        ASSERT_TRUE(PlayToMenu());
        TutorialController::Instance()->tutorialIndex = 19;
        GameController::Instance()->playerStats.wins = 12;
        GameController::Instance()->playerStats.loses = 5;
        ArenaProgressionController::Instance()->currentArenaIndex = 2;
        UtilitiesController::Instance()->utilitiesAvailable = true;
        Panels()->SetActivePanels({typeid(MenuPanel)});
        Menu()->Close();
        Menu()->Open();
        Settle();
    }
    // Everything on the menu that can be touched keeps to its own place.
    static void ExpectNoOverlaps() {
        std::vector<std::pair<std::string, Rect>> plates;
        const auto add = [&](const Ref<SceneObject>& object) {
            if (!object || !object->IsActiveInHierarchy()) return;
            auto corners = object->Get<UiRect>()->WorldCorners();
            plates.emplace_back(object->name, Rect::FromCorners(corners[0].XY(), corners[2].XY()));
        };
        for (int i = 0; i < Menu()->Object()->ChildCount(); ++i) {
            auto child = Menu()->Object()->Child(i);
            if (child->name == "Ways" || child->name == "Daily" || child->name == "Event")
                for (int k = 0; k < child->ChildCount(); ++k) add(child->Child(k));
            else if ((child->Get<Graphic>() && !child->Get<UiParticles>()) || child->name == "BattlePlace")
                add(child);
        }
        EXPECT_GE(plates.size(), 8u);
        for (size_t i = 0; i < plates.size(); ++i)
            for (size_t k = i + 1; k < plates.size(); ++k) {
                const Rect &a = plates[i].second, &b = plates[k].second;
                const bool overlaps =
                    a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
                EXPECT_FALSE(overlaps) << plates[i].first << " and " << plates[k].first;
            }
    }
};

class HubOnTablet : public Hub {
protected:
    HubOnTablet() : Hub({1200, 900}) {}
};
class HubOnWideScreen : public Hub {
protected:
    HubOnWideScreen() : Hub({1680, 720}) {}
};

TEST_F(Hub, KeepsEverythingInItsPlace) {
    PlayToHub();
    KeepShot("hub_2_1");
    ExpectNoOverlaps();
}
TEST_F(HubOnTablet, KeepsEverythingInItsPlace) {
    PlayToHub();
    KeepShot("hub_4_3");
    ExpectNoOverlaps();
    Panels()->SetActivePanels({typeid(QuestsPanel)});
    Application::RunFrames(100, 0.05);
    KeepShot("quests_4_3");
    Panels()->SetActivePanels({typeid(ProfileInfoPanel)});
    Settle();
    KeepShot("profile_4_3");
}
TEST_F(HubOnWideScreen, KeepsEverythingInItsPlace) {
    PlayToHub();
    KeepShot("hub_21_9");
    ExpectNoOverlaps();
}

TEST_F(Hub, ShowsQuestsAndPaysForThem) {
    PlayToHub();
    auto quests = QuestController::Instance();
    EXPECT_TRUE(Menu()->questsButton->IsActive());
    Menu()->OnQuestsButtonClicked();
    Application::RunFrames(100, 0.05);
    KeepShot("quests_weekly");
    EXPECT_TRUE(quests->GetQuestExtraData().dailiesSeen);

    const auto quest = quests->activeDailyQuests.front();
    quest->rewardType = RewardType::Coin;
    quest->rewardAmount = 40;
    quests->AddProgress(quest, quest->targetAmount, true);
    Panels()->SetActivePanels({typeid(MenuPanel)});
    Panels()->SetActivePanels({typeid(QuestsPanel)});
    Settle();
    KeepShot("quests_daily");
    const int before = CurrencyController::Instance()->GetAmount(CurrencyType::Coin);
    auto item = Panels()->GetPanel<QuestsPanel>()->dailyQuestHandler->quests.front();
    item->Get<Button>()->OnClicked({});
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Coin), before + quest->rewardAmount);
    Settle();
    KeepShot("quests_claimed");
    EXPECT_FALSE(item->Get<Button>()->isInteractable);
}

TEST_F(Hub, OpensTheCalendarAndSavesStreaks) {
    PlayToHub();
    auto streak = LoginStreakController::Instance();
    streak->OpenFromMenu();
    Settle();
    KeepShot("streak_first_day");
    streak->dailyLoginPopup->Close();
    Settle();
    streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(1));
    Menu()->Close();
    Menu()->Open();
    Settle();
    KeepShot("streak_claim");
    ASSERT_TRUE(streak->dailyLoginPopup->isOpen);
    streak->ClaimReward();
    Settle();
    KeepShot("streak_reward");
    EXPECT_EQ(streak->streak, 0);

    Panels()->CloseSinglePanel<LoginStreakRewardsPanel>();
    streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(2));
    Menu()->Close();
    Menu()->Open();
    Settle();
    KeepShot("streak_freeze");
    EXPECT_TRUE(streak->freezeController->saveYourStreakPopup->isOpen);
}

TEST_F(Hub, TellsWhoThePlayerIs) {
    PlayToHub();
    ProfileInfoController::Instance()->CheckForNewProfileIconUnlocks();
    Menu()->OpenProfileInfo();
    Settle();
    auto profile = Panels()->GetPanel<ProfileInfoPanel>();
    profile->ToggleDropdown();
    Settle();
    KeepShot("profile");
    EXPECT_EQ(profile->winRateField->Text(), "70.6%");
    profile->OpenIconSelection();
    Settle();
    auto faces = Panels()->GetPanel<IconSelectionPanel>();
    faces->ShowUnlockCondition("wizard");
    Settle();
    KeepShot("profile_faces");
    faces->ForceClose();
    EXPECT_TRUE(ProfileInfoController::Instance()->GetNewlyUnlockedIcons().empty());
}

}  // namespace
