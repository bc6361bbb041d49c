#include "player/career/game_controller.h"

#include <algorithm>
#include <string_view>

#include "core/localization/localization.h"
#include "core/save/save_controller.h"
#include "core/sound_players/sound_controller.h"
#include "core/usual_pace.h"
#include "engine/app/application.h"
#include "engine/object/show.h"
#include "engine/text/rich_text.h"
#include "engine/ui/controls.h"
#include "engine/ui/input_field.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/analytics/analytics.h"
#include "sdk/payments/iap.h"
#include "sdk/publishing/translation_dictionaries.h"
#include "ui/game_async_load_controller.h"
#include "ui/loading_panel.h"
#include "ui/panel_controller.h"
#include "ui/purchase_info_panel.h"
#include "ui/scene_reloader.h"

using Mistvale::Analytics;
using Mistvale::GravityEngine::Gravity;
using Quillon::Distribution::Localization;

namespace {

constexpr const char *statsKey = "PlayerStats", *nameKey = "Username", *reportsKey = "GameTimeTrackCount",
                     *dontShowKey = "ResetDailyDontShow";
ClassState<bool> isAway;  // the window is minimised
constexpr int longestName = 15, shortestName = 3, gameScene = 1;

template <class T>
void Store(const char* key, const T& value) {
    if (auto save = SaveController::Instance()) save->Save(key, false, value);
}

constexpr std::u32string_view blanks = U" \u00A0\u3000";

// Stands for the name of a player who has chosen none: they read "You", in the language of the day.
constexpr const char* noName = "你";

// Earlier games saved the word itself.
bool IsChosen(const std::string& name) {
    return !name.empty() && std::ranges::none_of(Localization::LanguageCodes(), [&](const std::string& code) {
        return name == Localization::GetTranslation(noName, code);
    });
}

using Names = TranslationDictionaries;

}  // namespace

void GameController::OnInitialized() {
    gameSection = GameSection::mainMenu;
    if (auto save = SaveController::Instance()) {
        playerStats = PlayerStats(save->Load<PlayerStats::SaveData>(statsKey, false));
        playerName = save->Load<std::string>(nameKey, false);
        gameTimeTrackCount = save->Load<int>(reportsKey, false);
    }
    Start(CountSeconds());
    if (!IsChosen(playerName)) {
        if (playerName != noName) SetUsername(noName, true);
        playerName = Localization::GetTranslation(noName);
    }
    Time::SetScale(UsualPace::TimeScale());
    if (nameInput) nameInput->limit = longestName;
    SyncPlayerNameWithCloud();
    if (auto arenas = ArenaProgressionController::Instance())
        Gravity::UserAttributeSet({{"last_rank_level", arenas->GetCurrentArenaIndex()}});
    Application::onPaused.Add(this, [this](bool isAwayNow) {
        *isAway = isAwayNow;
        if (isAwayNow) SavePlayerStats();
    });
}

Routine GameController::CountSeconds() {
    while (true) {
        co_await RealSeconds(1);
        if (*isAway) continue;
        ++playerStats.playtime;
        if (inGame) ++gameLength;
    }
}

void GameController::OnFrame() {
    int second = int(Time::UnscaledNow());
    if (!*isAway && second % ReportInterval == 0 && second != *lastReportTime) ReportPlayTime(second);
}

void GameController::ReportPlayTime(int second) {
    *lastReportTime = second;
    Store(reportsKey, ++gameTimeTrackCount);
    float played = float(gameTimeTrackCount) * ReportInterval;
    Analytics::LogGravityEvent("TimeInfo", {{"time", played}});
    Gravity::UserAttributeSet({{"play_time", played}});
}

// Battles.

void GameController::TrackBattleStart() {
    gameSection = GameSection::inGame;
    ++playerStats.gameAmount;
    SavePlayerStats();
    onBattleBegun();
    gameLength = 0;
    inGame = true;
    battleStart.Stop();
    battleStart = Start(TellWhenBattleIsOn());
    if (auto analytics = AnalyticsController::Instance()) {
        analytics->TrackLevelStartEvent();
        analytics->TrackCardCollectionStatus();
    }
}

Routine GameController::TellWhenBattleIsOn() {
    co_await Seconds(3);
    enterInGameStateDelayOver = true;
}

void GameController::TrackBattleEnd(bool win, bool matchAbandoned) {
    inGame = false;
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackLevelFinishEvent(win, matchAbandoned);
}

void GameController::UpdatePlayerBattleStats(bool hasWon) {
    onBattleBooked(hasWon);
    if (hasWon)
        playerStats.BookWin();
    else
        playerStats.BookLoss();
    SavePlayerStats();
}

void GameController::SavePlayerStats() { Store(statsKey, playerStats.ToSave()); }

void GameController::SkipGame() {
    onBattleSkipped();
    RestartScene();
}

void GameController::RestartScene() {
    if (std::exchange(restartedScene, true)) return;
    if (auto popUps = GameAsyncLoadController::Instance()) popUps->ReleaseAll();
    if (auto reloader = SceneReloader::Instance()) reloader->RestartScene(gameScene);
}

// The name.

void GameController::SetUsername(const std::string& name, bool save) {
    if (save) Store(nameKey, name);
}

