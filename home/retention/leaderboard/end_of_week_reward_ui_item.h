#pragma once
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/retention/leaderboard/weekly_leaderboard_data.h"

// One milestone that the last week has reached, with what it earns.
class EndOfWeekRewardUIItem : public Component {
public:
    // Set by the scene.
    Ref<Label> milestoneRankField, coinsRewardAmountField, woodRewardAmountField;
    Ref<ImageView> coinsRewardPicture, woodRewardPicture;

    EndOfWeekReward cachedData;

    void SetData(const EndOfWeekReward& rewardData);
    const EndOfWeekReward& GetCachedData() const { return cachedData; }
};
