#include "scenes/battle/battle_screens.h"

#include <algorithm>
#include <set>

#include "core/localization/localization.h"
#include "core/save/save_controller.h"
#include "engine/base/class_state.h"
#include "engine/draw/camera.h"
#include "engine/ui/reach.h"
#include "field/battle/away_from_game_controller.h"
#include "field/battle/battle_controller.h"
#include "field/battle/battle_ending.h"
#include "field/battle/faster_match_ab.h"
#include "field/battle/hud/damage_text.h"
#include "field/battle/hud/health_bar.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/hud/rounds_over_panel.h"
#include "field/battle/hud/unit_grid.h"
#include "field/battle/hud/world_space_ui.h"
#include "field/battle/no_internet_controller.h"
#include "field/battle/roster/unit_selector.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battle/turn_clock.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/combat/shots_in_air.h"
#include "home/match/finding_match_panel.h"
#include "home/match/leaderboard_controller.h"
#include "home/match/main_menu_controller.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/result/moving_arrow_multiplier.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/shell/agenda.h"
#include "home/store/iap/no_rv_store_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "player/utilities/utilities_controller.h"
#include "player/videos/rewarded_ad_controller.h"
#include "player/videos/rv_buttons_controller.h"
#include "scenes/kit/ui.h"
#include "tests/scenes/player.h"
#include "ui/panel_controller.h"
#include "ui/speed_up_handler.h"
#include "ui/way_out.h"

using Quillon::Distribution::Localization;
using Tessaro::Internal::IAP::StoreController;

namespace {

// The screens of a battle over an empty battlefield, with the few controllers that they need.
class BattleScreens : public PlayerTest {
protected:
    explicit BattleScreens(Vec2 size = {1600, 800}, const char* language = "") : PlayerTest(size) {
        Localization::ForceLanguage(language);
        auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->data = std::make_unique<Mistvale::GameData>();
        auto save = saves->Object()->Add<SaveController>();
        save->Save("TutorialIndex", false, 20);  // or the first battle would begin
        Scene::Define(
            "Battle", {[] {
                Build<UnitsHolder, SOHolder, CurrencyController, StoreController, NoRV_StoreController,
                      UtilitiesController, ForgePassController, ForgeController, UnitsController, RoundsAndShotsLimit,
                      GameController, CardController, RVButtonsController, RewardedAdController, ProfileInfoController,
                      AnalyticsController, LeaderboardController, WeeklyLeaderboardController, LoginStreakController,
                      PopUpController, RankController, WorldSpaceUI, FasterMatchAB, CastleHealthController,
                      BattleController, ArenaProgressionController, TutorialController, PanelController, Agenda,
                      NoInternetController, AwayFromGameController, ConclusionController>();
            }});
        Scene::Load("Battle");
        Play(0.1);
        panels = PanelController::Instance();
        GameController::Instance()->playerName = "Sir Archibald";
        ArenaProgressionController::Instance()->currentTrophies = 175;
        TutorialController::Instance()->gameElementTutorialIndex = 3;
        UnitsController::Instance()->determinedOpponentUnits = {Card("Bomber", 1), Card("Crow", 2), Card("Scout", 0)};
        for (const char* id : {"Wrecker", "Scout"}) CardController::Instance()->GetUnitCardData(id)->isEquipped = true;
    }
    ~BattleScreens() override {
        Localization::ForceLanguage("");
        RestartProcess();
    }

    // Few frames are enough for pictures that stand still in the end.
    static void Play(double seconds) { Frames(int(seconds * 20 + 0.5), 1 / 20.); }

    template <class... Controllers>
    static void Build() {
        auto camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->background = Color::Hex(0x8FD0F5);
        camera->size = 6;
        auto controllers = SceneObject::Create("Controllers");
        (SceneObject::Create("Controller", controllers)->Add<Controllers>(), ...);
        SceneObject::Create("Match", controllers)->Add<MainMenuController>();
        controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included)->canvas =
            Ui::Screen("Menu").Object();
        AddBattleScreens(controllers);
        controllers->Add<InitializationController>()->order = {{InitializationController::Kind::Of<Controllers>()}...};
    }

