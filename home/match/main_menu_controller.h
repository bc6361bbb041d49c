#pragma once
#include <string>

#include "core/mono_singleton.h"

class PopUp;
class PvpShowcaseHandler;

// From the menu into a battle: the search for an opponent, and the change of scenery once
// both castles stand. A new player lands in the first battle at once.
class MainMenuController : public MonoSingleton<MainMenuController> {
public:
    // Set by the scene.
    Ref<SceneObject> mainMenuUI, inGameUI;  // the menu, the battle's controls
    Ref<SceneObject> castleBuilderButtons;
    Ref<PopUp> resetDailyPopUp;  // warns that today's rewards are all taken

    Ref<PvpShowcaseHandler> pvpShowcaseHandler;
    std::string foundOpponentName;
    bool castlesBuilt = false;  // told by the battle

    void PlayGameFromMainButton();
    void PlayGameFromPopUp() { PlayGame(); }
    void PlayGame();
    void CancelSearch();
    const std::string& GetFoundOpponentName() const { return foundOpponentName; }
    void SetSpecialModeData(bool isSpecialMode, const std::string& gameModeName);

    void OpenCastleBuilder();
    void OpenCastleInterior();
    void CloseCastleBuilder();

    static int RoundToNearestFive(int number);

protected:
    void OnInitialized() override;

private:
    struct Opponent;

    void StartFirstBattle();
    Routine WelcomeBack();
    Routine SearchForOpponentIE();
    Routine WaitForProfile();
    Routine BeginMatchUI(bool onStart);
    Opponent ChooseOpponent();
    void ForgetOpponent();

    RoutineHandle searchRoutine;
    int drumRoll = -1;  // its voice: from the opponent's name to the battle's music
    bool isSearchStarted = false;
};
