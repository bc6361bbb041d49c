// The player builds the castle between two battles.
#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "engine/ui/reach.h"
#include "field/battle/roster/spawn_point.h"
#include "field/castle/castle_maker.h"
#include "home/progression/cards/unit_panel.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/iap/resources_pack_store_controller.h"
#include "home/store/iap/ui_item.h"
#include "home/workshop/editor/add_castle_part.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/works/engineer_info_panel.h"
#include "home/workshop/works/engineer_manager.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "home/workshop/works/ui_engineer_item.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/engine/app/hand.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

class CastleEditor : public StartScreen {
protected:
    explicit CastleEditor(Vec2 size = {1600, 800}) : StartScreen(size) {}

    void OpenCastle(int wood, int coins = 0) {
        ASSERT_TRUE(PlayToMenu());
        TutorialController::Instance()->tutorialIndex = TutorialController::LastStep + 1;
        purse = CurrencyController::Instance();
        purse->ChangeAmount(CurrencyType::Wood, wood, PlacementType::None);
        purse->ChangeAmount(CurrencyType::Coin, coins, PlacementType::None);
        editor = CastleBuildingController::Instance();
        jobs = TimedCastleBuildingController::Instance();
        panels = PanelController::Instance();
        panels->GetPanel<MenuPanel>()->OnCastleButtonClicked();
        Settle();
        ASSERT_TRUE(panels->GetPanel<CastlePanel>()->isOpen);
    }
    template <class T>
    Ref<T> Card() {
        return panels->GetPanel<T>();
    }

    void TapWorld(Vec2 point) {
        const Vec2 pixel = Camera::Main()->WorldToScreen(point);
        Input::TellTouch(0, Touch::Phase::Began, pixel);
        Application::RunFrames(1, 0.05);
        Input::TellTouch(0, Touch::Phase::Ended, pixel);
        Application::RunFrames(2, 0.05);
    }
    float DistanceToWalls(Vec3 place) const {
        float nearest = 100;
        for (const auto& picture : editor->castleMaker->holder->GetAllInChildren<SpriteRenderer>()) {
            const Vec2 wall = picture->LocalBounds().Nearest(picture->Place().ToLocal(place).XY());
            nearest = std::min(nearest, Distance(picture->Place().ToWorld(wall), place));
        }
        return nearest;
    }
    void TapTag(Vec2 cell) {
        for (const auto& tag : editor->castleAdditionIndicators)
            if (auto part = tag->Get<AddCastlePart>(); part && part->addPoint == cell)
                return TapWorld(tag->transform.Position().XY());
        ADD_FAILURE() << "No tag at " << cell.x << ", " << cell.y;
    }

    Ref<CurrencyController> purse;
    Ref<CastleBuildingController> editor;
    Ref<TimedCastleBuildingController> jobs;
    Ref<PanelController> panels;
};

TEST_F(CastleEditor, AnEngineerBuildsWhatThePlayerHasPaidFor) {
    OpenCastle(500);
    EXPECT_EQ(editor->castleAdditionIndicators.size(), 6u);
    KeepShot("castle_build_tab");
    for (const auto& tag : editor->castleAdditionIndicators)
        EXPECT_LT(DistanceToWalls(tag->transform.Position()), 1.3f) << "a price hangs in the sky";

    TapTag({12, 0});
    auto card = Card<BuildingPartInfoPanel>();
    ASSERT_TRUE(card->isOpen);
    Settle();
    KeepShot("castle_block_info");
    const int before = purse->GetAmount(CurrencyType::Wood);
    card->StartBuilding();
    EXPECT_EQ(purse->GetAmount(CurrencyType::Wood), before - 50);
    ASSERT_EQ(jobs->partsBuilding.size(), 1u);
    EXPECT_EQ(jobs->partsBuilding[0].engineerIndex, 0);
    EXPECT_FALSE(card->isOpen);
    Application::RunFrames(6, 0.05);
    KeepShot("castle_wood_flies");
    Application::RunFrames(24, 0.05);
    KeepShot("castle_engineer_at_work");
    EXPECT_EQ(editor->GetCastleChunks(), 4);

    jobs->FullyCompleteBuild({12, 0});
    for (int i = 0; i < 100 && editor->GetCastleChunks() == 4; ++i) Application::RunFrames(1, 0.05);
    Application::RunFrames(2, 0.05);
    KeepShot("castle_block_pops_in");
    EXPECT_EQ(editor->GetCastleChunks(), 5);
    EXPECT_TRUE(jobs->partsBuilding.empty());
    Settle();
    KeepShot("castle_has_grown");
}

