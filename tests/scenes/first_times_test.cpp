// What a player meets for the first time: wild cards, helper items, ranks, units that are for sale.
#include <gmock/gmock.h>

#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "engine/ui/reach.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_maker.h"
#include "field/combat/units/agent.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/arenas/menu_rank_handler.h"
#include "home/progression/arenas/rank_up_panel.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/progression/cards/unit_unlock_offers.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/cards/wild_cards_onboarding_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "home/progression/utilities/new_utility_panel.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "home/shell/agenda.h"
#include "home/shell/top_bar_panel.h"
#include "home/start/mv_ab_test_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/engine/app/hand.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/way_back.h"
#include "ui/motion/infinite_y_bounce.h"
#include "ui/panel_controller.h"
#include "ui/way_out.h"

using Tessaro::Internal::IAP::IAPItemData;
using Tessaro::Internal::IAP::StoreController;

namespace {

template <class Panel>
Ref<Panel> PanelOf() {
    return PanelController::Instance()->GetPanel<Panel>();
}

class FirstTimes : public PlayerTest {
protected:
    using PlayerTest::PlayerTest;
    ~FirstTimes() override { RunningGame::step = 1 / 30.; }

    // With a finger: whatever covers it would get the tap.
    static void Press(const Ref<SceneObject>& object) {
        ASSERT_TRUE(object && object->IsActiveInHierarchy());
        const auto corners = object->Get<UiRect>()->WorldCorners();
        const Vec2 middle = ((corners[0] + corners[2]) / 2).XY();
        Input::TellTouch(0, Touch::Phase::Began, middle);
        RunningGame::PlayFor(0.1);
        Input::TellTouch(0, Touch::Phase::Ended, middle);
        RunningGame::PlayFor(0.6);
    }
    static void PressPointedOut(const Ref<SceneObject>& expected) {
        EXPECT_TRUE(TutorialController::Instance()->IsPointingOut());
        EXPECT_TRUE(expected->Get<Canvas>()) << expected->name << " is not lifted";
        Press(expected);
    }
    static void PressMiddle() {
        const Vec2 middle = Canvas::ScreenSize() / 2;
        Input::TellTouch(0, Touch::Phase::Began, middle);
        RunningGame::PlayFor(0.1);
        Input::TellTouch(0, Touch::Phase::Ended, middle);
        RunningGame::PlayFor(0.6);
    }
};

TEST_F(FirstTimes, WildCardsComeWithAGiftThatPaysForALevel) {
    GameScene game([](SaveController& save) {
        save.Save("TutorialIndex", false, 15);
        save.Save("CurrentArenaIndex", false, 1);
        save.Save("CurrentTrophies", false, 120);
    });
    auto tutorial = TutorialController::Instance();
    auto money = CurrencyController::Instance();
    const int coins = money->GetAmount(CurrencyType::Coin);
    PanelOf<MenuPanel>()->OnUnitsButtonClicked();
    game.PlayFor(1.2);
    auto gift = PanelOf<WildCardsOnboardingPanel>();
    ASSERT_TRUE(gift->isOpen);
    KeepShot("wild_cards_gift");
    gift->ClaimGift();
    gift->ClaimGift();  // nobody gets it twice
    EXPECT_GT(SaveController::Instance()->Load<int>("TutorialIndex", false), 15) << "nor with the next start";
    game.PlayFor(0.8);
    EXPECT_EQ(money->GetAmount(CurrencyType::Coin), coins + gift->CoinsGifted());
    EXPECT_EQ(money->GetAmount(CurrencyType::WildCard), gift->WildCardsGifted());
    EXPECT_FALSE(gift->isOpen);

    const std::string card = gift->futureMenuUnitItem->cachedData->cardID;
    KeepShot("wild_cards_card");
    PressPointedOut(PanelOf<UnitsPanel>()->FindCardObject(card));
    PressPointedOut(PanelOf<UnitPanel>()->levelUpButton->Object());
    KeepShot("wild_cards_level");
    PressPointedOut(PanelOf<UnitLevelUpPanel>()->normalUpgradeOption->upgradeButton->Object());
    EXPECT_EQ(CardController::Instance()->GetUnitCardData(card)->targetUpgradeLevel, 1);
    EXPECT_EQ(tutorial->tutorialIndex, 18);
    EXPECT_FALSE(tutorial->IsPointingOut()) << "the training lies over what comes next";
}

TEST_F(FirstTimes, WildCardsWaitForAUnitThatLacksPieces) {
    GameScene game([](SaveController& save) { save.Save("TutorialIndex", false, 15); });
    const auto crew = CardController::Instance()->GetEquippedCards();
    const auto isGiftOpen = [&] {
        PanelOf<MenuPanel>()->OnUnitsButtonClicked();
        game.PlayFor(1.2);
        return PanelOf<WildCardsOnboardingPanel>()->isOpen;
    };
    for (const auto& card : crew) card->unusedPieces = 9;
    EXPECT_FALSE(isGiftOpen());
    TopBarPanel::OpenMenuPanel();
    crew.back()->unusedPieces = 0;
    EXPECT_TRUE(isGiftOpen());
    EXPECT_EQ(PanelOf<WildCardsOnboardingPanel>()->futureMenuUnitItem->cachedData->cardID, crew.back()->cardID);
}

TEST_F(FirstTimes, TheFirstTrainingEndsWithATap) {
    GameScene game([](SaveController& save) { save.Save("TutorialIndex", false, 2); });
    auto cards = CardController::Instance();
    const auto card = cards->GetEquippedCards().front();
    cards->AddPieces(card->cardID, 3);
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 100, PlacementType::None);
    game.PlayFor(0.5);
    PressPointedOut(PanelOf<MenuPanel>()->unitsButton);
    game.PlayFor(1);
    PressPointedOut(TutorialController::Instance()->tutorialPoints[3].objectToExpose);
    PressPointedOut(PanelOf<UnitPanel>()->levelUpButton->Object());
    game.PlayFor(0.5);
    PressPointedOut(TutorialController::Instance()->customObjectToExpose);
    PressMiddle();
    EXPECT_EQ(card->level, 0) << "they shall see that it takes time";
    EXPECT_TRUE(PanelOf<UnitUpgradingPanel>()->isOpen);
    game.PlayFor(1);
    PressMiddle();
    EXPECT_EQ(card->level, 1);
    game.PlayFor(1);
    KeepShot("first_training_over");
    EXPECT_FALSE(PanelOf<UnitUpgradingPanel>()->isOpen);
    EXPECT_EQ(TutorialController::Instance()->tutorialIndex, 6);
}

