/*
 * Fetches a profile for the opponent to play with, and mirrors castle grids and unit positions. A
 * fetch passes the settings check and the user id check before it awaits the inner request, and a
 * result is kept only if it is marked valid. The isFetching flag spans the await, so a second call
 * made meanwhile gets none at once instead of starting another request.
 */
#include "bots/player_profile_fetcher.h"

#include <algorithm>

#include "core/game/match_making_controller.h"
#include "core/game_settings.h"

namespace Ravelok::HumanLikeBots {

Task<PlayerProfileFetcher::Profile> PlayerProfileFetcher::FetchOpponentProfileAsync() {
    if (isFetching) {
        TesLog::LogWarning("[PlayerProfileFetcher] Already fetching", *this);
        co_return nullptr;
    }
    auto settings = MatchMakingSettings::GetConfig();
    if (!settings->botUsePlayersProfile || !settings->enableGlobalLeaderboardMatchMaking) co_return nullptr;
    // From here on a fetch that fails leaves no profile, so HasValidProfile can't answer with a
    // former opponent's.
    lastFetchedProfile = nullptr;
    std::string userId = MatchMakingController::Instance()->GetEffectiveEnemyUserId();
    if (userId.empty()) {
        TesLog::LogWarning("[PlayerProfileFetcher] No user ID to fetch", *this);
        co_return nullptr;
    }
    isFetching = true;
    Profile profile = co_await TryFetchProfileAsync(userId);
    isFetching = false;
    if (profile && profile->IsValid) lastFetchedProfile = profile;
    co_return lastFetchedProfile;
}

// No service offers the set-ups of other players.
Task<PlayerProfileFetcher::Profile> PlayerProfileFetcher::TryFetchProfileAsync(std::string /*userId*/) {
    co_return nullptr;
}

// Reverses each row and keeps the order of the rows: {1, 2, 0} becomes {0, 2, 1}.
PlayerProfileFetcher::Grid PlayerProfileFetcher::MirrorCastleGrid(const Grid& grid) {
    Grid mirrored = grid;
    for (auto& row : mirrored) std::ranges::reverse(row);
    return mirrored;
}

std::vector<FetchedUnitPosition> PlayerProfileFetcher::MirrorUnitPositions(std::vector<FetchedUnitPosition> positions,
                                                                           int gridWidth) {
    // The -1 is there because columns count from 0: with a width of 7, column 0 goes to 6 and
    // column 3 stays.
    for (FetchedUnitPosition& position : positions) position.PositionX = gridWidth - 1 - position.PositionX;
    return positions;
}

}  // namespace Ravelok::HumanLikeBots
