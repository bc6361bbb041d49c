#pragma once
#include <memory>
#include <optional>

#include "core/mono_singleton.h"
#include "engine/math/vector.h"
#include "home/result/game_conclusion_data.h"
#include "home/shell/agenda.h"
#include "player/purse/currency_type.h"
#include "player/purse/placement_type.h"

class Label;
class MenuUnitItem;
class PiggyBankMenuButton;
class TaskQueue;
class UiParticles;
enum class SoundType;
struct CardData;
struct EngineerVisualData;
struct TrainerVisualData;

// Pays out the last battle when the player comes back to the menu, one joy after the other: the
// coins and the wood, the week's race, the trophies with all that they unlock, and the chest of the
// day.
//
// What is done is saved at once. Whoever closes the game in the middle goes on where it was, and
// nothing is paid twice.
class ConclusionController : public MonoSingleton<ConclusionController> {
public:
    std::optional<GameConclusionData> gameConclusion;
    int conclusionStepIndex = 0;  // steps that are done
    bool gameLostQuit = false;    // a battle was begun, and has not ended

    // Set by the scene; each may be absent.
    Ref<UiParticles> trophiesParticle, trophiesParticleTwo;
    Ref<PiggyBankMenuButton> piggyBankMenuButton;
    Ref<SceneObject> newCardScreen, tapToContinueGO;
    Ref<Label> newCardNameText;
    Ref<MenuUnitItem> newCardMenuUnitItem;
    Ref<UiParticles> confettiParticle;
    Ref<SceneObject> newEngineerScreen, newTrainerScreen;

    bool continueConclusion = false;  // the player has looked at what is new for long enough
    bool inConclusionProgress = true;
    bool arenaFinished = false;  // the battle has led into the next one

    void LoadGameConclusionData();
    void UpdateConclusionData(const GameConclusionData::SaveData& data);
    // Once for each battle.
    void OnDoubleEndReward(float multiplier = 2);
    void UpdateGameLostQuit(bool lost);
    // Books a battle that was left before its end as a loss.
    void ResolveGameLostQuit();
    void CompleteConclusionStep(int stepIndex);
    void ResetConclusion();

    const std::optional<GameConclusionData>& GetGameConclusionData() const { return gameConclusion; }
    bool IsConclusionRunning() const { return inConclusionProgress; }
    // The same for those who don't know whether there is one.
    static bool IsPayingOut() { return Instance() && Instance()->IsConclusionRunning(); }
    // Until then a defeat pays nothing.
    static bool IsPastFirstBattles();
    Vec3 GetRewardParticlePosition() const;
    void PostGlobalLeaderboardScore();

    // Something new, over the whole screen.
    Routine ShowUnlockCard(std::shared_ptr<CardData> card);
    Routine ShowNewEngineer(const EngineerVisualData* engineer);
    Routine ShowNewTrainer(const TrainerVisualData* trainer);

    void SetContinueConclusion(bool value) { continueConclusion = value; }
    // For whatever is shown on the menu itself: keeps touches away until it has been seen.
    void ToggleMenuTouchBlocker(bool toggle);
    void PlayTrophyClaimSound();

protected:
    void OnInitialized() override;

private:
    int HangleArenaTrophies();

    Routine PayWeeklyReward();
    Routine PayOut();
    void QueueSteps();
    Routine PayMatch();
    Routine ShowWeeklyLeaderboard();
    Routine PayTrophies();
    Routine ShowUnlocks();
    Routine ShowCardRewards();
    Routine PayDailyWin();
    Routine ShowReveal(Ref<SceneObject> screen);
    void Grant(PlacementType placement, int coins, int wood) const;
    // Coins and wood set off to their counters.
    Routine FlyRewards(SoundType sound);
    Routine FillPiggyBank();
    Routine WaitForFlight(CurrencyType type, float without);
    void Finish();

    std::optional<Agenda::Turn> touchGuard;
    int trophyClaimSoundCallCount = 0;
    Ref<TaskQueue> taskQueue;
};
