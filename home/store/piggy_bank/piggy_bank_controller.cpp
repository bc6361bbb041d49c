#include "home/store/piggy_bank/piggy_bank_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/assets.h"
#include "home/progression/cashier.h"
#include "home/result/conclusion_controller.h"
#include "home/store/piggy_bank/piggy_bank_menu_button.h"
#include "player/arenas/arena_progression_controller.h"

using namespace PiggyBank;

namespace {

constexpr const char* saveKey = "PiggyBankProgress";

template <class... Values>
void Tell(const char* text, const Values&... values) {
    Log::Info("[PiggyBank] " + Format(text, values...));
}

}  // namespace

// The banks.

const std::string& PiggyBankTierData::GetSpriteForFill(int gems) const {
    if (gems >= capacity && !fullBankSprite.empty()) return fullBankSprite;
    const float fill = FillShare(gems);
    const FillArtOverride* best = nullptr;
    for (const FillArtOverride& art : fillArtOverrides)
        if (!art.sprite.empty() && art.fillPercent <= fill && (!best || art.fillPercent > best->fillPercent))
            best = &art;
    return best ? best->sprite : piggyBankSprite;
}

const PiggyBankTierData* PiggyBankConfigSO::GetTier(int tierIndex) const {
    return IsValidTierIndex(tierIndex) ? &tiers[size_t(tierIndex)] : nullptr;
}

// What is in it.

void PiggyBankController::OnInitialized() {
    if (!config) config = Assets<PiggyBankConfigSO>::Load("config/piggy_bank");
    data = SaveController::Instance()->Load<PiggyBankData>(saveKey, false);
    // The game ended while the shards of a bought bank were still on show.
    if (data.totalPurchases > data.currentTierIndex && data.storedGems == 0) FinalizeTierUpgrade();
}

void PiggyBankController::Save() const { SaveController::Instance()->Save(saveKey, false, data); }

const PiggyBankTierData* PiggyBankController::CurrentTier() const {
    return config ? config->GetTier(std::clamp(data.currentTierIndex, 0, config->MaxTierIndex())) : nullptr;
}

int PiggyBankController::CurrentCapacity() const {
    const PiggyBankTierData* tier = CurrentTier();
    return tier ? tier->capacity : PiggyBankTierData().capacity;
}

int PiggyBankController::CurrentGemsPerWin() const {
    const PiggyBankTierData* tier = CurrentTier();
    return tier ? tier->gemsPerWin : PiggyBankTierData().gemsPerWin;
}

bool PiggyBankController::IsUnlocked() const {
    auto arenas = ArenaProgressionController::Instance();
    const int needed =
        isUnlockOverridden ? mockUnlockArenaIndex : Ravelok::PiggyBankRemoteConfig::GetConfig()->unlockAtArenaIndex;
    return arenas && arenas->GetCurrentArenaIndex() >= needed;
}

bool PiggyBankController::ShouldShowNotificationDot() const {
    return data.lastSeenTierIndex < data.currentTierIndex || (IsFull() && !data.hasSeenFull);
}

// Gems go in.

int PiggyBankController::AddGemsForWin() {
    const int room = CurrentCapacity() - data.storedGems, perWin = CurrentGemsPerWin();
    if (!config || !IsUnlocked() || room < 1) return 0;
    int added = std::min(perWin, room);
    // A last win for a few gems would be a disappointment.
    if (room - added < perWin || Ravelok::PiggyBankRemoteConfig::GetConfig()->instantFillThePiggyBank) added = room;
    data.storedGems += added;
    data.lastWinGemsAdded = added;
    data.hasBeenIntroduced = true;
    TellGemsAdded(added);
    return added;
}

int PiggyBankController::AddGems(int amount) {
    const int added = std::min(amount, CurrentCapacity() - data.storedGems);
    if (!config || added < 1) return 0;
    data.storedGems += added;
    TellGemsAdded(added);
    return added;
}

void PiggyBankController::TellGemsAdded(int added) {
    Save();
    Tell("Added {0} gems (total: {1}/{2})", added, data.storedGems, CurrentCapacity());
    OnGemsAdded();
    OnDataChanged();
}

void PiggyBankController::ClearLastWinGems() {
    data.lastWinGemsAdded = 0;
    Save();
}