TEST_F(CastleEditor, ATapThatComesTooSoonLeavesTheCard) {
    OpenCastle(500);
    TapTag({12, 0});
    const auto card = Card<BuildingPartInfoPanel>();
    RunningGame::Press(card->buildButton, 0.05);
    EXPECT_TRUE(card->isOpen);
    EXPECT_TRUE(jobs->partsBuilding.empty());
    Settle();
    RunningGame::Press(card->buildButton);
    EXPECT_FALSE(card->isOpen);
    EXPECT_EQ(jobs->partsBuilding.size(), 1u);
}

TEST_F(CastleEditor, TheBadgeCountsWhatThePurseAllows) {
    OpenCastle(1000);
    auto number = [this] {
        editor->CheckIfCanBuyBuilding();
        return editor->alert->IsActive() ? editor->numberOfUpgradeAvailableMenuField->Text() : "";
    };
    EXPECT_EQ(number(), "6") << "there is room for six blocks";
    jobs->SetBuildingProgress({12, 0}, 0);
    EXPECT_EQ(number(), "5") << "with the only engineer at work";
    jobs->FullyCompleteBuild({12, 0});
    for (auto cells = editor->castleMaker->WhereCanAddElement(); !cells.empty();
         cells = editor->castleMaker->WhereCanAddElement())
        editor->castleMaker->AddPartAtIndex(cells.front());
    EXPECT_EQ(number(), "") << "there is no room left, and no coins for better blocks";
    purse->ChangeAmount(CurrencyType::Coin, 75, PlacementType::None);
    const auto blocks = editor->castleMaker->WhereCanUpgrade();
    EXPECT_EQ(number(), std::to_string(blocks.size()));
    jobs->SetUpgradingProgress(blocks[0].XY(), 0);
    EXPECT_EQ(number(), std::to_string(blocks.size() - 1)) << "one becomes better already";
}

TEST_F(CastleEditor, BetterBlocksCostWoodAndCoins) {
    OpenCastle(1500, 600);
    jobs->upgradingSecondsPerIndex = {600};
    editor->OpenCastleUpgradingScreen();
    Settle();
    KeepShot("castle_upgrade_tab");
    EXPECT_EQ(editor->castleAdditionIndicators.size(), 4u);

    TapWorld(editor->castleAdditionIndicators[1]->transform.Position().XY());
    auto card = Card<BuildingPartInfoPanel>();
    ASSERT_TRUE(card->isOpen);
    Settle();
    KeepShot("castle_upgrade_info");
    card->StartBuilding();
    EXPECT_EQ(purse->GetAmount(CurrencyType::Wood), 1475);
    EXPECT_EQ(purse->GetAmount(CurrencyType::Coin), 525);
    ASSERT_EQ(jobs->partsUpgrading.size(), 1u);
    EXPECT_FALSE(card->isOpen);
    Settle();

    EngineersController::Instance()->engineerUIElements[0]->Get<UIEngineerItem>()->OpenEngineerInfo();
    Settle();
    KeepShot("castle_works");
    Card<TimedBuildingInProgressPanel>()->ForceClose();
    Settle();

    // Nobody is free any more: gems must do.
    purse->ChangeAmount(CurrencyType::Gems, 400, PlacementType::None);
    TapWorld(editor->castleAdditionIndicators[0]->transform.Position().XY());
    Settle();
    KeepShot("castle_no_engineer");
    EXPECT_EQ(card->GetGemsPrice(), 200);
    card->InstantBuildWithGems();
    EXPECT_EQ(purse->GetAmount(CurrencyType::Gems), 200);
    EXPECT_EQ(editor->GetSumOfCastleValuesFromGrid(), 5);
    EXPECT_FALSE(card->isOpen);
}

