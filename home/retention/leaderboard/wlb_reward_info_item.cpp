#include "home/retention/leaderboard/wlb_reward_info_item.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/ui_particles.h"
#include "home/retention/leaderboard/wlb_rotating_info.h"
#include "ui/format_number.h"

using Quillon::Distribution::Localization;

void WLBRewardInfoItem::SetData(const EndOfWeekReward& rewardData, int playersRank) {
    cachedMinimumRank = rewardData.minimalRank;
    const char* title = animatedVersion ? "wlb_animated_reward_title" : "wlb_reward_title";
    titleField->SetText(Format(Localization::GetTranslation(title), cachedMinimumRank));
    bool isLocked = rewardData.minimalRank < playersRank;
    if (descriptionField) {
        descriptionFlip = true;
        ChangeDescription();
        if (rotatingInfo) rotatingInfo->KillSequence();
        if (rotatingInfo && !isLocked) rotatingInfo->StartSequence().Add(this, &WLBRewardInfoItem::ChangeDescription);
    }
    coinsImage->SetSprite(Sprite::Find(rewardData.coinsVisual));
    woodImage->SetSprite(Sprite::Find(rewardData.woodVisual));
    coinsField->SetText(FormatNumber::Format(rewardData.coinsAmount));
    woodField->SetText(FormatNumber::Format(rewardData.woodAmount));
    ShowState(isLocked);
}

void WLBRewardInfoItem::ShowState(bool isLocked) {
    collectedGO->SetActive(!isLocked);
    unlockedGO->SetActive(!isLocked);
    lockedGO->SetActive(isLocked);
}

void WLBRewardInfoItem::AnimateRewardUnlock() {
    Tweens::Complete(Ref<SceneObject>(Object()));
    Tweens::PunchScale(Object(), Vec3::One() * 0.5f, 1, 2, 1);
    ShowState(false);
    if (unlockPI) unlockPI->Play();
}

// Which ranks it is for, and that it is kept until the end of the week.
void WLBRewardInfoItem::ChangeDescription() {
    descriptionField->SetText(descriptionFlip
                                  ? Format(Localization::GetTranslation("wlb_reward_desc_1"), 1, cachedMinimumRank)
                                  : Format(Localization::GetTranslation("wlb_reward_desc_2"), cachedMinimumRank));
    descriptionFlip = !descriptionFlip;
}
