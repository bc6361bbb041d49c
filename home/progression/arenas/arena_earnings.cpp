#include "home/progression/arenas/arena_earnings.h"

#include <algorithm>

#include "core/game_settings.h"
#include "home/progression/arenas/arena_progression_reward_manager.h"
#include "home/progression/cards/deck_controller.h"
#include "home/progression/cashier.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"

namespace {

constexpr const char* flight = "ArenaReward";

// Pieces of a card are shown once more by themselves.
void RememberPieces(const ArenaReward& reward) {
    if (reward.rewardType != RewardType::CardPieces) return;
    Ref<SceneObject> keeper = ArenaProgressionController::Instance()->Object();
    auto seen = keeper->Get<ArenaProgressionRewardManager>();
    if (!seen) seen = keeper->Add<ArenaProgressionRewardManager>();
    seen->SetArenaReward(&reward);
}

void PayTrack(int from, int to, int arena) {
    for (const ArenaReward* reward : ArenaProgressionController::Instance()->GetRewardsBetweenTrophies(from, to)) {
        Cashier::Hand(reward->In(arena), {PlacementType::Arena_Reward, flight});
        RememberPieces(*reward);
    }
}

// New units, or somebody who joins, who comes with the conclusion. Otherwise wild cards.
void PayNewArena(int arena) {
    GameController::Instance()->DetectNewArenaUnlock(arena);
    auto cards = CardController::Instance();
    if (!cards->GetUnlockableCardsOnArena(arena).empty()) {
        cards->UnlockCardFromArena(arena);
        if (auto deck = DeckController::Instance()) deck->CheckForUnusedEquipSlots();
        return;
    }
    auto engineers = EngineersController::Instance();
    const bool bringsEngineer = engineers && Ravelok::CastleBuilding::GetConfig()->isTimedBuilding &&
                                engineers->GetEngineerThatUnlocksAtArenaIndex(arena);
    const int wildCards = arena * ArenaProgressionController::Instance()->GetWildCardsRewardMultiplier();
    if (!bringsEngineer) Cashier::Hand({RewardType::WildCards, wildCards}, {PlacementType::Arena_Reward});
}

}  // namespace

void ArenaEarnings::PayLastBattle() {
    auto progress = ArenaProgressionController::Instance();
    const auto battle = progress->UnpaidBattle();
    if (battle.IsEmpty()) return;
    const int paid = progress->PaidTrophies(), arena = progress->GetCurrentArenaIndex();
    int reached = battle.newTrophiesInArena;
    PayTrack(paid, reached, battle.arenaIndex);
    if (battle.isArenaCompleted) {
        PayNewArena(arena);
        // The trophies beyond the end may have passed rewards of the next track already.
        const int passed = SOHolder::Instance()->GetArenaData(arena).trophiesRequired + battle.extraTrophies;
        PayTrack(std::max(paid, reached), passed, arena);
        reached = std::max(reached, passed);
    }
    if (reached > paid) progress->UpdateHighestTrophyCount(reached);
    progress->ResetActiveArenaProgressConclusionData();
}
