#include "home/result/conclusion_controller.h"

#include "core/save/save_controller.h"
#include "home/result/enemy_trophy_selector.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/lessons/tutorial_controller.h"

namespace {

constexpr const char* recordKey = "BattleConclusion";
constexpr const char* stepsKey = "ConclusionSteps";
constexpr const char* quitKey = "GameLostQuit";

}  // namespace

void ConclusionController::LoadGameConclusionData() {
    auto save = SaveController::Instance();
    gameConclusion.reset();
    if (save->Exists(recordKey)) {
        gameConclusion.emplace(save->Load<GameConclusionData::SaveData>(recordKey, true));
        conclusionStepIndex = save->Load<int>(stepsKey, false, 0);
    }
    gameLostQuit = save->Load<bool>(quitKey, false, false);
    if (gameLostQuit) ResolveGameLostQuit();
}

void ConclusionController::UpdateConclusionData(const GameConclusionData::SaveData& data) {
    gameConclusion.emplace(data);
    SaveController::Instance()->Save(recordKey, true, data);
}

void ConclusionController::OnDoubleEndReward(float multiplier) {
    if (!gameConclusion || gameConclusion->wasDoubled) return;
    const GameConclusionData& g = *gameConclusion;
    UpdateConclusionData({g.arenaIndex, g.win, g.trophies, g.coins, g.wood, true, multiplier});
}

void ConclusionController::UpdateGameLostQuit(bool lost) {
    gameLostQuit = lost;
    SaveController::Instance()->Save(quitKey, false, lost);
}

void ConclusionController::ResolveGameLostQuit() {
    UpdateGameLostQuit(false);
    conclusionStepIndex = 0;
    if (!TutorialController::Instance()->IsStaged(StagedBattle::Aiming)) {
        int arena = CurrentArena();
        UpdateConclusionData({arena, false, HangleArenaTrophies(), 0, 0, false});
        GameController::Instance()->UpdatePlayerBattleStats(false);
        GameController::Instance()->TrackBattleEnd(false, true);
        QuestsProgressListener::BattleLost();
    }
    EnemyTrophySelector::ClearCurrentMatchEnemyTrophies();
}

int ConclusionController::HangleArenaTrophies() {
    auto progress = ArenaProgressionController::Instance();
    int arena = progress->GetCurrentArenaIndex(), before = progress->GetCurrentTrophies();
    int now = std::max(before - EnemyTrophySelector::CalculateTrophyChange(false),
                       SOHolder::Instance()->GetArenaData(arena).trophiesRequired);
    progress->SaveActiveArenaProgressConclusionData({arena, before, now, false, 0});
    progress->UpdateCurrentTrophiesInArena(now);
    return before - now;
}

void ConclusionController::CompleteConclusionStep(int stepIndex) {
    conclusionStepIndex = stepIndex + 1;
    SaveController::Instance()->Save(stepsKey, false, conclusionStepIndex);
}

void ConclusionController::ResetConclusion() {
    gameConclusion.reset();
    conclusionStepIndex = 0;
    SaveController::Instance()->Delete(recordKey);
    SaveController::Instance()->Delete(stepsKey);
}
