#pragma once
#include <memory>

#include "core/mono_singleton.h"
#include "home/store/piggy_bank/piggy_bank_data.h"

// The piggy bank, which every won battle fills with gems. It opens its door in a later arena.
//
// The gems are the player's once the bank is full and has been bought. Then a larger one takes
// its place:
//
//     if (bank->ClaimPurchase()) ...  // gems are paid out, the shards are shown
//     bank->FinalizeTierUpgrade();    // the next bank stands there, empty
class PiggyBankController : public MonoSingleton<PiggyBankController> {
public:
    std::shared_ptr<const PiggyBank::PiggyBankConfigSO> config;  // config/piggy_bank, unless set before

    Event<> OnGemsAdded, OnPurchased, OnTierChanged;
    Event<> OnDataChanged;  // after each of them, but for the purchase itself

    const PiggyBank::PiggyBankData& SaveData() const { return data; }
    int StoredGems() const { return data.storedGems; }
    int LastWinGemsAdded() const { return data.lastWinGemsAdded; }
    // None without any.
    const PiggyBank::PiggyBankTierData* CurrentTier() const;
    int CurrentCapacity() const;
    int CurrentGemsPerWin() const;
    bool IsFull() const { return StoredGems() >= CurrentCapacity(); }
    bool IsUnlocked() const;
    // There is a new bank, or the first one is full.
    bool ShouldShowNotificationDot() const;

    // Each gives the number of gems that went in.
    int AddGemsForWin();
    int AddGems(int amount);
    // They were seen flying into the bank.
    void ClearLastWinGems();
    void MarkAsSeen();
    // Only a full bank can be broken.
    bool ClaimPurchase();
    void FinalizeTierUpgrade();
    bool Purchase();
    // Hands over what was paid for in an earlier run, whichever bank stands there by now.
    void Restore(const std::string& productId);
    void SaveLastDisplayedGems(int gems);
    void SaveLastOpenedPopupTierIndex(int tierIndex);

    // For developers.
    bool MockPurchase();  // costs nothing
    void DebugResetAll();
    void DebugSetTier(int tierIndex);
    void DebugFillToCapacity();
    // What a victory brings, and how it flies into the bank.
    void DebugSimulateWin();
    // Opens the bank from another arena on, until the game ends.
    void DebugSetOverrideUnlockArena(bool isOverridden);
    bool DebugGetOverrideUnlockArena() const { return isUnlockOverridden; }
    void DebugSetMockUnlockArenaIndex(int arenaIndex);
    int DebugGetMockUnlockArenaIndex() const { return mockUnlockArenaIndex; }

protected:
    void OnInitialized() override;

private:
    void Save() const;
    void TellGemsAdded(int added);

    PiggyBank::PiggyBankData data;
    bool isUnlockOverridden = false;
    int mockUnlockArenaIndex = 3;
};