TEST_F(CastleEditor, StandsInTheMenuAsBeforeWhileABlockGetsBetter) {
    OpenCastle(1500, 600);
    jobs->upgradingSecondsPerIndex = {600};
    const auto goHome = [this] {
        RunningGame::Press(Card<TopBarPanel>()->homeButton);
        RunningGame::PlayFor(3);
        return Camera::Main()->Place().Position().y;
    };
    const float usual = goHome();
    RunningGame::Press(Card<MenuPanel>()->castleButton);
    editor->OpenCastleUpgradingScreen();
    Settle();
    TapWorld(editor->castleAdditionIndicators[1]->transform.Position().XY());
    Settle();
    RunningGame::Press(Card<BuildingPartInfoPanel>()->upgradeButton);
    Settle();
    ASSERT_EQ(jobs->partsUpgrading.size(), 1u);
    EXPECT_NEAR(goHome(), usual, 0.05f);
    KeepShot("menu_while_a_block_gets_better");
}

TEST_F(CastleEditor, LeadsToTheTabOfWhatIsFinished) {
    OpenCastle(100, 300);  // enough for a first better block, and for the lesson about it
    editor->OpenCastleUpgradingScreen();
    jobs->SetBuildingProgress({12, 0}, 0);
    jobs->SetUpgradingProgress({10, 0}, 0);
    jobs->FullyCompleteBuild({12, 0});
    jobs->FullyCompleteUpgrade({10, 0});
    for (const bool isNewBlock : {true, false}) {
        const int before = editor->GetSumOfCastleValuesFromGrid();
        int framesOnItsTab = 0;
        for (int i = 0; i < 60 && editor->GetSumOfCastleValuesFromGrid() == before; ++i) {
            framesOnItsTab = editor->isBuilder == isNewBlock ? framesOnItsTab + 1 : 0;
            Application::RunFrames(1, 0.05);
        }
        EXPECT_EQ(editor->GetSumOfCastleValuesFromGrid(), before + 1);
        EXPECT_GE(framesOnItsTab, 9) << "half a second to look there";
        EXPECT_FALSE(TutorialController::Instance()->IsPointingOut()) << "it would grow in the dark";
        Application::RunFrames(2, 0.05);
        KeepShot(isNewBlock ? "castle_led_to_new_block" : "castle_led_to_better_block");
    }
}

TEST_F(CastleEditor, WhoRunsOutOfWoodIsOfferedSomeAndBuildsOn) {
    OpenCastle(0);
    ArenaProgressionController::Instance()->currentArenaIndex = 2;
    ResourcesPack_StoreController::Instance()->CheckForRefresh();
    auto screen = panels->GetPanel<CastlePanel>();
    screen->ShowPanelIfOutOfResources();
    Application::RunFrames(30, 0.05);
    ASSERT_TRUE(screen->popUpResources->isOpen);
    KeepShot("castle_out_of_wood");
    jobs->SetBuildingProgress({9, 0}, 0);
    jobs->FullyCompleteBuild({9, 0});
    Settle();
    EXPECT_EQ(editor->GetCastleChunks(), 4) << "it would grow behind the offer";
    screen->popUpResources->Close();
    Settle();
    EXPECT_EQ(editor->GetCastleChunks(), 5);
    screen->ShowPanelIfOutOfResources();
    Application::RunFrames(30, 0.05);
    EXPECT_FALSE(screen->popUpResources->isOpen) << "once is enough";
    RunningGame::Press(screen->popUpOutOfResources);
    const auto pack = screen->popUpResources->GetInChildren<Tessaro::Internal::IAP::IAPUIItem>();
    for (const bool isPaid : {false, true}) {
        pack->OnPurchaseComplete(isPaid);
        EXPECT_EQ(screen->popUpOutOfResources->IsActive(), !isPaid);
    }
    Settle();
    TapTag({12, 0});
    EXPECT_TRUE(Card<BuildingPartInfoPanel>()->isOpen);
    Settle();
}

