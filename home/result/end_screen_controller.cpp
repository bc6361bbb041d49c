#include "home/result/end_screen_controller.h"

#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/battlefield/camera_controller.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/result/enemy_trophy_selector.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/career/special_offer_wins_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "sdk/host/feed.h"
#include "sdk/mv.h"
#include "ui/panel_controller.h"

namespace {

// The first battles pay a little.
bool IsPaidInFull() { return TutorialController::Instance()->tutorialIndex >= MenuLesson::FirstLevel; }

}  // namespace

void EndScreenController::OnInitialized() {
    BattleController::onDecided.Add(this, &EndScreenController::Book);
    BattleController::onEnded.Add(this, &EndScreenController::TriggerEnd);
    GameController::onBattleSkipped.Add(this, [this] { TriggerEnd(true); });
}

void EndScreenController::Book(bool win) {
    auto tutorial = TutorialController::Instance();
    isBooked = true;
    ConclusionController::Instance()->UpdateGameLostQuit(false);
    paysBattle = !tutorial->IsStaged(StagedBattle::Aiming);
    if (tutorial->AreBattlesStaged()) tutorial->IncreaseGameElementTutorialIndex();

    bool dontCount = SpecialOfferWinsController::Instance()->factor > 0;
    if (win)
        TellOfWin(dontCount);
    else
        TellOfLoss(dontCount);
    if (paysBattle) BookRewards(win, CurrentArena());
    EnemyTrophySelector::ClearCurrentMatchEnemyTrophies();
    if (auto quests = QuestController::Instance()) quests->SaveQuestProgress();
    GameController::Instance()->TrackBattleEnd(win, false);
    SpecialOfferWinsController::Instance()->DetectProgression();
    // Here, too: who leaves before the result is shown goes on with the next lesson all the same.
    if (win) tutorial->CompleteTutorial(MenuLesson::OpenUnits);
    if (paysBattle) tutorial->CompleteTutorial(MenuLesson::FirstPaidBattle);
}

void EndScreenController::TriggerEnd(bool win) {
    if (!isBooked) Book(win);
    isBooked = false;
    calledEnd = true;
    GameController::Instance()->gameSection = GameSection::ending;

    if (IsPaidInFull()) SoundController::Play(win ? SoundType::Victory : SoundType::Fail);
    if (auto sounds = SoundController::Instance())
        sounds->GradualMusicTransition(win ? sounds->winJingle : sounds->loseJingle);
    OpenConclusionPanel(win);
    if (auto battle = BattleController::Instance(); battle && battle->castles[0])
        CameraController::Instance()->CastlePositionScreenX(battle->castles[0], 0.35f, 0.25f);
    // By then they know whether they like the game.
    if (win && GameController::Instance()->GetGameAmount() == 3 && Mistvale::MV::IsInitialized())
        Mistvale::Feed::Subscribe(Mistvale::MV::Platform());
}

void EndScreenController::TellOfWin(bool dontCount) {
    WinLoseController::Instance()->DetectWin(dontCount);
    QuestsProgressListener::BattleWon();
    auto tracker = MVPTracker::Instance();
    if (auto mvp = tracker ? tracker->GetMVP(PlayingSide::Player) : std::nullopt) {
        Log::Info(Format("Player MVP: {0} with {1} points (Damage: {2}%, Kills: {3})", mvp->unitId, mvp->totalPoints,
                         mvp->castleDamagePercent, mvp->unitKills));
        QuestsProgressListener::UnitAwardedMVP(mvp->unitId);
    }
    if (auto bank = PiggyBankController::Instance(); bank && paysBattle) bank->AddGemsForWin();
}

void EndScreenController::TellOfLoss(bool dontCount) {
    WinLoseController::Instance()->DetectLoss(dontCount);
    QuestsProgressListener::BattleLost();
}

// The trophies come first. They may lead to the next arena, but the battle pays what the one it was played in pays.
void EndScreenController::BookRewards(bool win, int arena) {
    const int trophies = HandleArenaTrophies(win, arena);
    const bool isPaid = win || ConclusionController::IsPastFirstBattles();
    const int coins = isPaid ? GetMatchCoins(win) : 0, wood = isPaid ? GetMatchWood(win) : 0;
    ConclusionController::Instance()->UpdateConclusionData({arena, win, trophies, coins, wood, false});
    GameController::Instance()->UpdatePlayerBattleStats(win);
    if (auto week = WeeklyLeaderboardController::Instance(); week && win) week->IncreasePlayerPoints();
}

int EndScreenController::HandleArenaTrophies(bool win, int currentArenaIndex) {
    auto progress = ArenaProgressionController::Instance();
    const ArenaData& arena = SOHolder::Instance()->GetArenaData(currentArenaIndex);
    int before = progress->GetCurrentTrophies(), change = GetMatchTrophies(win);
    auto book = [&](int shown, int now, bool completed, int extra) {
        progress->SaveActiveArenaProgressConclusionData({currentArenaIndex, before, shown, completed, extra});
        progress->UpdateCurrentTrophiesInArena(now);
    };
    if (!win) {
        int now = std::max(before - change, arena.trophiesRequired);
        book(now, now, false, 0);
        return before - now;
    }
    int after = before + change;
    if (arena.maxTrophies == ArenaData::openEnd || after < arena.maxTrophies) {
        book(after, after, false, 0);
        return change;
    }
    progress->UpdateCurrentArenaIndex(currentArenaIndex + 1);
    int gap = SOHolder::Instance()->GetArenaData(currentArenaIndex + 1).trophiesRequired - arena.maxTrophies;
    book(arena.maxTrophies, after + gap, true, after - arena.maxTrophies);
    return change;
}

int EndScreenController::GetMatchTrophies(bool won) const { return EnemyTrophySelector::CalculateTrophyChange(won); }

int EndScreenController::GetMatchCoins(bool won) const {
    int arena = CurrentArena();
    return SOHolder::Instance()->GetArenaDataByArenaIndex(arena).GetCoinsReward(won);
}

int EndScreenController::GetMatchWood(bool win) const {
    if (!IsPaidInFull()) return win ? 20 : 0;
    int arena = CurrentArena();
    return SOHolder::Instance()->GetArenaDataByArenaIndex(arena).GetWoodReward(win);
}

void EndScreenController::OpenConclusionPanel(bool win) {
    auto panel = PanelController::Find<ConclusionPanel>();
    if (!panel) return;
    panel->SetData(win, paysBattle);
    panel->Open(0.2f, true);
}
