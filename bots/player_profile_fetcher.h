#pragma once
#include <memory>

#include "bots/fetched_player_profile.h"
#include "core/mono_singleton.h"
#include "engine/object/task.h"

class Json;

namespace Ravelok::HumanLikeBots {

// Asks for a real player's set-up, for the opponent to play with. Nobody offers such profiles
// yet, so every question ends with none, and the opponent is made up.
class PlayerProfileFetcher : public MonoSingleton<PlayerProfileFetcher> {
public:
    using Profile = std::shared_ptr<FetchedPlayerProfile>;
    using Grid = std::vector<std::vector<int>>;

    Profile LastFetchedProfile() const { return lastFetchedProfile; }
    bool IsFetching() const { return isFetching; }
    bool HasValidProfile() const { return lastFetchedProfile && lastFetchedProfile->IsValid; }

    Task<Profile> FetchOpponentProfileAsync();
    void ClearProfile() { lastFetchedProfile = nullptr; }

    static Grid MirrorCastleGrid(const Grid& grid);
    static std::vector<FetchedUnitPosition> MirrorUnitPositions(std::vector<FetchedUnitPosition> positions,
                                                                int gridWidth);

protected:
    void OnInitialized() override {}

private:
    Task<Profile> TryFetchProfileAsync(std::string userId);

    Profile lastFetchedProfile;
    bool isFetching = false;
};

}  // namespace Ravelok::HumanLikeBots
