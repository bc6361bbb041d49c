#include "field/bots/player_profile_fetcher.h"

#include <algorithm>

#include "core/game_settings.h"
#include "engine/base/format.h"
#include "engine/data/record.h"
#include "field/castle/castle_grid.h"
#include "field/castle/unit_castle_position.h"
#include "player/cards/card_data.h"
#include "player/utilities/utilities_save_data.h"

namespace Ravelok::HumanLikeBots {

namespace {

std::string Said(const std::string& text) { return "[PlayerProfileFetcher] " + text; }

// What somebody else has saved may be anything: it is read as a whole or not at all.
void Guarded(const PlayerProfileFetcher& reader, const char* what, const std::function<void()>& read) {
    try {
        read();
    } catch (const std::exception& error) {
        TesLog::LogError(Said(Format("Failed to parse {0}: {1}", what, error.what())), reader);
    }
}

// The saved value of this name; an empty record when there is none.
template <class Record>
Record Saved(const Json& data, const char* key) {
    Record record{};
    if (const Json* value = data.Find(key)) FromJson(PlayerProfileFetcher::UnwrapTypedValue(*value), record);
    return record;
}

}  // namespace

Task<PlayerProfileFetcher::Profile> PlayerProfileFetcher::FetchOpponentProfileAsync(std::string userId) {
    if (isFetching) {
        TesLog::LogWarning(Said("Already fetching"), *this);
        co_return nullptr;
    }
    auto settings = MatchMakingSettings::GetConfig();
    if (!settings->botUsePlayersProfile || !settings->enableGlobalLeaderboardMatchMaking) {
        TesLog::Log(Said("botUsePlayersProfile or leaderboard matchmaking disabled"), *this);
        co_return nullptr;
    }
    lastFetchedProfile = nullptr;
    if (userId.empty()) {
        TesLog::LogWarning(Said("No user ID to fetch"), *this);
        co_return nullptr;
    }
    TesLog::Log(Said("Starting fetch for user: " + userId), *this);
    isFetching = true;
    Profile profile = co_await TryFetchProfileAsync(userId);
    isFetching = false;
    if (profile && profile->IsValid) {
        lastFetchedProfile = profile;
        TesLog::Log(Said("SUCCESS - Fetched profile for " + userId), *this);
    } else {
        TesLog::LogWarning(Said("All fetch attempts failed, falling back to generated bot"), *this);
    }
    co_return lastFetchedProfile;
}

// No service offers the set-ups of other players.
Task<PlayerProfileFetcher::Profile> PlayerProfileFetcher::TryFetchProfileAsync(std::string /*userId*/) {
    co_return nullptr;
}

PlayerProfileFetcher::Grid PlayerProfileFetcher::MirrorCastleGrid(const Grid& grid) {
    Grid mirrored = grid;
    for (auto& row : mirrored) std::ranges::reverse(row);
    return mirrored;
}

std::vector<FetchedUnitPosition> PlayerProfileFetcher::MirrorUnitPositions(std::vector<FetchedUnitPosition> positions,
                                                                           int gridWidth) {
    for (FetchedUnitPosition& position : positions) position.PositionX = gridWidth - 1 - position.PositionX;
    return positions;
}

Json PlayerProfileFetcher::UnwrapTypedValue(const Json& value) {
    const Json* inner = value.Find("value");
    return inner ? *inner : value;
}

void PlayerProfileFetcher::ParseUnitsData(FetchedPlayerProfile& profile, const Json& data) const {
    Guarded(*this, "UnitsData", [&] {
        if (!data.Find("Units")) return TesLog::LogWarning(Said("Units key not found in data"), *this);
        auto cards = Saved<CardData::SaveData>(data, "Units").unitsCards;
        std::erase_if(cards, [](const CardData& card) { return !card.isEquipped || card.cardID.empty(); });
        std::ranges::stable_sort(cards, {}, &CardData::equippedPosition);
        for (const CardData& card : cards) profile.EquippedUnits.push_back({card.cardID, card.level});
        TesLog::Log(Said(Format("Parsed {0} equipped units", cards.size())), *this);
    });
}

void PlayerProfileFetcher::ParseCastleData(FetchedPlayerProfile& profile, const Json& data) const {
    Guarded(*this, "CastleData", [&] {
        if (const Json* castle = data.Find("PlayerCastle"))
            profile.CastleGrid = ParseCastleGrid(UnwrapTypedValue(*castle));
        for (const auto& unit : Saved<std::vector<UnitCastlePosition>>(data, "UnitsInCastle"))
            profile.UnitPositions.push_back({unit.unitIndex, int(unit.position.x), int(unit.position.y)});
        TesLog::Log(Said(Format("Parsed castle grid: {0}, positions: {1}", !profile.CastleGrid.empty(),
                                profile.UnitPositions.size())),
                    *this);
    });
}

PlayerProfileFetcher::Grid PlayerProfileFetcher::ParseCastleGrid(const Json& value) const {
    Grid grid;
    Guarded(*this, "castle grid", [&] {
        Grid read;
        FromJson(value, read);
        size_t width = read.empty() ? 0 : read[0].size();
        if (read.size() != CastleGrid::size || width != CastleGrid::size)
            TesLog::LogWarning(Said(Format("Unexpected grid dimensions: {0}x{1}, expected 20x20", read.size(), width)),
                               *this);
        for (auto& row : read) row.resize(width);
        grid = read;
    });
    return grid;
}

void PlayerProfileFetcher::ParseUtilitiesData(FetchedPlayerProfile& profile, const Json& data) const {
    Guarded(*this, "UtilitiesData", [&] {
        auto equipped = Saved<UtilitiesEquippedSaveData>(data, "UtilitiesEquippedData");
        profile.OffensiveHelperId = equipped.offensiveHelperItem.value_or("");
        profile.DefensiveHelperId = equipped.defensiveHelperItem.value_or("");
        profile.WheelId = equipped.wheelId;
        for (const auto& item : Saved<std::vector<HelperItemSaveData>>(data, "HelperItemsData")) {
            if (item.itemId == profile.OffensiveHelperId) profile.OffensiveHelperLevel = item.level;
            if (item.itemId == profile.DefensiveHelperId) profile.DefensiveHelperLevel = item.level;
        }
        for (const auto& wheel : Saved<std::vector<WheelSaveData>>(data, "WheelsData"))
            if (wheel.wheelId == profile.WheelId) profile.WheelLevel = wheel.level;
    });
}

}  // namespace Ravelok::HumanLikeBots
