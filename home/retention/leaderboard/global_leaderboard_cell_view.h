#pragma once

#include "engine/ui/label.h"
#include "home/retention/leaderboard/global_leaderboard_entry.h"

class ProfileIcon;
namespace Tessaro {
class Background;
struct BackgroundStyle;
}  // namespace Tessaro

// One row of the world's ranking.
class GlobalLeaderboardCellView : public Component {
public:
    // Set by the scene.
    Ref<Label> rankField, playerNameField, trophiesField;
    Ref<ProfileIcon> profileIcon;
    int maxRankToShowNumeric = 999;  // the others read which part of all they belong to
    Ref<Tessaro::Background> background;
    const Tessaro::BackgroundStyle *normalStyle = nullptr, *playerStyle = nullptr;
    const Tessaro::BackgroundStyle *rank1Style = nullptr, *rank2Style = nullptr, *rank3Style = nullptr;
    Color rank1Color{1, 0.84f, 0, 1}, rank2Color{0.75f, 0.75f, 0.75f, 1}, rank3Color{0.8f, 0.5f, 0.2f, 1};
    Color normalRankColor = Color::White();

    void SetData(const GlobalLeaderboardEntry& entry);

private:
    std::string RankText() const;
    Color RankColor() const;
    void UpdateBackground();

    GlobalLeaderboardEntry _data;
};
