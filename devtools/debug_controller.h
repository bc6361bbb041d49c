#pragma once
#include "core/usual_pace.h"
#include "engine/object/task.h"
#include "engine/object/time.h"

class ConclusionPanel;
class InputField;
class Toggle;

// What the cheats panel does. It changes the game only through its own controllers, so whatever it gives is saved as if
// the player had earned it.
class DebugController : public Component {
public:
    static constexpr int plenty = 5'000'000;

    static inline bool& isSpeedUp = *UsualPace::isHurried;

    // Set by the scene.
    Ref<InputField> arenaIndexInput, numberOfGames, winPercentageInput;
    Ref<InputField> filmArenaInput, filmMapInput, soundInput, hostPresentInput, productInput, backdropInput;
    Ref<Toggle> speedUpCheckbox;

    void OpenCheatsPanel();  // in the menu alone
    void CloseCheatsPanel();
    void ToggleSpeedUp();

    void AddMoney(int amount);
    void AddWood(int amount);
    void GiveMaxResources();
    // All units, wheels and helper items, and plenty to spend. Ends the game, which begins anew with them.
    void UnlockEverything();
    void UnlockAllWheels();
    void UnlockAllHelpers();
    void UnlockAllUnits();

    void SaveMaxTrophiesForCurrentArena();  // leads to the next arena
    void SaveCheatsData();                  // leads to the arena that was written down
    void EndLessons();
    // Books as many battles as were written down, one without a number, and wins as many percent of them.
    void SkipGames();
    // Whether opponents win as often as they are meant to: from now on each battle is written down, or no longer.
    void ToggleBattleNotes();
    void CopyBattleNotes();
    void ForgetBattleNotes();

    // All battles on the arena and map that were written down, until the game is closed; without them as usual.
    void FilmOnMap();
    void ShowNextRank();
    // The end of a battle that was never fought.
    void ShowVictory();
    void ShowDefeat();
    void PlaySound();  // by its number
    // The product that was written down, as if it had been paid for.
    void HandOverProduct();
    // Shows what lies behind an arena, as its file says now: so one can paint it while the game runs.
    void ShowBackdrop();
    // As if the player had come by one of the ways that hosts offer: 1 to 5.
    void TakeHostPresent() { OpenHostPresent(); }

private:
    static void EnterArena(int index);
    Ref<ConclusionPanel> OpenResult();
    Task<> OpenHostPresent();
    int Games() const;
    float WinPercentage() const;
};