// From the first level on, and then each step that begins in the menu.
class Arrows : public FirstTimes, public testing::WithParamInterface<ScreenSize> {
protected:
    Arrows() : FirstTimes(GetParam()) {}

    void See(const std::string& step) {
        KeepShot("arrow_" + step + "_" + std::to_string(int(GetParam().x)) + "x" + std::to_string(int(GetParam().y)));
        const auto pointer = TutorialController::Instance()->pointer;
        ASSERT_TRUE(pointer->IsActiveInHierarchy()) << step;
        const auto arrow = pointer->GetInChildren<ImageView>()->Get<UiRect>();
        for (const auto& number : PanelOf<TopBarPanel>()->Object()->GetAllInChildren<Label>()) {
            const auto corners = number->Get<UiRect>()->WorldCorners();
            for (float share : {0.25f, 0.5f, 0.75f})  // longer ones fill their field
                EXPECT_FALSE(arrow->ContainsWorldPoint((corners[0] + (corners[2] - corners[0]) * share).XY()))
                    << step << ": " << number->Text();
        }
    }
};

TEST_P(Arrows, LeaveThePurseInSight) {
    GameScene game([](SaveController& save) { save.Save("TutorialIndex", false, MenuLesson::OpenUnits); });
    auto lessons = TutorialController::Instance();
    CardController::Instance()->AddPieces(CardController::Instance()->GetEquippedCards().front()->cardID, 3);
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 100, PlacementType::None);
    for (const char* step : {"units", "card", "page", "level"}) {
        game.PlayFor(1);
        See(step);
        Press(lessons->customObjectToExpose ? lessons->customObjectToExpose
                                            : lessons->tutorialPoints[size_t(lessons->tutorialIndex)].Target());
    }
    game.PlayFor(1);
    PressMiddle();
    game.PlayFor(2);
    See("home");
    TopBarPanel::OpenMenuPanel();
    for (int step : {MenuLesson::FightAgain, MenuLesson::FirstBlock, MenuLesson::OpenUnitsForIt}) {
        lessons->tutorialIndex = step;
        lessons->SetTutorial();
        game.PlayFor(1);
        See(std::to_string(step));
    }
}

