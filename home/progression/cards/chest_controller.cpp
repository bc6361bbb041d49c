#include "home/progression/cards/chest_controller.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>
#include <stdexcept>

#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "home/progression/cards/chest_reward_manager.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "player/arenas/arena_database.h"
#include "player/cards/card_controller.h"
#include "ui/math_utility.h"

namespace {

// A chest without a row would be empty.
std::shared_ptr<Chests::ChestRewardsDatabase> ReadChests() {
    const auto chests = Assets<Chests::ChestRewardsDatabase>::Load("config/chests");
    const auto arenas = ArenaDatabase::Load();
    if (!chests || !arenas) return chests;
    const int rows = int(arenas->arenas.size()) + 1;  // what the forge has banked is worth as much as one arena later
    for (const auto& sheet : chests->sheets)
        ExpectRowForEach(rows, Format("config/chests.json: {0}", NameOf(sheet.chestType)), sheet.rows,
                         &Chests::ChestRewardsRow::Arena);
    return chests;
}

}  // namespace

std::string ChestRewardSummary::ToString() const {
    return Format("Cards={0}, UniqueCards={1}, Gold={2}", Cards, UniqueCards, Gold);
}

std::string ChestOpenResult::ToString() const {
    std::string cards;
    for (const auto& [id, pieces] : Cards) cards += (cards.empty() ? "" : ", ") + id + ": " + std::to_string(pieces);
    return "Gold: " + std::to_string(Gold) + ", Cards: {" + cards + "}";
}

CardPieces LiveCardTotalsProvider::GetTotals() const {
    auto cards = CardController::Instance();
    return cards ? cards->GetTotalPiecesForUnlockedCards() : CardPieces();
}

void ChestController::OnInitialized() {
    if (!chestRewards) chestRewards = ReadChests();
    if (!Rewards()) Object()->Add<ChestRewardManager>();
    Rewards()->Init();
    totalsProvider = std::make_shared<LiveCardTotalsProvider>();
    SetRandom(nullptr);
}

void ChestController::SetRandom(std::shared_ptr<RandomSource> newRandom) {
    random = newRandom ? std::move(newRandom) : std::make_shared<RandomSource>();
}

Ref<ChestRewardManager> ChestController::Rewards() const { return Get<ChestRewardManager>(); }
bool ChestController::HasQueuedChests() const { return Rewards() && Rewards()->AnyQueuedRewards(); }
void ChestController::ShowChestOpening() { Rewards()->ShowChestOpening(); }

// What the table says.

bool ChestController::TryGetRewardSummary(ChestType type, int arena, ChestRewardSummary& summary) const {
    summary = {};
    if (!chestRewards) return false;
    const auto& sheets = chestRewards->sheets;
    const auto sheet = std::ranges::find(sheets, type, &Chests::ChestRewardsSheet::chestType);
    if (sheet == sheets.end()) return false;
    const auto row = std::ranges::find(sheet->rows, arena, &Chests::ChestRewardsRow::Arena);
    if (row == sheet->rows.end()) return false;
    summary = {row->Cards, row->UniqueCards, row->Gold};
    return true;
}

ChestRewardSummary ChestController::SummaryOf(ChestType type, int arena) const {
    ChestRewardSummary summary;
    TryGetRewardSummary(type, arena, summary);
    return summary;
}

void ChestController::TellMissingRow(ChestType type, int arena) const {
    if (ThrowOnMissingRow) throw std::logic_error(Format("No chest row: type={0}, arena={1}", int(type), arena));
}

const ChestData* ChestController::GetChestData(ChestType type) const {
    const auto found = std::ranges::find(chestsData, type, &ChestData::chestType);
    if (found == chestsData.end()) throw std::logic_error("Chest data not found");
    return &*found;
}

Chests::ChestType ChestController::GetNextChestType(ChestType current) {
    return current < ChestType::Magical ? ChestType(int(current) + 1) : ChestType::Magical;
}

// Opening one.

ChestOpenResult ChestController::OpenChest(ChestType type, int arena) {
    ChestRewardSummary chest;
    if (!TryGetRewardSummary(type, arena, chest)) {
        TellMissingRow(type, arena);
        return {};
    }
    ChestOpenResult result{chest.Gold, 0, Fill(chest, totalsProvider ? totalsProvider->GetTotals() : CardPieces())};
    // Also one without cards has coins, and the player shall have them.
    if (result.Cards.empty() && result.Gold <= 0) return result;
    OnSingleChestOpened(type, result);
    QuestsProgressListener::ChestOpened();
    return result;
}

CardPieces ChestController::Fill(const ChestRewardSummary& chest, const CardPieces& totals) {
    if (chest.Cards < 1 || chest.UniqueCards < 1 || totals.empty()) return {};
    const auto cards = SelectUniqueCards(totals, chest.UniqueCards);
    const auto shares = AllocatePieces(chest.Cards, int(cards.size()));
    CardPieces filled;
    for (size_t i = 0; i < cards.size(); ++i) filled.emplace_back(cards[i], shares[i]);
    return filled;
}

