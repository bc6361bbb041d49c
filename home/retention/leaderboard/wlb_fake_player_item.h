#pragma once
#include <string>

#include "engine/ui/label.h"
#include "home/retention/leaderboard/weekly_leaderboard_data.h"
#include "home/retention/leaderboard/wlb_rank_colors.h"

class ProfileIcon;
namespace Tessaro {
class Background;
}

// A rival's row in the weekly leaderboard.
class WLBFakePlayerItem : public Component {
public:
    // Set by the scene.
    Ref<Label> rankField, playerNameField, pointsField;
    Ref<ProfileIcon> profileIcon;
    Ref<Tessaro::Background> background;
    WLBRankColors colors;
    // Styles of the plate.
    std::string standardBgSprite = "rowStandard", rewardedBgSprite = "rowRewarded", goldBgSprite = "rowGold",
                silverBgSprite = "rowSilver", bronzeBgSprite = "rowBronze";

    static constexpr int lastRewardedRank = 50;

    void SetData(const WeeklyLeaderboardPlayerEntry& wlbPlayerEntry, int rank);
    void SetBackgroundColors(const std::string& bgSprite);
    const std::string& ShownBackground() const { return shownBackground; }

private:
    const std::string& BackgroundFor(int rank) const;

    std::string shownBackground;
};