    static std::shared_ptr<CardData> Card(const char* id, int level) { return std::make_shared<CardData>(id, level); }

    void OpenHud() {
        SceneObject::FindAll<MainMenuController>().front()->inGameUI->SetActive(true);
        hud = panels->GetPanel<MainIngamePanel>();
        hud->SetProfileData(ProfileInfoController::Instance()->GetProfileIconData(1), "King Brom the Unshaven", 1210);
        hud->SetUnitsData();
        RoundsAndShotsLimit::Instance()->SetRounds(12);
        auto units = UnitsController::Instance();
        for (const char* id : {"Wrecker", "Scout", "Bomber", "Crow"}) {
            auto button = Instantiate(units->unitSelectorGO, units->unitSelectorParent);
            button->SetActive(true);
            button->Get<UnitSelector>()->Init(UnitsHolder::Instance()->GetUnitDataById(id));
            button->Get<UnitSelector>()->SetShots(3);
            button->Get<UnitSelector>()->TriggeredSelect(std::string(id) == "Bomber");
        }
        units->unitSelectorParent->SetActive(true);
        Play(2);
    }

    void ShowHud(const std::string& shot) {
        OpenHud();
        auto battle = BattleController::Instance();
        battle->TriggerTimer(true);
        battle->clock->timer = 21;
        hud->OnCastleDamaged(PlayingSide::Enemy, 0.46f);
        hud->OnCastleDamaged(PlayingSide::Player, 0.83f);
        hud->OnUnitKOed(PlayingSide::Enemy, "Crow");
        auto soldier = SceneObject::Create("Soldier");
        soldier->transform.SetPosition({-4, -2});
        auto bar = WorldSpaceUI::Instance()->GetHealthBar(PlayingSide::Enemy, true, true);
        bar->ForceChange(1, 3);
        Play(0.7);
        bar->OnTakeDamage(0.4f, 38, soldier);
        auto shell = SceneObject::Create("Shell");
        shell->transform.SetPosition({4, 17.5f});
        battle->shots->projectiles.push_back(shell);
        Play(0.35);
        KeepShot(shot);
    }

    void ShowResult(bool win, const std::string& shot) {
        ConclusionController::Instance()->gameConclusion.emplace(
            GameConclusionData::SaveData(0, win, win ? 31 : 9, win ? 1250 : 40, win ? 25 : 0, false));
        auto panel = panels->GetPanel<ConclusionPanel>();
        panel->SetData(win, true);
        panel->Open(0.2f, true);
        panel->SetMVP(*UnitsHolder::Instance()->GetUnitDataById("Bomber"), 64, 2);
        if (win) panel->ShowMVP();
        Play(4);
        KeepShot(shot);
    }

    // The world stands still, and the time runs out.
    void ShowLostConnection(const std::string& shot) {
        OpenHud();
        GameController::Instance()->gameSection = GameSection::inGame;
        auto network = NoInternetController::Instance();
        network->simulateInternetLoss = true;
        Play(10);
        KeepShot(shot + "_connection");
        EXPECT_TRUE(network->inGameUI->IsActiveInHierarchy());
        EXPECT_GT(std::stoi(network->countdownText->Text()), 15);
        Play(22);
        KeepShot(shot + "_lost");
        EXPECT_TRUE(network->popUpLostGame->IsActiveInHierarchy());
        Play(2);
        EXPECT_TRUE(GameController::Instance()->restartedScene);
        Time::SetScale(1);
    }

    Ref<PanelController> panels;
    Ref<MainIngamePanel> hud;
};

class BattleScreensOnATablet : public BattleScreens {
protected:
    BattleScreensOnATablet() : BattleScreens({1200, 900}) {}
};

class BattleScreensInGerman : public BattleScreens {
protected:
    BattleScreensInGerman() : BattleScreens({1600, 800}, "DE") {}
};

