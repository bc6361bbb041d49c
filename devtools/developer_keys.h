#pragma once
#include <vector>

#include "engine/object/component.h"

class DebugController;
class DebuggingUI;
class HealCastleController;
class RecordingObjectDisabler;
class TestingGroundsPanel;

// Keys for developers. They are there for who has developers' rights, and rest while somebody writes into a field.
class DeveloperKeys : public Component {
public:
    struct Shortcut {
        char key;
        const char* words;  // for the list that --help prints
        void (DeveloperKeys::*action)();
    };
    static const std::vector<Shortcut> all;

    // Set by the scene.
    Ref<DebugController> cheats;
    Ref<TestingGroundsPanel> testingGrounds;
    Ref<DebuggingUI> sdk;  // unless its settings keep it away
    Ref<HealCastleController> healer;
    Ref<RecordingObjectDisabler> film;

    void OnFrame() override;

private:
    void OpenCheats();
    void EndLessons();
    void OpenTestingGrounds();
    void ToggleSdkPanel();
    void GrantReward();
    void SpeedUp();
    void FakeVideos();
    void Blast();
    void CarveValley();
    void RepairCastle();
    void DropSeed();
    void BringPowerUp();
    void CallAirStrike();
    void ShakeCastle();
    void ShakeCastleHard();
    void GroundCastle();
    void WinBattle();
    void ExplainBattle();
    void ShowOpponentsMind();
    void InspectPlate();
    void NextLanguage();
    void ShowLongestTexts();
    void NextVersion();
    void DrawTextLines();
    void ClearScreen();
};