TEST_F(CastleEditor, GoesOnWithTheNextTagAtOnce) {
    OpenCastle(500);
    jobs->buildingSecondsPerIndex = {600};
    SaveController::Instance()->Save("FirstTimedBuilding", false, false);
    const auto card = Card<BuildingPartInfoPanel>();
    TapTag({9, 0});
    Settle();
    TapTag({12, 0});
    Settle();
    ASSERT_TRUE(card->isOpen);
    EXPECT_EQ(card->GetPosition(), Vec2(12, 0));
    KeepShot("castle_next_tag");

    // Somebody else's works end meanwhile, and all tags are new.
    editor->ShowTags();
    Settle();
    ASSERT_TRUE(card->isOpen);
    purse->ChangeAmount(CurrencyType::Gems, 500, PlacementType::None);
    RunningGame::Press(card->buildButton);
    EXPECT_EQ(jobs->partsBuilding.size(), 1u);
    EXPECT_FALSE(card->isOpen);
    TapTag({9, 0});
    EXPECT_TRUE(card->isOpen) << "the works' own card keeps a quick hand waiting";
    card->ForceClose();
    jobs->OpenInfoForInProgress(0, {12, 0}, 0);
    const auto works = Card<TimedBuildingInProgressPanel>();
    const auto corners = card->buildButton->Get<UiRect>()->WorldCorners();
    for (const float share : {0.02f, 0.5f, 0.98f}) {
        Settle();
        Hand(60).Tap(Lerp(corners[0], corners[2], share).XY());
        Settle();
        EXPECT_TRUE(works->isOpen) << "a second tap meets nothing there, not even a video";
    }
    EXPECT_EQ(purse->GetAmount(CurrencyType::Gems), 500);
    TapTag({9, 0});
    EXPECT_FALSE(works->isOpen);
    EXPECT_TRUE(card->isOpen);
}

// On either tab, whatever the only engineer was busy with.
TEST_F(CastleEditor, WhoReadsThatNobodyIsFreeSeesTheEngineerComeBack) {
    OpenCastle(5000, 5000);
    jobs->buildingSecondsPerIndex = jobs->upgradingSecondsPerIndex = {600};
    const auto card = Card<BuildingPartInfoPanel>();
    for (const bool wantsNewBlock : {true, false})
        for (const bool isNewBlock : {true, false}) {
            const Vec2 works = isNewBlock ? editor->castleMaker->WhereCanAddElement().front() : Vec2(10, 0);
            isNewBlock ? jobs->SetBuildingProgress(works, 0) : jobs->SetUpgradingProgress(works, 0);
            wantsNewBlock ? editor->OpenCastleBuilder(false, false) : editor->OpenCastleUpgradingScreen();
            const Vec2 wanted = wantsNewBlock ? editor->castleMaker->WhereCanAddElement().back() : Vec2(11, 1);
            ASSERT_TRUE(editor->TapTagAt(wanted));
            Settle();
            EXPECT_TRUE(card->noEngineerScreen->IsActive());
            isNewBlock ? jobs->FullyCompleteBuild(works) : jobs->FullyCompleteUpgrade(works);
            Settle();
            EXPECT_FALSE(jobs->IsEngineerInUse(0));
            EXPECT_TRUE(card->isOpen && card->engineerScreen->IsActive());
            EXPECT_EQ(card->GetPosition(), wanted);
            card->ForceClose();
            Settle();
        }
}

TEST_F(CastleEditor, ADoubleClickIsMeantForOneTag) {
    OpenCastle(500);
    const auto card = Card<BuildingPartInfoPanel>();
    const auto tags = editor->castleAdditionIndicators;
    for (const double framesPerSecond : {60, 15})
        for (const bool isBesideACard : {false, true})
            for (const auto& tag : tags) {
                if (!isBesideACard) card->ForceClose();
                Settle();
                const Vec2 pixel = Camera::Main()->WorldToScreen(tag->transform.Position().XY());
                Hand hand(framesPerSecond);
                hand.Tap(pixel);
                hand.Rest(0.4);
                hand.Tap(pixel);
                Settle();
                ASSERT_TRUE(card->isOpen);
                EXPECT_EQ(card->GetPosition(), tag->Get<AddCastlePart>()->addPoint);
            }
}

