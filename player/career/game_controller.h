#pragma once
#include <string>

#include "core/mono_singleton.h"
#include "engine/object/task.h"
#include "player/career/player_stats.h"

class InputField;
class Label;
class LoadingPanel;
class PurchaseInfoPanel;
class Toggle;
enum class AsyncUIType;

enum class GameSection { mainMenu, inGame, ending };

// Who the player is and how they have fared, and which section of the game is on. It also
// passes on to the reports what happens in the game, and offers a few small services that all
// menus share.
class GameController : public MonoSingleton<GameController> {
public:
    static constexpr int ReportInterval = 300;  // seconds between two reports of the play time

    // Set by the scene; each may be absent.
    Ref<InputField> nameInput;
    Ref<SceneObject> nameChangeGO, nameChangeCloseButton;
    Ref<Label> nameChangeError;
    Ref<Toggle> resetDailyPopupToggle;
    Ref<SceneObject> mainMenuAsyncUIRoot, conclusionPanelRoot;  // where pop-ups go that are loaded on demand
    Ref<LoadingPanel> loadingPanel;
    Ref<PurchaseInfoPanel> purchaseInfoPanel;

    std::string playerName;
    PlayerStats playerStats;
    GameSection gameSection = GameSection::mainMenu;
    int gameLength = 0;  // seconds of the battle
    bool inGame = false;
    bool restartedScene = false;
    bool enterInGameStateDelayOver = false;  // the battle has been on for 3 s
    Event<std::string> OnNameChange;
    static inline Event<> onBattleBegun;       // it counts from now on
    static inline Event<bool> onBattleBooked;  // whether it was won
    static inline Event<> onBattleSkipped;

    Ref<SceneObject> MainMenuAsyncUIRoot() const { return mainMenuAsyncUIRoot; }
    Ref<SceneObject> ConclusionPanelRoot() const { return conclusionPanelRoot; }
    Ref<class LoadingPanel> GetLoadingPanel() const { return loadingPanel; }
    const std::string& GetPlayerName() const { return playerName; }
    const PlayerStats& GetPlayerStats() const { return playerStats; }
    int GetGameAmount() const { return playerStats.gameAmount; }
    int GetWins() const { return playerStats.wins; }
    int GetLoses() const { return playerStats.loses; }
    int GetWinStreak() const { return playerStats.winStreak; }
    int GetWinStreakDifficulty() const { return playerStats.winStreakDifficulty; }
    int GetGameLength() const { return gameLength; }

    // A battle begins, ends, and is booked.
    void TrackBattleStart();
    void TrackBattleEnd(bool win, bool matchAbandoned);
    void UpdatePlayerBattleStats(bool hasWon);
    void SavePlayerStats();
    // A developer's way out: the battle counts as won.
    void SkipGame();
    // After a battle the game scene begins anew. Once is enough.
    void RestartScene();

    // The player's name. A new one has 3 to 15 letters.
    void SetUsername(const std::string& name, bool save);
    void OpenNameChange();
    void ForceNameChange(const std::string& errorMessage);
    void ChangeName();
    void ApplyNameChangeLocally(const std::string& newName);
    void CloseNameChange();
    // There is no list of names and pictures online yet.
    Task<> SyncPlayerNameWithCloud() { co_return; }
    void SyncAvatarIdToCloud() {}

    void PlayClick();
    void OnPurchaseSuccess();
    void OnPurchaseFail();
    void ShowTip(const std::string& title, const std::string& info);
    void OnCDKButtonClick();
    void OnShareButtonClick();
    void OnRestorePurchaseClick();
    void SaveResetDailyPopUpChoice();
    void OpenPrivacyPolicy() {}
    void OnEmailButtonClick() {}

    // For the reports.
    void DetectUnitUnlock(const std::string& unitId);
    void DetectNewArenaUnlock(int index);
    void DetectBuild(int index, bool isSpecial);
    void DetectUpgrade(int index);
    void DetectUnitUpgrade(const std::string& unitId, int level, int coinsSpent, int cardsSpent);
    void OnForgeLevelUp(const std::string& type, int level);
    void OnHelperUpgrade(const std::string& id, int level, const std::string& type);
    void OnWheelUpgrade(const std::string& id, int level);

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    Routine CountSeconds();
    Routine TellWhenBattleIsOn();
    Routine HidePurchaseInfo();
    Task<> OpenAsyncPanel(AsyncUIType type);
    void ReportPlayTime(int second);

    RoutineHandle battleStart;
    int gameTimeTrackCount = 0;  // reports sent so far, in all runs
    static inline ClassState<int> lastReportTime;
};