void GameController::OpenNameChange() {
    if (nameChangeError) nameChangeError->Object()->SetActive(false);
    Show(nameChangeGO, true);
    Show(nameChangeCloseButton, true);
    if (!nameInput) return;
    nameInput->SetText("");
    nameInput->Focus();
}

void GameController::ForceNameChange(const std::string& errorMessage) {
    Show(nameChangeGO, true);
    Show(nameChangeCloseButton, false);
    if (!nameChangeError) return;
    nameChangeError->SetText(errorMessage);
    nameChangeError->Object()->SetActive(true);
}

void GameController::ChangeName() {
    const std::u32string written = FromUtf8(nameInput->Text());
    // Without those at its ends.
    const size_t length = written.find_last_not_of(blanks) - written.find_first_not_of(blanks) + 1;
    if (length >= shortestName) return ApplyNameChangeLocally(nameInput->Text());
    nameInput->Focus();  // for a longer one
    if (!nameChangeError) return;
    nameChangeError->SetText(Localization::GetTranslation("name_change_error_short"));
    nameChangeError->Object()->SetActive(true);
}

void GameController::ApplyNameChangeLocally(const std::string& newName) {
    SetUsername(playerName = newName, true);
    CloseNameChange();
    if (auto tutorial = TutorialController::Instance()) tutorial->CompleteTutorial(MenuLesson::FirstPaidBattle);
    OnNameChange(newName);
}

void GameController::CloseNameChange() { Show(nameChangeGO, false); }

// Shared by all menus.

void GameController::PlayClick() {
    if (auto sounds = SoundController::Instance()) sounds->PlaySoundEffect(SoundType::Click);
}

void GameController::OnPurchaseSuccess() {
    if (!purchaseInfoPanel) return;
    purchaseInfoPanel->ShowSuccess();
    Start(HidePurchaseInfo());
}

void GameController::OnPurchaseFail() {
    if (!purchaseInfoPanel) return;
    purchaseInfoPanel->ShowFail();
    Start(HidePurchaseInfo());
}

void GameController::ShowTip(const std::string& title, const std::string& info) {
    if (!purchaseInfoPanel) return;
    purchaseInfoPanel->ShowTip(title, info);
    Start(HidePurchaseInfo());
}

Routine GameController::HidePurchaseInfo() {
    co_await RealSeconds(0.5);
    purchaseInfoPanel->Hide();
}

Task<> GameController::OpenAsyncPanel(AsyncUIType type) {
    const LoadingSign sign(loadingPanel);
    co_await PanelController::Instance()->OpenSingleAsyncPanelAsync(type, mainMenuAsyncUIRoot);
}

void GameController::OnCDKButtonClick() { OpenAsyncPanel(AsyncUIType::CDKExchangePanel); }
void GameController::OnShareButtonClick() { OpenAsyncPanel(AsyncUIType::SharePopupPanel); }

void GameController::OnRestorePurchaseClick() {
    // Goes with whoever was to be called back, also if nobody ever is.
    auto sign = std::make_shared<LoadingSign>(loadingPanel);
    Mistvale::IAP::IAP::LoadPaidOrders([game = Ref(this), sign] {
        if (game) game->OpenAsyncPanel(AsyncUIType::MinigameFixProductPanel);
    });
}

void GameController::SaveResetDailyPopUpChoice() {
    if (resetDailyPopupToggle) Store(dontShowKey, resetDailyPopupToggle->IsOn());
}

// Reports.

void GameController::DetectUnitUnlock(const std::string& unitId) {
    AnalyticsController::Instance()->TrackUnitUnlockEvent(unitId);
}
void GameController::DetectNewArenaUnlock(int index) { AnalyticsController::Instance()->TrackNewArenaUnlock(index); }
void GameController::DetectBuild(int index, bool isSpecial) {
    AnalyticsController::Instance()->TrackCastleBuildEvent(index, isSpecial);
}
void GameController::DetectUpgrade(int index) { AnalyticsController::Instance()->TrackCastleUpgradeEvent(index); }

void GameController::DetectUnitUpgrade(const std::string& unitId, int level, int coinsSpent, int cardsSpent) {
    auto analytics = AnalyticsController::Instance();
    analytics->TrackUnitUpgradeEvent(unitId, level + 1, coinsSpent, cardsSpent);
    analytics->TrackCardsEvent(Names::Find(Names::UnitNames, unitId), level);
}

void GameController::OnForgeLevelUp(const std::string& type, int level) {
    auto analytics = AnalyticsController::Instance();
    analytics->TrackForgeUpgradeEvent(level);
    analytics->TrackForgeEvent(type, level);
}

void GameController::OnHelperUpgrade(const std::string& id, int level, const std::string& type) {
    auto analytics = AnalyticsController::Instance();
    analytics->TrackHelperUpgrade(id, level);
    analytics->TrackToolsEvent(type + Names::Find(Names::HelperNames, id), level);
}

void GameController::OnWheelUpgrade(const std::string& id, int level) {
    auto analytics = AnalyticsController::Instance();
    analytics->TrackWheelUpgrade(id, level);
    analytics->TrackToolsEvent("实用工具-移动-" + Names::Find(Names::WheelNames, id), level);
}