// The card of the works comes up there, with a button that finishes them for gems.
TEST_F(CastleEditor, ADoubleClickOnAnEngineerBuysNothing) {
    OpenCastle(0);
    for (int i = 0; i < 5; ++i) editor->castleMaker->AddPartAtIndex(editor->castleMaker->WhereCanAddElement().back());
    editor->castleMaker->Build(true, true);
    purse->ChangeAmount(CurrencyType::Gems, 5000, PlacementType::None);
    jobs->upgradingSecondsPerIndex = {600};
    editor->OpenCastleUpgradingScreen();
    jobs->SetUpgradingProgress({14, 1}, 0);
    for (int i = 0; i < 4; ++i) Settle();
    const auto engineer = SceneObject::Find<EngineerManager>();
    const Vec2 pixel = Camera::Main()->WorldToScreen(engineer->Place().Position().XY() + Vec2(0, 0.5f));
    const auto works = Card<TimedBuildingInProgressPanel>();
    Hand hand(60);
    hand.Tap(pixel);
    hand.Rest(0.45);
    ASSERT_TRUE(works->isOpen);
    ASSERT_EQ(Pointer::TopmostAt(pixel), works->gemsText->GetInParents<Button>()->Object());
    hand.Tap(pixel);
    Settle();
    EXPECT_EQ(purse->GetAmount(CurrencyType::Gems), 5000);
    EXPECT_TRUE(works->isOpen);
    hand.Tap(pixel);
    Settle();
    EXPECT_LT(purse->GetAmount(CurrencyType::Gems), 5000) << "the next one is meant";
}

// The camera moves them there, beside the card of an outer block.
TEST_F(CastleEditor, TagsBehindAnEngineersRowHearNothing) {
    OpenCastle(0);
    for (auto cells = editor->castleMaker->WhereCanAddElement(); !cells.empty();
         cells = editor->castleMaker->WhereCanAddElement())
        editor->castleMaker->AddPartAtIndex(cells.front());
    editor->castleMaker->Build(true, true);
    editor->OpenCastleUpgradingScreen();
    const auto card = Card<BuildingPartInfoPanel>();
    for (const auto& row : EngineersController::Instance()->engineerUIElements) {
        ASSERT_TRUE(editor->TapTagAt({14, 1}));
        Settle();
        RunningGame::Press(row);
        EXPECT_FALSE(card->isOpen);
        Settle();
    }
}

TEST_F(CastleEditor, EscapeClosesTheCardOfEachEngineerAndNotTheCastle) {
    OpenCastle(500);
    const auto card = Card<EngineerInfoPanel>();
    auto engineers = EngineersController::Instance();
    for (int i = 0; i < int(engineers->engineersData.size()); ++i) {
        panels->OpenSinglePanel(card);
        card->SetData(engineers->GetEngineerData(i));
        card->MoveToFixedScreenPostition(i);
        Settle();
        KeepShot("castle_engineer_" + std::to_string(i));
        Hand(60).Strike(Key::Escape);
        Settle();
        EXPECT_FALSE(card->isOpen) << i;
        EXPECT_TRUE(Card<CastlePanel>()->isOpen) << i;
    }
}

TEST_F(CastleEditor, TeachesWhereWorksAreFoundUnlessTheyAreOver) {
    OpenCastle(5000);
    jobs->buildingSecondsPerIndex = {600};
    SaveController::Instance()->Save("FirstTimedBuilding", false, false);
    purse->ChangeAmount(CurrencyType::Gems, 100, PlacementType::None);
    const auto works = Card<TimedBuildingInProgressPanel>();
    for (const bool areOver : {true, false}) {
        SaveController::Instance()->Save("CanShowInfoClickTutorial", false, true);
        TapTag({areOver ? 9.f : 12.f, 0});
        Settle();
        RunningGame::Press(Card<BuildingPartInfoPanel>()->buildButton);
        Settle();
        ASSERT_TRUE(works->isOpen);
        areOver ? RunningGame::Press(works->gemsText) : works->ForceClose();
        RunningGame::PlayFor(0.1);
        EXPECT_FALSE(works->isOpen);
        EXPECT_EQ(TutorialController::Instance()->IsPointingOut(), !areOver);
        Settle();
    }
    KeepShot("castle_where_works_are_found");
    RunningGame::Press(EngineersController::Instance()->engineerUIElements[0]);
    EXPECT_TRUE(works->isOpen);
}

