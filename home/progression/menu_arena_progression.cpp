// How the menu pays and shows the way through the arenas.
#include "core/game_settings.h"
#include "engine/ui/ui_particles.h"
#include "field/battlefield/map_controller.h"
#include "home/progression/arenas/arena_progression_reward_manager.h"
#include "home/progression/arenas/menu_arena_progress_tracker.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/deck_controller.h"
#include "home/progression/menu_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"

namespace {

constexpr const char* flight = "ArenaReward";
constexpr float countSeconds = 0.5f;

void Pay(CurrencyType type, int amount, bool animated) {
    CurrencyController::Instance()->ChangeAmount(type, amount, PlacementType::Arena_Reward, animated,
                                                 animated ? flight : "", true);
}

}  // namespace

void MenuPanel::HandleArenaProgressionSetup() {
    auto progress = ArenaProgressionController::Instance();
    const auto record = progress->GetActiveArenaProgressConclusionData();
    const bool hasRecord = record.arenaIndex != -1;
    const int highest = progress->GetHighestTrophyCount();
    if (hasRecord && highest < record.newTrophiesInArena) {
        for (const ArenaReward* reward : progress->GetRewardsBetweenTrophies(highest, record.newTrophiesInArena))
            Grant(*reward, record.arenaIndex);
        progress->UpdateHighestTrophyCount(record.newTrophiesInArena);
    }
    if (!menuArenaProgressTracker) {
        ShowArena();
    } else {
        auto maps = MapController::Instance();
        if (maps && !maps->maps.empty())
            maps->SetMainMenuMapForArena(hasRecord ? record.arenaIndex : progress->GetCurrentArenaIndex());
        hasRecord ? menuArenaProgressTracker->SetData(record) : menuArenaProgressTracker->SetData(false);
    }
    if (hasRecord && record.isArenaCompleted) UnlockArena(progress->GetCurrentArenaIndex());
    progress->ResetActiveArenaProgressConclusionData();
}

void MenuPanel::Grant(const ArenaReward& reward, int arenaIndex) {
    switch (reward.rewardType) {
        case RewardType::Chest:
            if (auto chests = ChestController::Instance()) chests->OpenChest(reward.chestType, arenaIndex);
            return;
        case RewardType::Gem:
            return Pay(CurrencyType::Gems, reward.gems, true);
        case RewardType::Wood:
            return Pay(CurrencyType::Wood, reward.wood, true);
        case RewardType::CardPieces: {
            const auto unit = UnitsHolder::Instance()->GetUnitDataByIndex(reward.cardUnitId);
            CardController::Instance()->AddPieces(unit->cardID, reward.cardPieces);
            Ref<SceneObject> keeper = ArenaProgressionController::Instance()->Object();
            auto seen = keeper->Get<ArenaProgressionRewardManager>();
            if (!seen) seen = keeper->Add<ArenaProgressionRewardManager>();
            return seen->SetArenaReward(&reward);
        }
        default:
            return;
    }
}

// New units, or somebody who joins, who comes with the conclusion. Otherwise wild cards.
void MenuPanel::UnlockArena(int arenaIndex) {
    GameController::Instance()->DetectNewArenaUnlock(arenaIndex);
    auto cards = CardController::Instance();
    if (!cards->GetUnlockableCardsOnArena(arenaIndex).empty()) {
        cards->UnlockCardFromArena(arenaIndex);
        if (auto deck = DeckController::Instance()) deck->CheckForUnusedEquipSlots();
        return;
    }
    auto engineers = EngineersController::Instance();
    const bool bringsEngineer = engineers && Ravelok::CastleBuilding::GetConfig()->isTimedBuilding &&
                                engineers->GetEngineerThatUnlocksAtArenaIndex(arenaIndex);
    if (!bringsEngineer)
        Pay(CurrencyType::WildCard, arenaIndex * ArenaProgressionController::Instance()->GetWildCardsRewardMultiplier(),
            false);
}

void MenuPanel::HandleArenaProgression() {
    auto progress = ArenaProgressionController::Instance();
    auto conclusion = ConclusionController::Instance();
    const auto record = progress->GetActiveArenaProgressConclusionData();
    if (record.arenaIndex == -1 || !menuArenaProgressTracker || !menuArenaProgressTracker->IsActiveAndEnabled()) {
        progress->ResetActiveArenaProgressConclusionDataInSession();
        return conclusion->Continue();
    }
    // What comes next is known before the count begins, as its end may ask for it.
    if (record.isArenaCompleted) conclusion->arenaFinished = true;
    if (record.isArenaCompleted && record.extraTrophies > 0) {
        const int arena = progress->GetCurrentArenaIndex();
        const int start = SOHolder::Instance()->GetArenaData(arena).trophiesRequired;
        progress->SetActiveArenaProgressConclusionDataInSession(
            ArenaProgressConclusionData({arena, start, start + record.extraTrophies, false, 0}));
    } else {
        progress->ResetActiveArenaProgressConclusionDataInSession();
    }
    menuArenaProgressTracker->AnimateProgression(record, countSeconds);
}

void MenuPanel::PlayConfetti() {
    if (confettiParticle) confettiParticle->Play();
}
