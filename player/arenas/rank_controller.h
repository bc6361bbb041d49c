#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/mono_singleton.h"

struct Sprite;

// A title for players with so many trophies.
struct RankData {
    std::string rankName;      // in English, for developers
    std::string rankName_LOC;  // key of the translation
    int grade = 1;             // whoever goes on is a knight for the second time, and for the third
    std::shared_ptr<const Sprite> rankIcon;
    int trophiesNeededToRankUp = 0;  // to leave this rank

    std::string Title(std::string_view language = "") const;  // in the player's, if none is given
};

// Which rank the player's trophies make. It is never saved: it always follows from them.
class RankController : public MonoSingleton<RankController> {
public:
    std::vector<RankData> ranks;  // from the lowest on; config/ranks, unless set before

    int GetRankIndexBasedOnTrophies(int trophies) const;
    // Begins anew behind the last one.
    const RankData& GetRankDataByIndex(int index) const;
    const RankData& GetCurrentRank() const;
    // A guess at the place among all players.
    int GetLeaderboardPositionBasedOnTrophies(int trophies) const;

protected:
    void OnInitialized() override;
};