TEST_F(CastleEditor, UnitsAreCarriedFromRoomToRoom) {
    OpenCastle(0);
    editor->TriggerInterior();
    Settle();
    EXPECT_TRUE(editor->castleAdditionIndicators.empty());
    const auto& places = editor->castleMaker->spawnPoints;
    const auto placeOf = [&](Vec2 cell) {
        return *std::find_if(places.begin(), places.end(),
                             [&](const auto& place) { return place->template Get<SpawnPoint>()->index == cell; });
    };
    const auto pixelOf = [&](Vec2 cell) {
        return Camera::Main()->WorldToScreen(placeOf(cell)->transform.Position().XY() + Vec2{0, 0.3f});
    };
    const int unit = editor->GetUnitIndexByPosition({10, 0});
    ASSERT_GE(unit, 0);
    ASSERT_EQ(editor->GetUnitIndexByPosition({10, 1}), -1);

    // Taken by its head, which reaches into the room above.
    const Vec2 head = placeOf({10, 0})->transform.Position().XY() + Vec2{0, 0.6f};
    Input::TellTouch(0, Touch::Phase::Began, Camera::Main()->WorldToScreen(head));
    Application::RunFrames(3, 0.05);
    const Vec2 between = pixelOf({10, 1}) + Vec2{-70, 60};
    Input::TellTouch(0, Touch::Phase::Moved, between);
    Application::RunFrames(4, 0.05);
    KeepShot("castle_inside_carrying");
    Input::TellTouch(0, Touch::Phase::Moved, pixelOf({10, 1}));
    Application::RunFrames(4, 0.05);
    Input::TellTouch(0, Touch::Phase::Ended, pixelOf({10, 1}));
    Application::RunFrames(6, 0.05);
    KeepShot("castle_inside");
    EXPECT_EQ(editor->GetUnitIndexByPosition({10, 1}), unit);
    EXPECT_EQ(editor->GetUnitIndexByPosition({10, 0}), -1);
    EXPECT_FALSE(placeOf({10, 0})->Get<SpawnPoint>()->occupied);
    EXPECT_TRUE(placeOf({10, 1})->Get<SpawnPoint>()->occupied);

    // Dropped beside the castle, it goes back.
    Input::TellTouch(0, Touch::Phase::Began, pixelOf({10, 1}));
    Application::RunFrames(6, 0.05);
    Input::TellTouch(0, Touch::Phase::Moved, {200, 120});
    Application::RunFrames(2, 0.05);
    Input::TellTouch(0, Touch::Phase::Ended, {200, 120});
    Application::RunFrames(4, 0.05);
    EXPECT_EQ(editor->GetUnitIndexByPosition({10, 1}), unit);
    editor->TriggerInterior();
    Settle();
    EXPECT_EQ(editor->castleAdditionIndicators.size(), 6u);
}

// Also when the castle is built anew meanwhile, as for an engineer who has become quicker.
TEST_F(CastleEditor, WorksHideNobodyInside) {
    OpenCastle(0);
    jobs->upgradingSecondsPerIndex = {600};
    jobs->SetUpgradingProgress({10, 1}, 0);
    Settle();
    const auto engineer = EngineersController::Instance()->GetEngineerWithIndex(0);
    const auto& scaffolding = editor->castleMaker->scafoldingHolder;
    for (const bool isInside : {true, false}) {
        editor->TriggerInterior();
        for (int builds = 0; builds < 2; ++builds) {
            Settle();
            EXPECT_EQ(engineer->IsActive(), !isInside);
            EXPECT_EQ(scaffolding->Child(0)->Get<SpriteRenderer>()->GetColor().a, isInside ? 0 : 1);
            editor->castleMaker->Build(true, true);
        }
        KeepShot(isInside ? "castle_inside_at_work" : "castle_at_work");
    }
}

