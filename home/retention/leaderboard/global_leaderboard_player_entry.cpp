#include "home/retention/leaderboard/global_leaderboard_player_entry.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/retention/leaderboard/global_leaderboard_entry.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_icon.h"
#include "player/career/profile_info_controller.h"
#include "ui/format_number.h"
#include "ui/vibrations_controller.h"

using Quillon::Distribution::Localization;

void GlobalLeaderboardPlayerEntry::SetData(int rank, int trophies, int totalPlayers) {
    _currentRank = rank;
    _currentTrophies = trophies;
    _totalPlayers = totalPlayers;
    UpdateRankDisplay();
    UpdatePlayerName(GameController::Instance()->GetPlayerName());
    trophiesField->SetText(FormatNumber::Format(trophies));
    if (totalPlayersField) totalPlayersField->SetText(GlobalLeaderboardEntry::FormatTotalPlayers(totalPlayers));
    UpdateProfileIcon();
}

void GlobalLeaderboardPlayerEntry::UpdatePlayerName(const std::string& newName) { playerNameField->SetText(newName); }

void GlobalLeaderboardPlayerEntry::UpdateProfileIcon() {
    profileIcon->SetData(ProfileInfoController::Instance()->GetEquippedIconData());
}

void GlobalLeaderboardPlayerEntry::ShowLeaderboardFromNav() {
    VibrationsController::VibrateSoft();
    const int trophies = ArenaProgressionController::Instance()->GetCurrentTrophies();
    UpdateLeaderboardRank(RankController::Instance()->GetRankIndexBasedOnTrophies(trophies));
}

void GlobalLeaderboardPlayerEntry::UpdateLeaderboardRank(int index) {
    const RankData& rank = RankController::Instance()->GetRankDataByIndex(index);
    rankNameText->SetText(rank.Title());
    rankIconImg->SetSprite(rank.rankIcon);
}

void GlobalLeaderboardPlayerEntry::UpdateRankDisplay() {
    if (_currentRank <= 0) return rankField->SetText("-");
    if (_currentRank <= rankDisplayThreshold || _totalPlayers <= 0)
        return rankField->SetText(std::to_string(_currentRank));
    rankField->SetText(Format(Localization::GetTranslation("wlb_animated_reward_title"),
                              FormatNumber::Decimal(float(_currentRank) / float(_totalPlayers) * 100, "F1") + "%"));
}