TEST_F(BattleScreens, TellHowTheBattleStands) {
    ShowHud("battle_hud");
    EXPECT_EQ(hud->roundsField->Text(), "1/12");
}
TEST_F(BattleScreensOnATablet, TellHowTheBattleStands) { ShowHud("battle_hud_4_3"); }

TEST_F(BattleScreens, ShowWhoseTurnItIsAndHowManyRoundsAreLeft) {
    OpenHud();
    auto battle = BattleController::Instance();
    battle->currentPlayerIndex = 1;
    battle->enemySideIndicator->opacity = 1;
    GlobalEvents::onTurnStart(PlayingSide::Enemy);
    battle->TriggerTimer(true);
    RoundsAndShotsLimit::Instance()->rounds = 3;
    RoundsAndShotsLimit::Instance()->ShowRoundInfo();
    Play(0.5);
    KeepShot("battle_enemy_turn");
    EXPECT_EQ(RoundsAndShotsLimit::Instance()->roundInfoText->Text(), "3 rounds left");

    SceneObject::Find<SpeedUpHandler>()->Get<Button>()->OnClicked({});
    EXPECT_EQ(Time::Scale(), 1.5f);
    GlobalEvents::onTurnStart(PlayingSide::Player);
    EXPECT_EQ(Time::Scale(), 1) << "only the opponent is hurried";
}

TEST_F(BattleScreens, CompareTheCastlesWhenTheRoundsAreOver) {
    OpenHud();
    CastleHealthController::Instance()->playerHealthFactor = 0.25f;
    CastleHealthController::Instance()->enemyHealthFactor = 0.8f;
    auto screen = BattleController::Instance()->ending->roundOverScreen;
    screen->SetActive(true);
    Play(1.5);
    auto panel = screen->Get<RoundsOverPanel>();
    EXPECT_EQ(panel->playerHealthPercentage->Text(), "100%");
    Play(3.2);
    EXPECT_EQ(panel->playerHealthPercentage->Text(), "25%");
    EXPECT_EQ(panel->enemyHealthPercentage->Text(), "80%");
    KeepShot("battle_rounds_over");
}

TEST_F(BattleScreens, SayWhyItIsOver) {
    OpenHud();
    auto battle = BattleController::Instance();
    battle->ending->endingInfoScreen->SetActive(true);
    battle->ending->unitsAndCastleDestroyedInfo->SetActive(true);
    battle->ending->unitsAndCastleDestroyedInfo->Child(int(PlayingSide::Enemy))->SetActive(true);
    Play(1);
    KeepShot("battle_ending");
}

TEST_F(BattleScreens, PointAtProjectilesBeyondTheEdge) {
    auto markers = WorldSpaceUI::Instance();
    auto arrows = [&] { return std::ranges::count_if(markers->indicatorPool, [](auto& a) { return a->IsActive(); }); };
    auto shell = SceneObject::Create("Shell");
    BattleController::Instance()->shots->projectiles.push_back(shell);
    shell->transform.SetPosition({0, 5});
    Play(0.1);
    EXPECT_EQ(arrows(), 0);
    shell->transform.SetPosition({30, 0});
    Play(0.2);
    ASSERT_EQ(arrows(), 1);
    auto arrow = *std::ranges::find_if(markers->indicatorPool, [](auto& a) { return a->IsActive(); });
    EXPECT_NEAR(arrow->Child(0)->Child(0)->transform.LocalAngle(), -90, 5) << "it points to the right";

    auto besideIt = SceneObject::Create("Shell"), above = SceneObject::Create("Shell");
    besideIt->transform.SetPosition({31, 1});
    above->transform.SetPosition({0, 40});
    for (const auto& other : {besideIt, above}) BattleController::Instance()->shots->projectiles.push_back(other);
    Play(0.2);
    EXPECT_EQ(arrows(), 2) << "those side by side share one";
    for (const auto& each : {shell, besideIt, above}) Destroy(each);
    Play(0.3);
    EXPECT_EQ(arrows(), 0);
}

