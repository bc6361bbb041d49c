#pragma once
#include <memory>

#include "engine/object/component.h"
#include "home/retention/streak/login_streak_data.h"

class Label;
struct Sprite;
namespace Tessaro {
class Background;
class Icon;
}  // namespace Tessaro

// One day of the calendar: what it pays, and whether it was fetched.
class LoginRewardItem : public Component {
public:
    // Set by the scene; each may be absent.
    Ref<Tessaro::Icon> iconImage;
    Ref<Label> amountText, dayText, highlightedDayText;
    Ref<SceneObject> claimedImage, unclaimedImage, frozenImage, lockItem;
    Ref<SceneObject> wildCard;  // in place of the icon
    Ref<Tessaro::Background> background;
    std::string plainStyle, glowingStyle;  // of the background

    LoginStreakRewardType type = LoginStreakRewardType::Coins_Small;

    struct Look {
        bool isHighlighted = false;
        bool allowLockedGrayscale = true;
        bool forceGlow = false;
        bool keepDayTextWhenHighlighted = false;
    };
    // Days count from 1.
    void Init(const LoginStreakItemData& item, std::shared_ptr<const Sprite> rewardIcon, int day, Look look);
    void SetTodayRewardText() { Announce("popups_dailyStreak_todayReward"); }
    void SetNextRewardText() { Announce("popups_dailyStreak_nextReward"); }

private:
    void Announce(const char* key);
};