TEST_P(Arrows, LeaveTheWordsAboutChestsInSight) {
    GameScene game([](SaveController& save) { save.Save("TutorialIndex", false, int(MenuLesson::FightAgain)); });
    game.PlayFor(1);
    const auto hop = TutorialController::Instance()->pointer->GetInChildren<InfiniteYBounce>();
    const auto arrow = hop->Get<UiRect>();
    arrow->SetAnchoredPosition({0, hop->targetY});
    const auto words = MenuDailyWinRewardsTracker::Instance()->headerText;
    ASSERT_TRUE(hop->IsActiveAndEnabled() && words->IsActiveInHierarchy());
    EXPECT_FALSE(arrow->ContainsWorldPoint({arrow->Place().Position().x, MiddleOf(*words).y}));
}
INSTANTIATE_TEST_SUITE_P(On, Arrows,
                         testing::Values(ScreenSize(1600, 779), ScreenSize(1000, 500), ScreenSize(1200, 900)));

// The third unit may come before the lesson about the castle is over.
TEST_F(FirstTimes, ANewUnitIsSeatedAsSoonAsThePlayerIsBackFromTheCastle) {
    GameScene game([](SaveController& save) {
        save.Save("TutorialIndex", false, 10);
        save.Save("CurrentArenaIndex", false, 1);
        save.Save("CurrentTrophies", false, 120);
    });
    auto cards = CardController::Instance();
    ASSERT_EQ(cards->GetEquippedCards().size(), 2u);
    game.PlayFor(0.5);
    PressPointedOut(PanelOf<MenuPanel>()->castleButton);
    game.PlayFor(1);
    KeepShot("third_unit_castle");
    Press(PanelOf<TopBarPanel>()->homeButton->Object());
    game.PlayFor(1);
    KeepShot("third_unit_menu");
    PressPointedOut(PanelOf<MenuPanel>()->unitsButton);
    game.PlayFor(1);
    KeepShot("third_unit_cards");
    const std::string brokenOff = ToText(*Mistvale::GameDataManager::Instance()->data);
    PressPointedOut(TutorialController::Instance()->tutorialPoints[13].objectToExpose);
    game.PlayFor(0.5);
    KeepShot("third_unit_page");
    PressPointedOut(PanelOf<UnitPanel>()->equipButton);
    EXPECT_EQ(cards->GetEquippedCards().size(), 3u);
    EXPECT_TRUE(TutorialController::Instance()->IsTutorialOnEnterSceneOver());

    *Mistvale::GameDataManager::Instance()->data = FromText<Mistvale::GameData>(brokenOff, "killed");
    game.EnterMenu();
    cards = CardController::Instance();
    EXPECT_EQ(cards->GetEquippedCards().size(), 3u) << "nobody fights with two for ever";
    EXPECT_EQ(CastleBuildingController::Instance()->castleMaker->unitsInCastle.size(), 3u);
}

