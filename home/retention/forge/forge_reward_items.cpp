#include "home/retention/forge/forge_reward_items.h"

#include "core/game_settings.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/cards/simple_reward_items.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "ui/format_number.h"
#include "ui/motion/infinite_rotate_image.h"

namespace {

// What is still to be had sways.
void Sway(const Ref<ImageView>& picture, bool isSwaying, float angleAtRest) {
    auto motion = picture->Get<InfiniteRotateImage>();
    if (!motion) return;
    if (isSwaying)
        motion->StartRotation();
    else
        motion->StopRotation(angleAtRest);
}

}  // namespace

void BaseForgeRewardItem::SetData(bool isPassReward, int forgeLevel, bool collected, bool isCurrencyReward) {
    auto pass = ForgePassController::Instance();
    bool isLocked = lockedGO && !(pass && pass->IsEligibleForPassReward(forgeLevel));
    if (lockedGO) lockedGO->SetActive(isLocked);
    collectedGO->SetActive(collected && !isLocked);
    SetReward(isPassReward, forgeLevel, isCurrencyReward);
}

void BaseForgeRewardItem::SetReward(bool isPassReward, int forgeLevel, bool isCurrencyReward) {
    auto forge = ForgeController::Instance();
    int amount = isPassReward ? forge->GetPassRewardAmountForLevel(forgeLevel)
                              : forge->GetRewardAmountForLevel(forgeLevel, true);
    currencyRewardGO->SetActive(isCurrencyReward);
    chestRewardGO->SetActive(!isCurrencyReward);
    Ref<ImageView> picture = isCurrencyReward ? currencyRewardImage : chestRewardImage;
    picture->SetSprite(forge->GetRewardSpriteForLevel(forgeLevel, isPassReward));
    if (isCurrencyReward)
        currencyRewardField->SetText(FormatNumber::Format(amount));
    else
        chestRewardField->SetText(std::to_string(amount) + "x");
    Sway(picture, !collectedGO->IsActive(), 0);
}

void ForgePassRewardItem::SetData(bool isPassReward, int forgeLevel, bool collected, bool isCurrencyReward) {
    BaseForgeRewardItem::SetData(isPassReward, forgeLevel, collected, isCurrencyReward);
    if (Ravelok::ForgeFeatures::GetConfig()->pastCollectableRewards == -1) return;
    using enum ForgePassRewardStatus;
    ForgePassRewardStatus status = ForgeController::Instance()->GetStatusForForgeLevel(forgeLevel);
    // Once a second pass has run out, nothing is known any more of what was lost before the first one.
    bool isLost = status == Unclaimable || (status == None && collected), isClaimed = status == Claimed;
    unclaimableBg->SetActive(isLost);
    bgGlow->SetActive(!isLost);
    lockedGO->SetActive(!isLost && !isClaimed);
    collectedGO->SetActive(isClaimed);
}

void UnlockForgeRewardItem::SetData(int level, ForgeRewardType forgeRewardType, bool collected) {
    bool isWheel = forgeRewardType == ForgeRewardType::Wheel;
    wheel->Object()->SetActive(isWheel);
    helperItem->Object()->SetActive(!isWheel);
    Ref<SimpleMenuUtilityItem> item = isWheel ? wheel : helperItem;
    item->SetData(ForgeController::Instance()->GetRewardSpriteForLevel(level, false));
    item->ToggleNewLabel(!collected);
    Sway(item->utilityImage, !collected, 8);
    collectedGO->SetActive(collected);
    if (!sparklePI) return;
    if (collected)
        sparklePI->Stop();
    else
        sparklePI->Play();
}

void ForgePassRewardUIItem::SetData(ForgeRewardType rewardType, int amount) {
    cachedRewardType = rewardType;
    switch (rewardType) {
        case ForgeRewardType::Coin:
            rewardImage->SetSprite(coinsSprite);
            break;
        case ForgeRewardType::Wood:
            rewardImage->SetSprite(woodSprite);
            break;
        case ForgeRewardType::Gem:
            rewardImage->SetSprite(gemsSprite);
            break;
        case ForgeRewardType::Chest:
            rewardImage->SetSprite(cardsSprite);
            break;
        default:
            break;
    }
    rewardAmountField->SetText(FormatNumber::Format(amount));
}
