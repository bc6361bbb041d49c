#include "home/retention/forge/forge_progress_point.h"

#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_reward_items.h"

void ForgeProgressPoint::SetProgressType(int index) {
    cachedIndex = index;
    auto forge = ForgeController::Instance();
    if (!_renderActive || !forge) return;
    int reached = forge->GetForgeSaveData().accumulatedExp;
    bool isReached = reached >= index, isLevel = forge->IsExactlyLevelPointBasedOnExp(index);
    levelContent->SetActive(isLevel);
    starContent->SetActive(!isLevel);
    if (isLevel) ShowLevel(forge->GetLevelFromExp(index), isReached);
    progressFill->SetActive(index < reached);
    levelReachedGO->SetActive(isReached);
    levelReachUnlockGO->SetActive(isReached);
    blueStar->SetActive(isReached);
    highlightObject->SetActive(forge->IsExactlyLevelPointBasedOnExp(index + 1));
}

void ForgeProgressPoint::ShowLevel(int level, bool isReached) {
    levelLabel->SetText(std::to_string(level));
    levelUnlockLabel->SetText(std::to_string(level));
    ForgeRewardType type = ForgeController::Instance()->GetRewardTypeForLevel(level);
    bool isUnlock = type == ForgeRewardType::HelperItem || type == ForgeRewardType::Wheel;
    normalRewardItem->Object()->SetActive(level > 0 && !isUnlock);
    passRewardItem->Object()->SetActive(level > 0 && !isUnlock);
    unlockForgeRewardItem->Object()->SetActive(level > 0 && isUnlock);
    if (level == 0) return;
    if (isUnlock) return unlockForgeRewardItem->SetData(level, type, isReached);
    bool isCurrency = type != ForgeRewardType::Chest;
    normalRewardItem->SetData(false, level, isReached, isCurrency);
    passRewardItem->SetData(true, level, isReached, isCurrency);
}

void ForgeProgressPoint::SetRenderActive(bool active) {
    if (active == _renderActive) return;
    _renderActive = active;
    for (const auto& child : Object()->Children()) child->SetActive(active);
    if (active) UpdateFromCachedIndex();
}
