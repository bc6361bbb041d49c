#pragma once
#include <memory>

#include "core/mono_singleton.h"
#include "engine/object/task.h"
#include "field/bots/fetched_player_profile.h"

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

    Task<Profile> FetchOpponentProfileAsync(std::string userId);
    void ClearProfile() { lastFetchedProfile = nullptr; }

    static Grid MirrorCastleGrid(const Grid& grid);
    static std::vector<FetchedUnitPosition> MirrorUnitPositions(std::vector<FetchedUnitPosition> positions,
                                                                int gridWidth);

    // Read a player's saved values into the profile. What is missing or broken stays as it was.
    void ParseUnitsData(FetchedPlayerProfile& profile, const Json& data) const;
    void ParseCastleData(FetchedPlayerProfile& profile, const Json& data) const;
    void ParseUtilitiesData(FetchedPlayerProfile& profile, const Json& data) const;
    // Empty when it is none. Rows that are too short end with empty cells.
    Grid ParseCastleGrid(const Json& value) const;
    // Services wrap values into {"value": …}.
    static Json UnwrapTypedValue(const Json& value);

protected:
    void OnInitialized() override {}

private:
    Task<Profile> TryFetchProfileAsync(std::string userId);

    Profile lastFetchedProfile;
    bool isFetching = false;
};

}  // namespace Ravelok::HumanLikeBots