void PiggyBankController::MarkAsSeen() {
    if (data.lastSeenTierIndex >= data.currentTierIndex) return;
    data.lastSeenTierIndex = data.currentTierIndex;
    Save();
    OnDataChanged();
}

void PiggyBankController::SaveLastDisplayedGems(int gems) {
    data.lastDisplayedGems = gems;
    Save();
}

void PiggyBankController::SaveLastOpenedPopupTierIndex(int tierIndex) {
    data.lastOpenedPopupTierIndex = tierIndex;
    Save();
}

// And out.

bool PiggyBankController::ClaimPurchase() {
    if (!config) return false;
    if (data.storedGems <= 0) {
        Tell("Cannot purchase - Piggy Bank is empty.");
        return false;
    }
    if (!IsFull()) {
        Tell("Cannot purchase - Piggy Bank is not full ({0}/{1}).", data.storedGems, CurrentCapacity());
        return false;
    }
    const int gems = std::exchange(data.storedGems, 0);
    Cashier::Hand({RewardType::Gem, gems}, {});
    Tell("Claimed! Transferred {0} gems to player balance.", gems);
    data.hasSeenFull = true;
    ++data.totalPurchases;
    Save();
    OnPurchased();
    return true;
}

void PiggyBankController::FinalizeTierUpgrade() {
    if (!config) return;
    const int previous = data.currentTierIndex;
    if (previous < config->MaxTierIndex()) {
        ++data.currentTierIndex;
        Tell("Upgraded from tier {0} to tier {1}", previous, data.currentTierIndex);
    }
    Save();
    if (data.currentTierIndex != previous) OnTierChanged();
    OnDataChanged();
}

bool PiggyBankController::Purchase() {
    if (!ClaimPurchase()) return false;
    FinalizeTierUpgrade();
    return true;
}

// A bank is only sold when it is full.
void PiggyBankController::Restore(const std::string& productId) {
    const auto isPaid = [&](const PiggyBankTierData& tier) { return tier.productID == productId; };
    if (const PiggyBankTierData* current = CurrentTier(); current && isPaid(*current) && Purchase()) return;
    if (!config) return;
    const auto tier = std::ranges::find_if(config->tiers, isPaid);
    if (tier != config->tiers.end()) Cashier::Hand({RewardType::Gem, tier->capacity}, {});
}

// For developers.

bool PiggyBankController::MockPurchase() {
    Tell("[DEBUG] Mock purchase triggered.");
    return Purchase();
}

void PiggyBankController::DebugResetAll() {
    data = {};
    isUnlockOverridden = false;
    mockUnlockArenaIndex = 3;
    Save();
    Tell("[DEBUG] All Piggy Bank data reset.");
    OnDataChanged();
}

void PiggyBankController::DebugSetTier(int tierIndex) {
    if (!config) return;
    data.currentTierIndex = std::clamp(tierIndex, 0, config->MaxTierIndex());
    Save();
    Tell("[DEBUG] Tier set to {0}", data.currentTierIndex);
    OnTierChanged();
    OnDataChanged();
}

void PiggyBankController::DebugFillToCapacity() {
    data.storedGems = CurrentCapacity();
    Save();
    Tell("[DEBUG] Filled to capacity ({0})", data.storedGems);
    OnGemsAdded();
    OnDataChanged();
}

void PiggyBankController::DebugSimulateWin() {
    const int added = AddGemsForWin();
    if (!added) return;
    const Vec3 start = ConclusionController::Instance()->GetRewardParticlePosition();
    for (const auto& button : SceneObject::FindAll<PiggyBankMenuButton>(SceneObject::Inactive::Included)) {
        button->PlayWinGemParticles(start);
        button->RefreshState();  // what flies is not in it yet
    }
    ClearLastWinGems();
    Tell("[DEBUG] Simulated win, added {0} gems.", added);
}

void PiggyBankController::DebugSetOverrideUnlockArena(bool isOverridden) {
    isUnlockOverridden = isOverridden;
    Tell("[DEBUG] Override unlock arena: {0}", isOverridden);
    OnDataChanged();
}

void PiggyBankController::DebugSetMockUnlockArenaIndex(int arenaIndex) {
    mockUnlockArenaIndex = std::max(0, arenaIndex);
    Tell("[DEBUG] Mock unlock arena index: {0}", mockUnlockArenaIndex);
    OnDataChanged();
}
