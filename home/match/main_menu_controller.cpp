#include "home/match/main_menu_controller.h"

#include <charconv>

#include "core/game_settings.h"
#include "core/localization/words.h"
#include "core/save/save_controller.h"
#include "core/sound_players/sound_controller.h"
#include "core/usual_pace.h"
#include "engine/math/random.h"
#include "engine/object/show.h"
#include "field/battle/battle_controller.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/items/helper_items_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/player_profile_fetcher.h"
#include "field/castle/castle_maker.h"
#include "home/match/finding_match_panel.h"
#include "home/match/leaderboard_controller.h"
#include "home/match/match_making_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/cards/unit_showroom.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/trainers_controller.h"
#include "home/result/enemy_trophy_selector.h"
#include "home/shell/pvp_showcase_handler.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "sdk/mv.h"
#include "ui/impatience.h"
#include "ui/loading_screen.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"
#include "ui/vibrations_controller.h"

using Ravelok::HumanLikeBots::PlayerProfileFetcher;

namespace {

void ShowOnly(std::type_index panel) {
    if (auto panels = PanelController::Instance()) panels->SetActivePanels({panel});
}

void CloseLoadingScreen() {
    if (auto cover = LoadingScreen::Instance()) cover->Close();
}

// A battle leaves its own music behind.
void PlayMenuMusic() {
    auto sounds = SoundController::Instance();
    if (sounds && sounds->MusicVoice().Clip() != sounds->Music(0)) sounds->ChangeToMenuMusic();
}

// The invented players who never chose a picture.
bool HasUsualName(const std::string& name) { return name.starts_with("Player"); }

const ProfileIconData& IconFor(const std::string& name, int wanted = 0) {
    auto icons = ProfileInfoController::Instance();
    if (wanted > 0) return icons->GetProfileIconData(wanted);
    return HasUsualName(name) ? icons->GetProfileIconData(0) : icons->GetRandomProfileIconData();
}

int Number(const std::string& text) {
    int number = 0;
    auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    return read.ptr == text.data() + text.size() ? number : 0;
}

}  // namespace

struct MainMenuController::Opponent {
    std::string name;
    int trophies = 0;
    const ProfileIconData& icon;
};

void MainMenuController::OnInitialized() {
    if (inGameUI) pvpShowcaseHandler = inGameUI->GetInChildren<PvpShowcaseHandler>(SceneObject::Inactive::Included);
    MapController::onModeChosen.Add(this, &MainMenuController::SetSpecialModeData);
    BattleController::onCastlesReady.Add(this, [this] { castlesBuilt = true; });
    Object()->Add<Impatience>()->isOnlyShowing = [this] {
        return isSearchStarted && mainMenuUI && mainMenuUI->IsActive();
    };
    auto tutorial = TutorialController::Instance();
    if (tutorial->tutorialIndex == MenuLesson::FirstPaidBattle && tutorial->IsStaged(StagedBattle::Aiming))
        StartFirstBattle();
    else
        Start(WelcomeBack());
}

Routine MainMenuController::WelcomeBack() {
    co_await EndOfFrame();
    CloseLoadingScreen();
    PlayMenuMusic();
    if (Mistvale::MV::IsInitialized()) Mistvale::MV::Platform().ReportGameStart();
}

void MainMenuController::StartFirstBattle() {
    EnemyTrophySelector::ClearCurrentMatchEnemyTrophies();
    foundOpponentName = Words("opponent_first");
    if (auto panel = PanelController::Find<MainIngamePanel>())
        panel->SetProfileData(ProfileInfoController::Instance()->GetProfileIconData(1), foundOpponentName, 0);
    BotController::Instance()->SetBotIndex(0);
    Start(BeginMatchUI(true));
}

void MainMenuController::PlayGameFromMainButton() {
    auto save = SaveController::Instance();
    bool isWarningWanted = resetDailyPopUp && !(save && save->Load<bool>("ResetDailyDontShow", false));
    if (isWarningWanted && MenuDailyWinRewardsTracker::Instance()->allRewardsLocked) return resetDailyPopUp->Open();
    PlayGame();
}

