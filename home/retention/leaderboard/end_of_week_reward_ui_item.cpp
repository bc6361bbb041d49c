#include "home/retention/leaderboard/end_of_week_reward_ui_item.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "ui/format_number.h"

void EndOfWeekRewardUIItem::SetData(const EndOfWeekReward& rewardData) {
    cachedData = rewardData;
    auto title = Quillon::Distribution::Localization::GetTranslation("wlb_animated_reward_title");
    milestoneRankField->SetText(Format(title, rewardData.minimalRank));
    coinsRewardPicture->SetSprite(Sprite::Find(rewardData.coinsVisual));
    woodRewardPicture->SetSprite(Sprite::Find(rewardData.woodVisual));
    coinsRewardAmountField->SetText(FormatNumber::Format(rewardData.coinsAmount));
    woodRewardAmountField->SetText(FormatNumber::Format(rewardData.woodAmount));
}