// Each card draws a lot; the heavier it weighs, the better its lot tends to be. The best ones win.
std::vector<std::string> ChestController::SelectUniqueCards(const CardPieces& totals, int desiredUnique) {
    std::vector<std::string> selected;
    if (totals.empty() || desiredUnique <= 0) return selected;
    if (desiredUnique >= int(totals.size())) {
        for (const auto& [id, total] : totals) selected.push_back(id);
        return selected;
    }
    int most = 0;
    for (const auto& [id, total] : totals) most = std::max(most, total);
    std::vector<std::pair<double, size_t>> lots;
    for (size_t i = 0; i < totals.size(); ++i) {
        double weight = double(most) - std::max(totals[i].second, 0) + 1;
        if (weightExponent != 1) weight = std::pow(weight, weightExponent);
        if (!std::isfinite(weight) || weight <= 0) weight = 1;
        const double drawn = std::max(random->NextDouble(), std::numeric_limits<double>::denorm_min());
        lots.emplace_back(std::log(drawn) / weight, i);
    }
    std::sort(lots.begin(), lots.end(), std::greater());
    for (int i = 0; i < desiredUnique; ++i) selected.push_back(totals[lots[size_t(i)].second].first);
    return selected;
}

std::vector<int> ChestController::AllocatePieces(int totalCards, int selectedCount) {
    const int cards = std::max(selectedCount, 0);
    if (totalCards <= 0 || cards == 0) return std::vector<int>(size_t(cards), 0);
    const int average = totalCards / cards;
    const int base = int(std::floor(minShareFactor * average));
    if (int64_t(base) * cards > totalCards) return RoundRobinRandomFromZero(totalCards, cards);
    std::vector<int> shares(size_t(cards), base);
    for (int left = totalCards - base * cards; left > 0; --left) ++shares[size_t(Draw(cards))];
    if (average >= 1 && ClampDistribution)
        CutToCap(shares, std::max(int(std::ceil((2 - minShareFactor) * average)), base));
    return shares;
}

// What sticks out goes to those who have room.
void ChestController::CutToCap(std::vector<int>& shares, int cap) {
    int pool = 0;
    std::vector<int> withRoom;
    for (size_t i = 0; i < shares.size(); ++i) {
        pool += std::max(shares[i] - cap, 0);
        if (shares[i] < cap) withRoom.push_back(int(i));
        shares[i] = std::min(shares[i], cap);
    }
    while (pool > 0 && !withRoom.empty()) {
        const int place = Draw(int(withRoom.size()));
        int& share = shares[size_t(withRoom[size_t(place)])];
        if (share < cap) {
            ++share;
            --pool;
        } else {
            withRoom.erase(withRoom.begin() + place);
        }
    }
    for (; pool > 0; --pool) ++shares[size_t(Draw(int(shares.size())))];
}

std::vector<int> ChestController::RoundRobinRandomFromZero(int pieces, int cards) {
    std::vector<int> shares(size_t(std::max(cards, 0)), 0);
    if (pieces <= 0 || cards <= 0) return shares;
    std::vector<int> order(shares.size());
    std::iota(order.begin(), order.end(), 0);
    FisherYatesShuffle(order);
    for (int j = 0; j < pieces; ++j) ++shares[size_t(order[size_t(j % cards)])];
    return shares;
}

void ChestController::FisherYatesShuffle(std::vector<int>& list) { MathUtility::Shuffle(list, *random); }

// Many at once.

ChestController::Batch ChestController::GroupChests(const std::vector<std::pair<ChestType, int>>& chests) {
    Batch batch;
    for (const auto& chest : chests) ++batch[chest];
    return batch;
}

std::map<std::string, int> ChestController::OpenChests(const Batch& batch) {
    std::map<std::string, int> gained;
    if (batch.empty() || !totalsProvider) return gained;
    // Later chests see what the earlier ones gave.
    CardPieces totals = totalsProvider->GetTotals();
    int ordinal = 0;
    for (const auto& [kind, count] : batch)
        for (int i = 0; i < count; ++i, ++ordinal) {
            ChestRewardSummary chest;
            if (!TryGetRewardSummary(kind.first, kind.second, chest)) {
                TellMissingRow(kind.first, kind.second);
                continue;
            }
            OnChestProcessed(kind.first, kind.second, ordinal);
            for (const auto& [id, pieces] : Fill(chest, totals)) {
                if (pieces <= 0) continue;
                SafeAdd(gained, id, pieces);
                auto& total = std::ranges::find(totals, id, &CardPieces::value_type::first)->second;
                total = int(std::min<int64_t>(int64_t(total) + pieces, std::numeric_limits<int>::max()));
            }
        }
    return gained;
}

void ChestController::SafeAdd(std::map<std::string, int>& map, const std::string& key, int add) {
    int& value = map[key];
    value = int(std::min<int64_t>(int64_t(value) + add, std::numeric_limits<int>::max()));
}

std::pair<int, int> ChestController::GetBatchTotals(const Batch& batch) const {
    int64_t coins = 0, pieces = 0;
    for (const auto& [kind, count] : batch) {
        ChestRewardSummary chest;
        if (count < 1) continue;
        if (!TryGetRewardSummary(kind.first, kind.second, chest)) {
            TellMissingRow(kind.first, kind.second);
            continue;
        }
        coins += int64_t(count) * chest.Gold;
        pieces += int64_t(count) * chest.Cards;
    }
    const int64_t most = std::numeric_limits<int>::max();
    return {int(std::min(coins, most)), int(std::min(pieces, most))};
}