TEST_F(FirstTimes, TheLessonAboutANewUnitSeatsNobodyElse) {
    GameScene game([](SaveController& save) {
        save.Save("TutorialIndex", false, int(MenuLesson::ChooseNewCard));
        save.Save("CurrentArenaIndex", false, 1);
        save.Save("CurrentTrophies", false, 120);
    });
    PanelOf<MenuPanel>()->OnUnitsButtonClicked();
    game.PlayFor(1);
    auto page = PanelOf<UnitPanel>();
    for (const char* unit : {"Scout", "Crow", "Fairy"}) {
        // Some lie far down in the list.
        PanelOf<UnitsPanel>()->FindCardObject(unit)->Get<MenuUnitItem>()->ShowCardInfo();
        game.PlayFor(0.5);
        EXPECT_FALSE(page->equipButton->IsActive()) << unit;
        EXPECT_EQ(TutorialController::Instance()->tutorialIndex, MenuLesson::ChooseNewCard) << unit;
        Press(WayOut::Nearest()->Object());
    }
    PressPointedOut(PanelOf<UnitsPanel>()->FindCardObject("Bomber"));
    PressPointedOut(page->equipButton);
    EXPECT_TRUE(CardController::Instance()->GetUnitCardData(std::string("Bomber"))->isEquipped);

    // Now the castle shows how units change rooms. The way home waits until one is touched.
    const auto home = PanelOf<TopBarPanel>()->homeButton->Object();
    const auto unit = UnitsController::Instance()->playerUnits.back()->Place().Position().XY() + Vec2(0, 0.3f);
    game.PlayFor(1);
    Press(home);
    EXPECT_TRUE(CastleBuildingController::Instance()->isMoveTutorial);
    EXPECT_FALSE(PanelOf<MenuPanel>()->isOpen);
    Hand(60).Tap(Camera::Main()->WorldToScreen(unit));
    Press(home);
    EXPECT_TRUE(PanelOf<MenuPanel>()->isOpen);
}

TEST_F(FirstTimes, AnImpossibleCrewIsPutRightAtTheStart) {
    GameScene game([](SaveController& save) { save.Save("CurrentArenaIndex", false, 1); });
    const auto crew = [] { return CastleBuildingController::Instance()->castleMaker; };
    const auto index = [](const char* unit) { return UnitsHolder::Instance()->GetUnitIndexById(unit); };
    const int wrecker = index("Wrecker"), scout = index("Scout"), bomber = index("Bomber");
    CardController::Instance()->EquipUnit("Bomber", 2);
    CardController::Instance()->EquipUnit("Fairy", 3);
    crew()->unitsInCastle = {{scout, {1, 0}}, {scout, {0, 0}}, {index("Fairy"), {1, 1}}, {wrecker, {0, 1}}};
    crew()->SaveUnits();
    game.EnterMenu();
    EXPECT_FALSE(CardController::Instance()->GetUnitCardData(std::string("Fairy"))->isEquipped);
    std::vector<int> seated;
    for (const auto& unit : UnitsController::Instance()->playerUnits)
        seated.push_back(index(unit->unitData->cardID.c_str()));
    EXPECT_THAT(seated, testing::UnorderedElementsAre(wrecker, scout, bomber));
}

TEST_F(FirstTimes, TheSecondUnitIsPresentedOnce) {
    GameScene game([](SaveController& save) {
        save.Save("TutorialIndex", false, 0);
        save.Save("GameElementTutorialIndex", false, int(StagedBattle::ChoosingUnits));
    });
    const auto isPresented = [] { return TutorialController::Instance()->newCardShowcase->IsActive(); };
    EXPECT_TRUE(isPresented());
    game.EnterMenu();  // out of the battle, before its end
    EXPECT_FALSE(isPresented());
    EXPECT_TRUE(TutorialController::Instance()->IsPointingOut()) << "to the battle";
}