// A thumb slips, is felt as two, and the other hand may rest on the sky.
TEST_F(CastleEditor, TagsHearACarelessThumb) {
    OpenCastle(500);
    const auto card = Card<BuildingPartInfoPanel>();
    const auto pixelOf = [](const Ref<SceneObject>& tag) {
        return Camera::Main()->WorldToScreen(tag->transform.Position().XY());
    };
    const Vec2 tag = pixelOf(editor->castleAdditionIndicators[0]), next = pixelOf(editor->castleAdditionIndicators[1]);
    const Vec2 place = editor->castleAdditionIndicators[0]->Get<AddCastlePart>()->addPoint;
    for (const double framesPerSecond : {60, 15}) {
        Hand palm(framesPerSecond, 5), thumb(framesPerSecond), itsEdge(framesPerSecond, 6);
        palm.Press(Canvas::ScreenSize() * Vec2(0.3f, 0.8f));
        palm.Rest(0.1);
        thumb.Press(tag);
        thumb.Rest(0.02);
        itsEdge.Press(next);
        thumb.Move(Vec2(40, 0) * Canvas::PixelsPerUnit(), 0.1);
        EXPECT_TRUE(card->isOpen) << "it waits for the thumb to go";
        thumb.LetGo();
        thumb.Rest(0.02);
        itsEdge.LetGo();
        palm.LetGo();
        Settle();
        ASSERT_TRUE(card->isOpen);
        EXPECT_EQ(card->GetPosition(), place);
        card->ForceClose();
        Settle();
    }
}

// A unit moves, and its page opens, only when that is meant.
TEST_F(CastleEditor, UnitsFollowNoFingerThatPassesBy) {
    OpenCastle(0);
    editor->TriggerInterior();
    Settle();
    const auto pixelOf = [&](Vec2 cell) {
        for (const auto& place : editor->castleMaker->spawnPoints)
            if (place->Get<SpawnPoint>()->index == cell)
                return Camera::Main()->WorldToScreen(place->transform.Position().XY() + Vec2{0, 0.3f});
        return Vec2();
    };
    const Vec2 home{10, 0}, above{10, 1};
    const Vec2 unitAt = pixelOf(home), up = pixelOf(above) - unitAt;
    const int unit = editor->GetUnitIndexByPosition(home);
    const Vec2 button = MiddleOf(*editor->insideOutsideBtns[0]);
    for (const double framesPerSecond : {60, 15}) {
        Hand hand(framesPerSecond);
        const auto expect = [&](Vec2 place, bool isPageOpen, const char* after) {
            hand.Rest(0.5);
            EXPECT_EQ(editor->GetUnitIndexByPosition(place), unit) << after;
            EXPECT_EQ(Card<UnitPanel>()->isOpen, isPageOpen) << after;
            if (isPageOpen) panels->CloseSinglePanel<UnitPanel>();
            Settle();
        };
        hand.Press(button);
        hand.Move(unitAt - button, 0.3);
        hand.Move(up, 0.3);
        hand.LetGo();
        expect(home, false, "a finger that came from a button");

        hand.Press(unitAt);
        hand.Move(up, 0.3);
        hand.Strike(Key::Escape);
        hand.LetGo();
        expect(home, false, "Escape");
        EXPECT_TRUE(editor->isInterior);

        hand.Press(unitAt);
        hand.Move(up, 0.15);
        hand.LetGo();
        expect(above, false, "a quick drag");

        hand.Press(unitAt + up);
        hand.Move(-up, 0.3);
        hand.LetGo();
        expect(home, false, "the way back");

        hand.Tap(unitAt + Vec2(0, 10));
        expect(home, true, "a tap");

        hand.Press(unitAt + up * 0.3f);
        hand.Move(up * 0.2f, 0.1);
        hand.LetGo();
        expect(home, true, "a tap on its head that slips");

        hand.Press(unitAt + up * 0.3f);
        hand.Rest(0.4);
        hand.Move(up * 0.2f, 0.2);
        hand.LetGo();
        expect(home, false, "a slow hand that slips there");

        Hand palm(framesPerSecond, 5);
        palm.Press(Canvas::ScreenSize() * Vec2(0.3f, 0.8f));
        palm.Rest(0.1);
        for (const float way : {0.6f, -0.6f}) {
            hand.Press(unitAt + up * (way > 0 ? 0.3f : 0.8f));
            hand.Move(up * way, 0.12);
            hand.LetGo();
            expect(way > 0 ? above : home, false, "a short way, beside a palm");
        }
        palm.LetGo();
    }
}