// A shield that breaks is gone before its number, and the view moves on.
TEST_F(BattleScreens, LeaveANumberWhereItsOwnerWas) {
    auto markers = WorldSpaceUI::Instance();
    auto shield = SceneObject::Create("Shield");
    markers->PlayDamageText(-12, shield);
    Play(0.1);
    auto number = *std::ranges::find_if(markers->damageTexts, [](auto& text) { return text->Object()->IsActive(); });
    const Vec2 place = markers->Cam()->ScreenToWorld(number->Place().Position().XY());
    Destroy(shield);
    markers->Cam()->Place().SetPosition({5, 2, -10});
    Play(0.05);
    EXPECT_LT(Distance(markers->Cam()->ScreenToWorld(number->Place().Position().XY()), place), 0.1f);
}

TEST_F(BattleScreens, LetEachNumberOfAVolleyBeRead) {
    auto markers = WorldSpaceUI::Instance();
    auto unit = SceneObject::Create("Unit");
    for (int i = 0; i < 3; ++i) markers->PlayDamageText(-36, unit);
    Play(0.35);
    KeepShot("volley_numbers");
    std::vector<float> places;
    for (const auto& number : markers->damageTexts)
        if (number->Object()->IsActive()) places.push_back(number->damageText->Place().LocalPosition().x);
    std::ranges::sort(places);
    ASSERT_EQ(places.size(), 3u);
    for (int i : {0, 1}) EXPECT_GT(places[size_t(i) + 1] - places[size_t(i)], 90);
}

TEST_F(BattleScreens, CountDownWhileTheConnectionIsLost) { ShowLostConnection("battle"); }
TEST_F(BattleScreensInGerman, CountDownWhileTheConnectionIsLost) { ShowLostConnection("battle_de"); }

TEST_F(BattleScreens, LendEachHealthBarToOneOwner) {
    auto markers = WorldSpaceUI::Instance();
    std::set<HealthBar*> lent;
    for (int i = 0; i < 21; ++i) lent.insert(markers->GetHealthBar(PlayingSide::Player, true, true).Get());
    EXPECT_EQ(lent.size(), 21u);
    EXPECT_FLOAT_EQ(HealthBar::VisibleFill(0), 0);
    EXPECT_FLOAT_EQ(HealthBar::VisibleFill(0.03f), 0.1f) << "the living always have some";
    EXPECT_FLOAT_EQ(HealthBar::VisibleFill(1), 1);
}

TEST_F(BattleScreens, LetAHealthBarComeUpOverItsOwner) {
    auto unit = SceneObject::Create("Unit");
    unit->transform.SetPosition({4, 1, 0});
    auto bar = WorldSpaceUI::Instance()->GetHealthBar(PlayingSide::Enemy, true, false);
    unit->Add<Component>()->After(0, [=] { bar->OnTakeDamage(0.5f, 0, unit); });
    Frames(1, 0.001);
    const Vec2 first = bar->Place().Position().XY();
    Play(0.05);
    EXPECT_LT(Distance(bar->Place().Position().XY(), first), 1);
}

TEST_F(BattleScreens, ShowTheSearchAndTheOpponentOnceHeIsFound) {
    auto search = panels->GetPanel<FindingMatchPanel>();
    search->Open(0.2f, true);
    Play(1.3);
    EXPECT_TRUE(search->searchingCard->IsActive());
    EXPECT_TRUE(search->cancelButtonGO->IsActive());
    KeepShot("search");
    search->SetOpponentData(ProfileInfoController::Instance()->GetProfileIconData(2), "Gloomy Gustav", 190);
    Play(1.3);
    EXPECT_FALSE(search->searchingCard->IsActive());
    EXPECT_FALSE(search->cancelButtonGO->IsActive());
    KeepShot("search_found");
}
TEST_F(BattleScreens, FindRoomForLargeCrewsBelowTheOpponent) {
    auto& crew = UnitsController::Instance()->determinedOpponentUnits;
    while (crew.size() < 6) crew.push_back(crew.front());
    auto search = panels->GetPanel<FindingMatchPanel>();
    search->Open(0.2f, true);
    search->SetOpponentData(ProfileInfoController::Instance()->GetProfileIconData(2), "Gloomy Gustav", 190);
    Play(1.6);
    KeepShot("search_large_crew");
    const auto card = search->opponentInfoCard->Get<UiRect>()->WorldCorners();
    size_t shown = 0;
    for (const auto& unit : search->opponentUnitsHandler->unitItems) {
        if (unit->group->opacity == 0) continue;
        ++shown;
        const auto corners = unit->Get<UiRect>()->WorldCorners();
        EXPECT_GE(corners[0].x, card[0].x);
        EXPECT_LE(corners[2].x, card[2].x);
    }
    EXPECT_EQ(shown, crew.size());
}
TEST_F(BattleScreensOnATablet, ShowTheOpponent) {
    auto search = panels->GetPanel<FindingMatchPanel>();
    search->Open(0.2f, true);
    search->SetOpponentData(ProfileInfoController::Instance()->GetProfileIconData(2), "Gloomy Gustav", 190);
    Play(1.3);
    KeepShot("search_found_4_3");
}