TEST_F(FirstTimes, TheForgePresentsItsHelpersAndShowsWhereTheyAre) {
    GameScene game;
    auto menu = PanelOf<MenuPanel>();
    auto utilities = UtilitiesController::Instance();
    EXPECT_FALSE(menu->utilitiesButton->Get<Button>()->IsInteractable());
    EXPECT_TRUE(menu->utilitiesLock->IsActive());
    Press(menu->utilitiesButton);
    game.PlayFor(0.5);
    KeepShot("utilities_locked");
    EXPECT_EQ(PanelController::Instance()->Newest(), menu) << "there are none yet";
    auto forge = ForgeController::Instance();
    while (forge->GetLevelFromExp(forge->GetForgeSaveData().accumulatedExp + forge->GetStoredExp()) < 5)
        forge->StoreExp();
    game.EnterMenu();
    menu = PanelOf<MenuPanel>();
    utilities = UtilitiesController::Instance();
    auto news = PanelOf<NewUtilityPanel>();
    ASSERT_TRUE(game.PlayUntil(20, [&] { return news->isOpen; }));
    EXPECT_TRUE(Agenda::Instance()->IsBusy()) << "offers have to wait";
    game.PlayFor(0.8);
    KeepShot("new_utility_helper");
    PressMiddle();  // the cannon, and then the crawler
    EXPECT_TRUE(news->isOpen);
    KeepShot("new_utility_wheel");
    PressMiddle();
    EXPECT_FALSE(news->isOpen);
    EXPECT_TRUE(utilities->utilitiesAvailable);
    game.PlayFor(0.5);
    auto chests = PanelOf<ChestOpeningPanel>();
    EXPECT_TRUE(chests->isOpen) << "the third level brings one";
    for (int taps = 0; taps < 10 && chests->isOpen; ++taps) PressMiddle(), game.PlayFor(1);
    game.PlayFor(0.5);
    KeepShot("utilities_lesson");

    auto lesson = UtilitiesTutorialController::Instance();
    PressPointedOut(menu->utilitiesButton);
    PressPointedOut(lesson->offensiveButton);
    KeepShot("utilities_lesson_item");
    EXPECT_TRUE(lesson->tutorialActive);
    PressPointedOut(TutorialController::Instance()->customObjectToExpose);
    EXPECT_FALSE(lesson->tutorialActive);
    EXPECT_FALSE(TutorialController::Instance()->IsPointingOut());
    EXPECT_FALSE(lesson->TriggerTutorial(UtilitiesTutorialType::offensive)) << "once is enough";
}

TEST_F(FirstTimes, ANewRankIsPresentedOverTheWholeScreen) {
    GameScene game([](SaveController& save) { save.Save("CurrentTrophies", false, 90); });
    auto badge = game.menu->Get<MenuRankHandler>();
    EXPECT_EQ(badge->Trophies(), 90);
    badge->ChangeTrophies(60);
    game.PlayFor(0.6);
    KeepShot("rank_badge");
    ASSERT_TRUE(game.PlayUntil(5, [&] { return !badge->IsCounting(); }));
    EXPECT_EQ(badge->RankIndex(), 1);
    MenuRankHandler::ShowRankPanel(true, 0, 1);
    game.PlayFor(0.5);
    PressMiddle();
    EXPECT_TRUE(PanelOf<RankUpPanel>()->isOpen) << "nobody passes over it by accident";
    game.PlayFor(1.4);
    KeepShot("rank_up");
    PressMiddle();
    EXPECT_FALSE(PanelOf<RankUpPanel>()->isOpen);
}

class UnitsForSale : public FirstTimes {
protected:
    static void Show(const char* unit) {
        PanelController::Instance()->OpenSinglePanel<UnitPanel>();
        PanelOf<UnitPanel>()->SetData(CardController::Instance()->GetUnitCardData(std::string(unit)));
        RunningGame::PlayFor(0.7);
    }
};

