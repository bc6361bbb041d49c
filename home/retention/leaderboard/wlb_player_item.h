#pragma once
#include <string>

#include "engine/ui/label.h"
#include "home/retention/leaderboard/wlb_rank_colors.h"

class ProfileIcon;
class UiParticles;
namespace Tessaro {
class Background;
}

// The player's own row in the weekly leaderboard.
class WLBPlayerItem : public Component {
public:
    // Set by the scene.
    Ref<Label> rankField, playerNameField, pointsField;
    Ref<ProfileIcon> profileIcon;
    Ref<Tessaro::Background> background;
    Ref<UiParticles> arrowsPI;  // may be absent
    Color goldGlowColor = Color::Hex(0xFFE56B), orangeGlowColor = Color::Hex(0xFF9A3C);
    WLBRankColors colors;

    void SetData(int rank, int points);
    void SetRank(int rank);
    void UpdateName(const std::string& name);
    void UpdateProfileIcon();
    // The point that was just won comes in.
    void ChangePoints();

private:
    int shownPoints = 0;
};
