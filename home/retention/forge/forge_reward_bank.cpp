// The forge's bank: what the pass would have added to the levels that were reached without it.
#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "home/progression/cashier.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"

using enum ForgeRewardType;
using Share = ForgeClaimedRewardsData;

namespace {

constexpr const char* alertKey = "ForgePassRewardLimitAlertShown";
constexpr const char* countdownKey = "ForgePassRewardAlertCountdown";
constexpr const char* collectedKey = "CollectedForgeRewards";
constexpr const char* pastKey = "PastPassRewards";
constexpr const char* claimedKey = "ClaimedRewardsSpans";
constexpr const char* unclaimableKey = "UnclaimableRewardsSpans";
constexpr int noLimit = -1;

int Limit() { return Ravelok::ForgeFeatures::GetConfig()->pastCollectableRewards; }

template <class T>
void Store(const char* key, const T& value) {
    if (auto save = SaveController::Instance()) save->Save(key, false, value);
}

bool HasPass() {
    auto pass = ForgePassController::Instance();
    return pass && pass->IsForgePassActive();
}

bool Holds(const LevelSpans& spans, int level) {
    return std::ranges::any_of(spans, [&](const auto& span) { return span.Holds(level); });
}

}  // namespace

void ForgeController::LoadBank() {
    auto save = SaveController::Instance();
    if (!save) return;
    _forgePassRewardLimitAlertShown = save->Load<bool>(alertKey, false, false);
    _forgePassRewardAlertCountdown = save->Load<int>(countdownKey, false, FORGE_PASS_REWARD_LIMIT_LEVEL_COUNTDOWN);
    collectedRewards = save->Load<std::vector<Share>>(collectedKey, false);
    pastPassRewards = save->Load<std::vector<Share>>(pastKey, false);
    if (!save->Exists(pastKey) || int(pastPassRewards.size()) != Limit()) RecalculatePastPassRewards();
    if (!save->Exists(claimedKey)) return RecalculateRewardSpans();
    claimedRewardsSpans = save->Load<LevelSpans>(claimedKey, false);
    unclaimableRewardsSpans = save->Load<LevelSpans>(unclaimableKey, false);
}

void ForgeController::SaveCollectedRewards() const { Store(collectedKey, collectedRewards); }
void ForgeController::SavePastPassRewards() const { Store(pastKey, pastPassRewards); }
void ForgeController::SaveClaimedRewardsSpans() const { Store(claimedKey, claimedRewardsSpans); }
void ForgeController::SaveUnclaimableRewardsSpans() const { Store(unclaimableKey, unclaimableRewardsSpans); }

// Paying in.

void ForgeController::AddSavedForgeReward(ForgeRewardType rewardType, int amount, Chests::ChestType chestType,
                                          int arenaIndex) {
    auto known = std::ranges::find(collectedRewards, rewardType, &Share::rewardType);
    if (rewardType != Chest && known != collectedRewards.end())
        known->rewardAmount += amount;
    else
        collectedRewards.push_back({rewardType, amount, chestType, arenaIndex});
    SaveCollectedRewards();
    SaveProgress();
}

void ForgeController::AddPastPassReward(ForgeRewardType rewardType, int amount, Chests::ChestType chestType,
                                        int arenaIndex) {
    pastPassRewards.push_back({rewardType, amount, chestType, arenaIndex});
    if (Limit() != noLimit && int(pastPassRewards.size()) > Limit()) {
        Share dropped = pastPassRewards.front();
        pastPassRewards.erase(pastPassRewards.begin());
        RemoveRewardFromCollected(dropped);
        if (_forgePassRewardAlertCountdown > 0) Store(countdownKey, --_forgePassRewardAlertCountdown);
    }
    SavePastPassRewards();
}

void ForgeController::RemoveRewardFromCollected(const Share& reward) {
    auto found = std::ranges::find_if(collectedRewards, [&](const Share& kept) {
        bool isSameChest = kept.chestType == reward.chestType && kept.arenaIndex == reward.arenaIndex;
        return kept.rewardType == reward.rewardType && (reward.rewardType != Chest || isSameChest);
    });
    if (found != collectedRewards.end()) {
        found->rewardAmount -= reward.rewardAmount;
        if (found->rewardAmount < 1) collectedRewards.erase(found);
    }
    SaveCollectedRewards();
}

void ForgeController::ClearCollectedRewards() {
    collectedRewards.clear();
    SaveCollectedRewards();
}

void ForgeController::ClearCollectedPastPassRewards() {
    pastPassRewards.clear();
    SavePastPassRewards();
}

// Which levels are paid, and which are lost.

int ForgeController::FirstLevelWithoutPass() const {
    auto pass = ForgePassController::Instance();
    auto record = pass ? pass->GetForgePassData() : nullptr;
    return record ? record->lastDRForgeLevel + 1 : 1;
}

// From here up to the given level the bank has room for every share.
int ForgeController::WindowStart(int topLevel) const {
    int first = FirstLevelWithoutPass(), shares = 0;
    for (int level = topLevel; level >= first; --level)
        if (!IsUnlockLevel(level) && ++shares >= Limit()) return level;
    return first;
}