TEST_F(UnitsForSale, AreOfferedWhereTheyComeFrom) {
    auto groups = SceneObject::Create("Experiments")->Add<MVABTestController>();
    groups->ABGroups[MVABTestController::StarterPackKey] = MVABTestController::StarterPackGroup;
    GameScene game([](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 2);
        save.Save("CurrentTrophies", false, 320);
        // After it the menu no longer offers the starter pack.
        save.Save(IAPItemData::SaveKey, false, std::vector{IAPItemData::Now("ravelok.special.offer")});
    });
    auto page = PanelOf<UnitPanel>();
    const Ref<SpecialUnitsUnlockHandler> offers[] = {
        page->specialUnitsUnlockHandler, page->specialUnitsLoginUnlockHandler, page->specialUnitsStarterPackHandler};
    const char* const units[] = {"Pyro", "Fairy", "Spike"};
    const Ref<SceneObject> origins[] = {StoreController::Instance()->GetShopPart(ShopPartType::UnitsPart)->rt,
                                        LoginStreakController::Instance()->dailyLoginPopup->Object(),
                                        StarterPackController::Instance->popUp->Object()};
    for (size_t i = 0; i < std::size(units); ++i) {
        const auto crew = PanelOf<MenuPanel>()->unitsButton;
        ASSERT_TRUE(GoBackTo(crew));
        Press(crew);
        Show(units[i]);
        KeepShot(std::string("unit_offer_") + units[i]);
        for (const auto& offer : offers) EXPECT_EQ(offer->Object()->IsActive(), offer == offers[i]) << units[i];
        Press(offers[i]->buyInStoreButton->Object());
        KeepShot(std::string("unit_origin_") + units[i]);
        EXPECT_TRUE(IsInReach(*origins[i])) << units[i];
    }
}

TEST_F(UnitsForSale, CostGemsBeforeTheirArena) {
    GameScene game([](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 2);
        save.Save("CurrentTrophies", false, 320);
    });
    PanelOf<MenuPanel>()->OnUnitsButtonClicked();
    Show("Napalmer");
    EXPECT_TRUE(PanelOf<UnitPanel>()->howToGetField->Object()->IsActive()) << "the settings don't sell units for gems";
    auto gems = PanelOf<UnitPanel>()->unitGemUnlockHandler;
    auto money = CurrencyController::Instance();
    money->ChangeAmount(CurrencyType::Gems, 230 - money->GetAmount(CurrencyType::Gems), PlacementType::None);
    PanelOf<UnitPanel>()->howToGetField->Object()->SetActive(false);
    gems->SetData(true, 4, "Napalmer");
    KeepShot("unit_offer_gems");
    EXPECT_EQ(gems->Price(), 200);  // two arenas ahead
    Press(gems->unlockWithGemsButton->Object());
    EXPECT_EQ(money->GetAmount(CurrencyType::Gems), 30);
    EXPECT_TRUE(CardController::Instance()->GetUnitCardData(std::string("Napalmer"))->isUnlocked);
    game.PlayFor(1.5);
    KeepShot("unit_offer_bought");
    EXPECT_FALSE(gems->Object()->IsActive());
}

TEST_F(UnitsForSale, ShowWhatTheyCanDo) {
    GameScene game([](SaveController& save) { save.Save("CurrentArenaIndex", false, 2); });
    for (const char* unit : {"Pyro", "Fairy", "Spike", "Scout", "Barrager"}) {
        UnitPreviewPanel::Preview(unit);
        game.PlayFor(1.5);
        KeepShot(std::string("unit_preview_") + unit);
        game.PlayFor(0.45);
        KeepShot(std::string("unit_preview_hit_") + unit);
    }
    PanelOf<UnitPreviewPanel>()->ForceClose();
    game.PlayFor(1);
}

}  // namespace
