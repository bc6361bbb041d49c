#pragma once
#include <optional>

#include "battle/game_conclusion_data.h"
#include "core/mono_singleton.h"

// Pays out the last battle, once, when the player comes back to the menu: also after a restart.
class ConclusionController : public MonoSingleton<ConclusionController> {
public:
    std::optional<GameConclusionData> gameConclusion;
    int conclusionStepIndex = 0;  // steps that are done
    bool gameLostQuit = false;    // a battle was begun, and has not ended
    bool continueConclusion = false;
    bool inConclusionProgress = true;
    bool arenaFinished = false;

    void LoadGameConclusionData();
    void UpdateConclusionData(const GameConclusionData::SaveData& data);
    void OnDoubleEndReward();
    void UpdateGameLostQuit(bool lost);
    // Books a battle that was left before its end as a loss.
    void ResolveGameLostQuit();
    void CompleteConclusionStep(int stepIndex);
    void ResetConclusion();

    const std::optional<GameConclusionData>& GetGameConclusionData() const { return gameConclusion; }
    bool IsConclusionRunning() const { return inConclusionProgress; }
    void SetContinueConclusion(bool value) { continueConclusion = value; }

protected:
    void OnInitialized() override;

private:
    int HangleArenaTrophies();
    void PayMatchRewards();
};
