#include "home/retention/leaderboard/wlb_fake_player_item.h"

#include "player/career/profile_icon.h"
#include "player/career/profile_info_controller.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"

void WLBFakePlayerItem::SetData(const WeeklyLeaderboardPlayerEntry& wlbPlayerEntry, int rank) {
    rankField->SetText(std::to_string(rank));
    rankField->SetColor(colors.Of(rank));
    if (ProfileInfoController::Instance()) profileIcon->SetData(wlbPlayerEntry.avatarId);
    playerNameField->SetText(wlbPlayerEntry.playerName);
    pointsField->SetText(std::to_string(wlbPlayerEntry.points));
    pointsField->SetColor(rank == 1 ? colors.rank1Color : Color::White());
    SetBackgroundColors(BackgroundFor(rank));
}

// The golden plate is the one that glows.
void WLBFakePlayerItem::SetBackgroundColors(const std::string& bgSprite) {
    if (bgSprite == shownBackground) return;
    background->SetStyle(Tessaro::BackgroundStyle::Find(shownBackground = bgSprite));
}

const std::string& WLBFakePlayerItem::BackgroundFor(int rank) const {
    if (rank == 1) return goldBgSprite;
    if (rank == 2) return silverBgSprite;
    if (rank == 3) return bronzeBgSprite;
    return rank <= lastRewardedRank ? rewardedBgSprite : standardBgSprite;
}