void MainMenuController::PlayGame() {
    Random::BeginSeries();  // the opponent is drawn, whatever the menu has drawn before
    Time::SetScale(UsualPace::TimeScale());
    ForgetOpponent();
    HelperItemsController::Instance()->SetOpponentItems();
    auto tutorial = TutorialController::Instance();
    tutorial->CompleteTutorial(MenuLesson::FightAgain);
    tutorial->CompleteTutorial(MenuLesson::FindOpponent);
    GameController::Instance()->PlayClick();
    ShowOnly(typeid(FindingMatchPanel));
    if (isSearchStarted) return;

    isSearchStarted = true;
    MatchMakingController::Instance()->StartMatchmaking(
        [](const MatchedPlayerData&) {
            auto profiles = PlayerProfileFetcher::Instance();
            if (Ravelok::MatchMakingSettings::GetConfig()->botUsePlayersProfile && profiles)
                profiles->FetchOpponentProfileAsync(MatchMakingController::Instance()->GetEffectiveEnemyUserId());
        },
        {});
    searchRoutine = Start(SearchForOpponentIE());
}

void MainMenuController::ForgetOpponent() {
    EnemyTrophySelector::ClearCurrentMatchEnemyTrophies();
    MatchMakingController::Instance()->ClearMatchmaking();
    if (auto profiles = PlayerProfileFetcher::Instance()) profiles->ClearProfile();
}

void MainMenuController::CancelSearch() {
    searchRoutine.Stop();
    isSearchStarted = false;
    ForgetOpponent();
    ShowOnly(typeid(MenuPanel));
}

Routine MainMenuController::SearchForOpponentIE() {
    auto tutorial = TutorialController::Instance();
    tutorial->DisableAllPointers();
    if (tutorial->tutorialIndex < MenuLesson::SaveWood) {
        co_await Seconds(1);
        tutorial->CompleteTutorial(MenuLesson::FindOpponent);
    } else {
        co_await Seconds(Random::Range(2.f, 4.f));
    }
    if (MatchMakingController::Instance()->UseLeaderboardMatchmaking()) co_await WaitForProfile();

    Opponent opponent = ChooseOpponent();
    foundOpponentName = opponent.name;
    WinLoseController::Instance()->SetBotIndex(CurrentArena());
    UnitsController::Instance()->DetermineEnemyUnitsToSpawn();
    auto panels = PanelController::Instance();
    if (auto finding = panels->GetPanel<FindingMatchPanel>())
        finding->SetOpponentData(opponent.icon, opponent.name, opponent.trophies);
    if (auto battle = panels->GetPanel<MainIngamePanel>())
        battle->SetProfileData(opponent.icon, opponent.name, opponent.trophies);
    if (auto sounds = SoundController::Instance()) {
        sounds->StopMusic();
        drumRoll = sounds->PlaySoundEffect(SoundType::OpponentFound);
    }
    VibrationsController::VibrateSoft();
    co_await Seconds(2);
    Start(BeginMatchUI(false));
}

// A real player's set-up may still be on its way.
Routine MainMenuController::WaitForProfile() {
    auto profiles = PlayerProfileFetcher::Instance();
    if (!Ravelok::MatchMakingSettings::GetConfig()->botUsePlayersProfile || !profiles) co_return;
    double end = Time::UnscaledNow() + 3;
    co_await Until([=] { return !profiles->IsFetching() || Time::UnscaledNow() >= end; });
    if (profiles->IsFetching()) TesLog::LogWarning("[MainMenu] Timed out waiting for player profile fetch", *this);
}

