#pragma once
#include "engine/ui/image_view.h"
#include "home/retention/leaderboard/weekly_leaderboard_data.h"

// Lies below the last row that earns a reward.
class WLBMilestoneItem : public Component {
public:
    // Set by the scene.
    Ref<ImageView> gradientGlowImage;
    Color unlockedMilestoneColor = Color::Hex(0x7EE052), lockedMilestoneColor = Color::Hex(0x8A93B8);

    void SetData(bool isUnlocked, const EndOfWeekReward&) { SetBackgroundColors(isUnlocked); }
    void SetBackgroundColors(bool isUnlocked) {
        SetBackgroundColors(isUnlocked ? unlockedMilestoneColor : lockedMilestoneColor);
    }
    void SetBackgroundColors(Color milestoneStatusColor) { gradientGlowImage->SetColor(milestoneStatusColor); }
    void Unlock() { SetBackgroundColors(unlockedMilestoneColor); }
};