// The dial: who stops the arrow in its middle gets three times as much, but only after the video.
TEST_F(BattleScreens, MultiplyTheRewardForAVideo) {
    ShowResult(true, "result_win");
    auto panel = panels->GetPanel<ConclusionPanel>();
    ASSERT_TRUE(panel->offer->IsActive());
    EXPECT_TRUE(panel->continueButton->IsActive()) << "nobody has to watch anything";
    EXPECT_EQ(WayOut::Nearest(), panel->continueButton->Get<Button>()) << "Escape leads on, too";
    const Vec2 wayOn = MiddleOf(*panel->continueButton);
    panel->arrow->minRotation = panel->arrow->maxRotation = 0;
    panel->arrow->OnStarted();
    Play(0.1);
    panel->arrow->StopMoving();
    for (int i = 0; i < 2; ++i) panel->OnAdWatchSuccess();  // it counts once
    Play(2);
    KeepShot("result_win_multiplied");
    EXPECT_EQ(panel->coinsText->Text(), "3,750");
    EXPECT_FALSE(panel->offer->IsActive());
    EXPECT_TRUE(panel->continueButton->IsActive());
    EXPECT_EQ(MiddleOf(*panel->continueButton), wayOn) << "without an offer, too";
    const auto saved = SaveController::Instance()->Load<GameConclusionData::SaveData>("BattleConclusion", true);
    EXPECT_TRUE(saved.wasDoubled);
    EXPECT_EQ(saved.multiplier, 3);
}

// The way on comes up under the finger.
TEST_F(BattleScreens, HurryTheResultAtADoubleClickAndStayOpen) {
    ConclusionController::Instance()->gameConclusion.emplace(
        GameConclusionData::SaveData(0, true, 31, 1250, 25, false));
    auto panel = panels->GetPanel<ConclusionPanel>();
    panel->SetData(true, true);
    panel->Open(0.2f, true);
    Play(1.5);
    const Vec2 wayOn = MiddleOf(*panel->continueButton);
    const auto click = [&] {
        for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::TellTouch(0, phase, wayOn);
            Play(0.1);
        }
    };
    click();
    Play(0.2);
    EXPECT_TRUE(IsInReach(*panel->continueButton));
    click();
    EXPECT_FALSE(GameController::Instance()->restartedScene);
    Play(0.2);
    click();
    EXPECT_TRUE(GameController::Instance()->restartedScene);
}

TEST_F(BattleScreensInGerman, CelebrateAVictory) { ShowResult(true, "result_win_de"); }
TEST_F(BattleScreens, ComfortTheDefeated) {
    ShowResult(false, "result_loss");
    const Image seen = Seen();
    for (int x : {0, 700, 1599}) EXPECT_EQ(seen.At(x, 5), Color32(Color::Hex(0x5B67A0))) << "no cloud at " << x;
}
TEST_F(BattleScreensOnATablet, CelebrateAVictory) { ShowResult(true, "result_win_4_3"); }

}  // namespace
