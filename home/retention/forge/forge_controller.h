#pragma once
#include <memory>

#include "core/mono_singleton.h"
#include "home/retention/forge/forge_data.h"
#include "home/retention/forge/forge_rewards.h"

struct Sprite;

// The forge grows with everything that the player improves: each upgrade stores a point of
// experience, and the menu counts the stored points into levels. Every level gives a reward
// that follows from its number alone.
//
// Who has the forge pass gets more. What others miss by that is kept for them in a bank, the
// last 20 shares of it, and a pass that they buy pays it out.
class ForgeController : public MonoSingleton<ForgeController> {
public:
    // From config/forge, unless they were set before. A level costs more with every step.
    int baseExpNeeded = 0, expIncrease = 0, increaseStep = 0, maxExpNeeded = 0;
    int gemRewardStep = 10, chestRewardStep = 3;

    ForgeData _forgeData;

    int GetCurrentLevel() const { return GetLevelFromExp(_forgeData.accumulatedExp); }
    ForgeData& GetForgeSaveData() { return _forgeData; }
    int GetStoredExp() const { return _forgeData.storedExp; }
    void StoreExp();

    int GetLevelFromExp(int exp) const;
    int GetExpForNextLevel(int level) const;
    int GetExtraExp(int accumulatedExp) const;
    int GetTotalExpForLevel(int targetLevel) const;
    int GetMissingExp(int accumulatedExp) const;
    float GetProgressToNextLevel(int accumulatedExp) const;
    bool IsExactlyLevelPointBasedOnExp(int exp) const { return GetExtraExp(exp) == 0; }

    int GetGemRewardStep() const { return gemRewardStep; }
    int GetChestRewardStep() const { return chestRewardStep; }
    ForgeRewardType GetRewardTypeForLevel(int targetLevel) const;
    std::shared_ptr<const Sprite> GetRewardSpriteForLevel(int targetLevel, bool passReward) const;
    int GetRewardAmountForLevel(int targetLevel, bool ignorePassMultiplier) const;
    int GetPassRewardAmountForLevel(int targetLevel) const;  // what the pass adds
    ForgeClaimedRewardsData BonusOfLevel(int level) const;   // the same, as the bank keeps it
    void GetNextUnlockReward(int currentLevel, int& rewardLevel, ForgeRewardType& rewardType,
                             std::shared_ptr<const Sprite>& rewardSprite) const;
    int GetNeededExpForNextUnlock(int currentLevel) const;
    // The last level that unlocks a helper or a wheel.
    int HighestUnlockLevel() const;

    // Grants what the last count of ForgeRewardsManager has found.
    void CollectRewardsFromManager();
    void OpenForgePanel(bool scrollToNextUnlock);

    // The bank.
    static constexpr int FORGE_PASS_REWARD_LIMIT_LEVEL_COUNTDOWN = 5;
    std::vector<ForgeClaimedRewardsData> collectedRewards;  // summed up by currency, chests one by one
    std::vector<ForgeClaimedRewardsData> pastPassRewards;   // the last ones singly, oldest first
    LevelSpans claimedRewardsSpans, unclaimableRewardsSpans;

    std::vector<ForgeClaimedRewardsData>& GetCollectedForgeRewards() { return collectedRewards; }
    std::vector<ForgeClaimedRewardsData>& GetPastPassRewards() { return pastPassRewards; }
    LevelSpans& GetClaimedRewardsSpans() { return claimedRewardsSpans; }
    LevelSpans& GetUnclaimableRewardsSpans() { return unclaimableRewardsSpans; }

    void AddSavedForgeReward(ForgeRewardType rewardType, int amount, Chests::ChestType chestType, int arenaIndex);
    void AddPastPassReward(ForgeRewardType rewardType, int amount, Chests::ChestType chestType, int arenaIndex);
    void RemoveRewardFromCollected(const ForgeClaimedRewardsData& reward);
    void ClearCollectedRewards();
    void ClearCollectedPastPassRewards();

    void OnForgeLevelUpUpdateSpans(int newLevel, bool hasForgePass);
    void AddClaimedSpan(int start, int end);
    void AddUnclaimableSpan(int start, int end);
    static void MergeSpans(LevelSpans& spans);
    void RecalculateRewardSpans();
    void RecalculatePastPassRewards();
    void MarkClaimableAsClaimed();
    ForgePassRewardStatus GetStatusForForgeLevel(int level) const;

    // Only for a bank without limit, which leaves nothing behind.
    void GrantAndClearUnclaimableSpanRewards();
    void MigrateUnclaimableSpansToCollected();

    bool ShouldShowForgePassRewardLimitAlert() const;
    bool ShouldShowForgePassMenuAlert() const;
    void MarkForgePassRewardLimitAlertShown() { SetLimitAlert(true, FORGE_PASS_REWARD_LIMIT_LEVEL_COUNTDOWN); }
    void ResetForgePassRewardLimitAlert() { SetLimitAlert(false, 0); }

protected:
    void OnInitialized() override;

private:
    struct Config;
    void TellLevel() const;
    void LoadFromSave();
    void LoadBank();
    void SaveProgress() const;
    void SaveCollectedRewards() const;
    void SavePastPassRewards() const;
    void SaveClaimedRewardsSpans() const;
    void SaveUnclaimableRewardsSpans() const;
    void SetLimitAlert(bool isShown, int countdown);

    bool IsUnlockLevel(int level) const;
    int FirstLevelWithoutPass() const;
    int WindowStart(int topLevel) const;

    bool _forgePassRewardLimitAlertShown = false;
    int _forgePassRewardAlertCountdown = FORGE_PASS_REWARD_LIMIT_LEVEL_COUNTDOWN;
};