TEST_F(CastleEditor, TheLessonLeavesTheChoiceToWhoHasBuiltBefore) {
    OpenCastle(500);
    const auto areShown = [this] {
        return std::ranges::count_if(editor->castleAdditionIndicators, [](const auto& tag) { return tag->IsActive(); });
    };
    editor->OpenCastleBuilder(false, true);
    EXPECT_EQ(areShown(), 1);
    editor->castleMaker->AddPartAtIndex({12, 0});
    editor->castleMaker->Build(true, true);
    editor->OpenCastleBuilder(false, true);
    Settle();
    KeepShot("castle_lesson_after_a_block");
    EXPECT_GT(areShown(), 1);
}

// On a screen of another shape, with a castle that has nearly grown up.
class WideCastle : public CastleEditor {
protected:
    WideCastle() : CastleEditor({1200, 900}) {}
};

TEST_F(WideCastle, FitsBetweenTheButtons) {
    OpenCastle(90000, 90000);
    for (int i = 0; i < 12; ++i) editor->castleMaker->AddPartAtIndex(editor->castleMaker->WhereCanAddElement().back());
    for (Vec2 cell : {Vec2{11, 0}, {11, 1}, {12, 0}}) editor->castleMaker->UpgradeElement(cell);
    editor->castleMaker->Build(true, true);
    editor->OpenCastleBuilder(false, false);
    Settle();
    KeepShot("castle_large_build_tab");
    // Whatever a card is about is found at the same place beside it, also in a window that changes its shape.
    const auto card = Card<BuildingPartInfoPanel>();
    const float whole = Camera::Main()->size;
    const auto expectInPlace = [](const Ref<SceneObject>& tag) {
        const Vec2 at = Camera::Main()->WorldToViewport(tag->transform.Position().XY());
        EXPECT_NEAR(at.x, 0.35f, 0.01f);
        EXPECT_NEAR(at.y, 0.5f, 0.06f);
    };
    for (const auto& tag : editor->castleAdditionIndicators) {
        tag->Get<AddCastlePart>()->DetectClick();
        Settle();
        expectInPlace(tag);
    }
    Canvas::SetScreenSize({1800, 900});
    Settle();
    expectInPlace(editor->castleAdditionIndicators.back());
    Canvas::SetScreenSize({1200, 900});
    card->ForceClose();
    Settle();
    EXPECT_NEAR(Camera::Main()->size, whole, 0.01f);
    editor->OpenCastleUpgradingScreen();
    Settle();
    KeepShot("castle_large_upgrade_tab");
    // The first lesson is about one block alone.
    ASSERT_EQ(editor->castleAdditionIndicators.size(), 1u);
    TapWorld(editor->castleAdditionIndicators[0]->transform.Position().XY());
    Settle();
    KeepShot("castle_large_info");
    card->StartBuilding();
    Card<TimedBuildingInProgressPanel>()->ForceClose();
    Settle();
    KeepShot("castle_large_upgrades");
    EXPECT_EQ(editor->castleAdditionIndicators.size(), 15u);
    editor->TriggerInterior();
    Settle();
    KeepShot("castle_large_inside");
    EXPECT_EQ(editor->GetCastleChunks(), 16);
}

}  // namespace