void ForgeController::OnForgeLevelUpUpdateSpans(int newLevel, bool hasForgePass) {
    if (IsUnlockLevel(newLevel)) return;
    if (hasForgePass) return AddClaimedSpan(newLevel, newLevel);
    if (Limit() == noLimit) return;
    int first = FirstLevelWithoutPass(), kept = WindowStart(newLevel);
    if (kept > first) AddUnclaimableSpan(first, kept - 1);
}

void ForgeController::AddClaimedSpan(int start, int end) {
    claimedRewardsSpans.push_back({start, end});
    MergeSpans(claimedRewardsSpans);
    SaveClaimedRewardsSpans();
}

void ForgeController::AddUnclaimableSpan(int start, int end) {
    unclaimableRewardsSpans.push_back({start, end});
    MergeSpans(unclaimableRewardsSpans);
    SaveUnclaimableRewardsSpans();
}

void ForgeController::MergeSpans(LevelSpans& spans) {
    std::ranges::stable_sort(spans, {}, &LevelSpanSaveData::start);
    LevelSpans merged;
    for (const auto& span : spans) {
        if (!merged.empty() && merged.back().end >= span.start - 1)
            merged.back().end = std::max(merged.back().end, span.end);
        else
            merged.push_back(span);
    }
    spans = std::move(merged);
}

void ForgeController::MarkClaimableAsClaimed() {
    int first = FirstLevelWithoutPass(), level = GetCurrentLevel();
    if (level >= first) AddClaimedSpan(Limit() == noLimit ? first : WindowStart(level), level);
    RecalculateRewardSpans();
}

void ForgeController::RecalculateRewardSpans() {
    unclaimableRewardsSpans.clear();
    int first = FirstLevelWithoutPass();
    if (first > 1 && claimedRewardsSpans.empty()) claimedRewardsSpans = {{1, first - 1}};
    if (Limit() != noLimit)
        if (int kept = WindowStart(GetCurrentLevel()); kept > first) unclaimableRewardsSpans = {{first, kept - 1}};
    SaveClaimedRewardsSpans();
    SaveUnclaimableRewardsSpans();
}

ForgePassRewardStatus ForgeController::GetStatusForForgeLevel(int level) const {
    using enum ForgePassRewardStatus;
    if (level <= 0 || level > GetCurrentLevel() || IsUnlockLevel(level)) return ForgePassRewardStatus::None;
    if (Holds(claimedRewardsSpans, level)) return Claimed;
    if (Holds(unclaimableRewardsSpans, level)) return Unclaimable;
    if (HasPass()) return Claimed;
    if (Limit() == noLimit) return Claimable;
    if (level < FirstLevelWithoutPass()) return ForgePassRewardStatus::None;
    return level >= WindowStart(GetCurrentLevel()) ? Claimable : Unclaimable;
}

// Works the last shares out again, from the levels and from the chests that are left.
void ForgeController::RecalculatePastPassRewards() {
    pastPassRewards.clear();
    if (Limit() == noLimit) {
        pastPassRewards = collectedRewards;
        return SavePastPassRewards();
    }
    int first = FirstLevelWithoutPass(), level = GetCurrentLevel();
    if (Limit() == 0 || collectedRewards.empty() || level < first) return;
    std::vector<Share> chests;
    std::ranges::copy_if(collectedRewards, std::back_inserter(chests), [](auto& r) { return r.rewardType == Chest; });
    for (; level >= first && int(pastPassRewards.size()) < Limit(); --level) {
        if (IsUnlockLevel(level)) continue;
        Share bonus = BonusOfLevel(level);
        if (bonus.rewardType == Chest) {
            if (chests.empty()) continue;
            bonus = chests.back();
            chests.pop_back();
        }
        pastPassRewards.push_back(bonus);
    }
    std::ranges::reverse(pastPassRewards);
    SavePastPassRewards();
}

// Since the bank has no limit any more, what was lost before is given back.

void ForgeController::GrantAndClearUnclaimableSpanRewards() {
    for (const auto& span : LevelSpans(unclaimableRewardsSpans)) {
        for (int level = span.start; level <= span.end; ++level)
            Cashier::Hand(BonusOfLevel(level).What(), {PlacementType::Forge_Reward, "Forge", false});
        AddClaimedSpan(span.start, span.end);
    }
    unclaimableRewardsSpans.clear();
    SaveUnclaimableRewardsSpans();
}

void ForgeController::MigrateUnclaimableSpansToCollected() {
    for (const auto& span : unclaimableRewardsSpans)
        for (int level = span.start; level <= span.end; ++level)
            if (Share bonus = BonusOfLevel(level); bonus.rewardAmount > 0)
                AddSavedForgeReward(bonus.rewardType, bonus.rewardAmount, bonus.chestType, bonus.arenaIndex);
    unclaimableRewardsSpans.clear();
    SaveUnclaimableRewardsSpans();
}

// Telling that the bank is full.

bool ForgeController::ShouldShowForgePassRewardLimitAlert() const {
    if (_forgePassRewardLimitAlertShown && _forgePassRewardAlertCountdown > 0) return false;
    return ShouldShowForgePassMenuAlert();
}

bool ForgeController::ShouldShowForgePassMenuAlert() const {
    return !HasPass() && Limit() != noLimit && int(pastPassRewards.size()) >= Limit();
}

void ForgeController::SetLimitAlert(bool isShown, int countdown) {
    Store(alertKey, _forgePassRewardLimitAlertShown = isShown);
    Store(countdownKey, _forgePassRewardAlertCountdown = countdown);
}
