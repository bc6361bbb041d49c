#include "player/arenas/rank_controller.h"

#include <algorithm>

#include "core/known_things.h"
#include "core/localization/localization.h"
#include "engine/base/wrapped.h"
#include "engine/data/assets.h"
#include "engine/draw/sprite.h"
#include "engine/math/numbers.h"
#include "player/arenas/arena_progression_controller.h"

namespace {

// A rank as the file tells it: its picture by name.
struct Row : RankData {
    std::string icon;

    static void Fields(auto& field) {
        field("rankName_LOC", &Row::rankName_LOC, Known::Text);
        field("rankIcon", &Row::icon, Known::Picture);
        field("grade", &Row::grade)("trophiesNeededToRankUp", &Row::trophiesNeededToRankUp);
    }
};

struct RankTable {
    std::vector<Row> ranks;
    static void Fields(auto& field) { field("ranks", &RankTable::ranks); }
    void Check() const { OwnFiles::ExpectSome(ranks, "ranks"); }
};

}  // namespace

std::string RankData::Title(std::string_view language) const {
    const std::string title = Quillon::Distribution::Localization::GetTranslation(rankName_LOC, language);
    return grade > 1 ? title + ' ' + std::string(size_t(grade), 'I') : title;
}

void RankController::OnInitialized() {
    if (!ranks.empty()) return;
    auto table = Assets<RankTable>::Load("config/ranks");
    for (const Row& row : table->ranks) {
        RankData& rank = ranks.emplace_back(row);
        rank.rankName = rank.Title("EN");
        rank.rankIcon = Sprite::Find(row.icon);
    }
}

int RankController::GetRankIndexBasedOnTrophies(int trophies) const {
    auto next = std::ranges::find_if(ranks, [=](auto& rank) { return trophies < rank.trophiesNeededToRankUp; });
    return std::max(std::min(int(next - ranks.begin()), int(ranks.size()) - 1), 0);
}

const RankData& RankController::GetRankDataByIndex(int index) const { return Wrapped(ranks, index); }

const RankData& RankController::GetCurrentRank() const {
    return GetRankDataByIndex(
        GetRankIndexBasedOnTrophies(ArenaProgressionController::Instance()->GetCurrentTrophies()));
}

int RankController::GetLeaderboardPositionBasedOnTrophies(int trophies) const {
    int rank = GetRankIndexBasedOnTrophies(trophies), last = int(ranks.size()) - 1;
    if (rank == last && trophies >= ranks.back().trophiesNeededToRankUp) return 1;
    int floor = rank > 0 ? ranks[size_t(rank) - 1].trophiesNeededToRankUp : 0;
    int ceiling = ranks[size_t(rank)].trophiesNeededToRankUp;
    return std::max(int(Remap(float(trophies), float(floor), float(ceiling + 1), 100, 1)), 2);
}