MainMenuController::Opponent MainMenuController::ChooseOpponent() {
    if (TutorialController::Instance()->tutorialIndex < MenuLesson::ChooseCard) {
        EnemyTrophySelector::SetCurrentMatchEnemyTrophies(0);
        return {Words("opponent_second"), 0, ProfileInfoController::Instance()->GetProfileIconData(1)};
    }
    auto matchmaking = MatchMakingController::Instance();
    if (const auto& found = matchmaking->SelectedOpponent(); matchmaking->UseLeaderboardMatchmaking() && found) {
        EnemyTrophySelector::SetCurrentMatchEnemyTrophies(found->Trophies);
        return {found->DisplayName, found->Trophies, IconFor(found->DisplayName, Number(found->AvatarId))};
    }
    std::string name = LeaderboardController::Instance()->GetRandomUsername();
    return {name, EnemyTrophySelector::GetEnemyTrophies(), IconFor(name)};
}

Routine MainMenuController::BeginMatchUI(bool onStart) {
    Random::BeginSeries();  // equal seeds give equal battles
    // The controllers start before the castles have woken.
    if (onStart) co_await NextFrame();
    if (auto trainers = TrainersController::Instance()) trainers->EnableTrainerAgentByIndex(-1);
    if (auto showroom = UnitShowroom::Instance)
        for (const auto& unit : UnitsHolder::Instance()->units) showroom->SetAgentAnimationByUnitData(unit, false);
    MapController::Instance()->InitMap();
    CastleBuildingController::Instance()->FullyBuildCastles();
    TutorialController::Instance()->StopExposingCustomObject();
    GameController::Instance()->TrackBattleStart();

    co_await Until([this] { return castlesBuilt; });
    co_await Seconds(1);

    CameraController::Instance()->ShowBothCastles();
    if (auto sounds = SoundController::Instance()) {
        sounds->StopPlayingSlowly(std::exchange(drumRoll, -1));
        sounds->PlayBattleMusic();
    }
    Show(inGameUI, true);
    Show(mainMenuUI, false);
    Show(pvpShowcaseHandler, true);
    if (auto battle = PanelController::Find<MainIngamePanel>()) battle->SetUnitsData();
    if (onStart) CloseLoadingScreen();

    // The first turn may begin earlier, and nothing shall lie over it.
    const double latest = Time::Now() + (pvpShowcaseHandler && pvpShowcaseHandler->IsSpecialMode() ? 5 : 3);
    co_await Until([latest] { return Time::Now() >= latest || BattleController::Instance()->matchStarted; });
    if (pvpShowcaseHandler) pvpShowcaseHandler->FadeAway();
    GameController::Instance()->gameSection = GameSection::inGame;
}

void MainMenuController::SetSpecialModeData(bool isSpecialMode, const std::string& gameModeName) {
    if (pvpShowcaseHandler) pvpShowcaseHandler->SetGameModeType(isSpecialMode, gameModeName);
}

// The castle, as the player builds it.

void MainMenuController::OpenCastleBuilder() {
    Show(castleBuilderButtons, true);
    auto editor = CastleBuildingController::Instance();
    auto jobs = TimedCastleBuildingController::Instance();
    if (!editor) return;
    if (jobs && jobs->abActive && editor->castleMaker->WhereCanAddElement().empty())
        return editor->OpenCastleUpgradingScreen();
    editor->OpenCastleBuilder(false, TutorialController::Instance()->tutorialIndex == MenuLesson::FirstBlock);
}

void MainMenuController::OpenCastleInterior() {
    if (auto editor = CastleBuildingController::Instance()) editor->OpenCastleBuilder(true, false);
    auto tutorial = TutorialController::Instance();
    tutorial->CompleteTutorial(MenuLesson::OpenUnits);
    tutorial->CompleteTutorial(MenuLesson::OpenUnitsForIt);
}

void MainMenuController::CloseCastleBuilder() {
    if (auto editor = CastleBuildingController::Instance()) editor->HideCastleBuilder();
    TutorialController::Instance()->CompleteTutorial(MenuLesson::LeaveUnits);
    Show(castleBuilderButtons, false);
}

int MainMenuController::RoundToNearestFive(int number) { return RoundToInt(number / 5.) * 5; }
