/*
 * Builds the castle of an opponent by measuring the player's and departing from it. The static
 * functions at the end read the saved castle, with fallbacks for a player who has none, and
 * Builder takes them in once when it is made. It then settles the width, the number of blocks,
 * their places and finally their levels, each step reading what earlier ones wrote into the shared
 * profile and grid. In the first two arenas it may mirror the player's shape instead. The finished
 * grid and the real counts go back into the profile.
 */
#include "field/bots/human_like_castle_builder.h"

#include <algorithm>
#include <numeric>

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_config.h"
#include "field/bots/human_like_purchase_boost_tracker.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_grid.h"
#include "field/castle/castle_save.h"
#include "ui/math_utility.h"

namespace Ravelok::HumanLikeBots {

namespace {

using Grid = HumanLikeBotProfile::Grid;

// Limits the budget and the side block. Balconies are added without asking it.
constexpr int mostBlocks = 21;
// Castles are laid out around this column, which is also the only one that may grow five storeys
// high.
constexpr int middleColumn = 11;

// Where a block stands: a member of the grid's list of rows.
struct Cell {
    // The row counts from the ground up, starting with 0.
    int column, row;
};

// Empty if nothing has been saved. Each caller brings its own fallback.
Grid SavedCastle() {
    const auto castle = CastleSave::Load();
    return castle ? castle->ToRows() : Grid();
}

// Doesn't check the bounds, so the cell has to lie within the grid.
int& At(Grid& grid, Cell cell) { return grid[size_t(cell.row)][size_t(cell.column)]; }

bool Happens(float chance) { return Random::Value() < chance; }

// Columns in the middle grow higher.
int HighestFor(int column) { return column == middleColumn ? 5 : column % 2 ? 3 : 4; }

// The opponents of players who have just bought something are held back less in later arenas.
float PurchaseBoostFloor(int arenaIndex) { return arenaIndex < 6 ? 0.8f : arenaIndex < 11 ? 0.85f : 0.9f; }

// A snapshot of the player's castle, read when the Builder is made, so that all its steps compare
// with the same numbers.
struct PlayerCastle {
    Grid grid = HumanLikeCastleBuilder::GetPlayerCastleGrid();
    int width = HumanLikeCastleBuilder::GetPlayerSpecialWidth();
    int blocks = HumanLikeCastleBuilder::GetPlayerTotalBlocks();
    std::vector<int> levels = HumanLikeCastleBuilder::GetPlayerUpgradeLevels();

    int LevelSum() const { return std::accumulate(levels.begin(), levels.end(), 0); }
    // The list of levels is never empty, since GetPlayerUpgradeLevels returns a single 1 if need
    // be, so this can't divide by 0.
    float AverageLevel() const { return float(LevelSum()) / float(levels.size()); }
};

// Builds one castle, in the order in which a player would have.
class Builder {
public:
    // Without a controller the config stays null, and the steps that use it check it first.
    // isBoosted also demands the tracker, which is why TakeBaseline can use it without asking.
    explicit Builder(HumanLikeBotProfile& profile) : profile(profile) {
        if (auto controller = HumanLikeBotController::Instance()) config = controller->botConfig;
        isBoosted = profile.isPurchaseBoostActive && HumanLikePurchaseBoostTracker::Instance();
    }

    void Build() {
        // Width, budget and levels all read the baseline, so it has to be there before the castle
        // is begun.
        if (isBoosted) TakeBaseline();
        if (profile.arenaIndex <= 1 && !profile.IsPayer() && !profile.isPurchaseBoostActive)
            MirrorPlayer();
        else
            BuildOwn();
        // Sets all levels anew, for a mirrored castle as well, so up to here a cell only has to be
        // above 0 to count as a block.
        DistributeUpgrades();
        profile.castleGrid = grid;
    }

private:
    // Also tells that the config is there, so whatever it guards may use the config directly.
    bool ComparesShapes() const { return config && !profile.IsPayer() && profile.IsWinning(); }
    bool IsNarrower() const {
        return profile.castleBuildCategory == CastleBuildCategory::Taller ||
               profile.castleBuildCategory == CastleBuildCategory::Smaller;
    }
    // A share of the player's numbers, rolled anew on each call, so blocks and levels lose
    // different shares.
    float Domination() const {
        const HumanLikeConfig& tuning = HumanLikeConfig::Instance();
        return Random::Range(tuning.dominationMinBlockReduction, tuning.dominationMaxBlockReduction);
    }

    // After a purchase it is the castle of before that counts.
    void TakeBaseline() {
        auto baseline = HumanLikePurchaseBoostTracker::Instance()->GetBoostInterpolatedBaseline(profile.winIndex,
                                                                                                profile.IsWinning());
        profile.boostInterpolatedBlocks = baseline.blocks;
        profile.boostInterpolatedChunks = baseline.chunks;
        profile.boostInterpolatedUpgradeAvg = baseline.upgradeAverage;
        profile.boostInterpolatedForgeLevel = baseline.forgeLevel;
        // Similar means at most half a level, one column and two blocks apart. The opponent then
        // gets one block and one level less, before the lower limits apply.
        if (std::abs(player.AverageLevel() - baseline.upgradeAverage) <= 0.5f &&
            std::abs(player.width - baseline.chunks) <= 1 && std::abs(player.blocks - baseline.blocks) <= 2)
            profile.isSnapshotSimilarToPlayer = true;
    }

    // Copies the shape with left and right exchanged.
    void MirrorPlayer() {
        // Starts with an impossible range, so an empty castle leaves the loops below without a
        // column to visit.
        int left = CastleGrid::size, right = 0;
        for (const auto& row : player.grid)
            for (int column = 0; column < int(row.size()); ++column)
                if (row[size_t(column)] > 0) left = std::min(left, column), right = std::max(right, column);
        // From columns 9 to 13 the middle is 11, and 9 becomes 13. With an even width it rounds
        // down: 9 to 12 has the middle 10 and lands on 8 to 11.
        int middle = (left + right) / 2;
        for (int row = 0; row < int(player.grid.size()); ++row)
            for (int column = left; column <= right; ++column)
                if (int level = At(player.grid, {column, row}); level > 0)
                    At(grid, {std::clamp(2 * middle - column, 0, CastleGrid::size - 1), row}) = level;
        profile.specialChunkCount = player.width;
        profile.normalBlockCount = player.blocks - player.width;
    }

    void BuildOwn() {
        int width = std::max(ChooseWidth(), 2);
        // ChooseBudget reads this for its lower limit, so the width has to be stored before the
        // call below.
        profile.specialChunkCount = width;
        // Leaves enough for the ground and two blocks above it, for example 4 for a width of 2 and
        // 7 for a width of 5.
        int budget = std::min(std::max(ChooseBudget(), width == 2 ? 4 : width + 2), mostBlocks);
        if (config) budget = std::min(budget, config->castleConfig.GetMaxBlocksForSpecialWidth(width));

        // An even width reaches one column further to the left: 4 gives columns 9 to 12, while 5
        // gives 9 to 13.
        int first = middleColumn - width / 2, last = first + width - 1;
        int left = budget;
        auto place = [&](Cell cell) {
            // The config may have pushed the budget below what the ground and the first two upper
            // blocks need, so each block is checked.
            if (left <= 0) return;
            At(grid, cell) = 1;
            --left;
        };
        for (int column = first; column <= last; ++column) place({column, 0});
        // The first upper storey: small castles from the left, wide ones behind.
        if (width == 2)
            place({first, 1}), place({last, 1});
        else
            place({last, 1}), place({last - 1, 1});

        if (profile.IsWinning()) {
            const WinningBotConfigSO& tier = HumanLikeBotController::Config().winningBotConfig;
            profile.preferTriangleCastleShape =
                Happens(Lerp(tier.leftSideBlockPriorityAtZero, tier.leftSideBlockPriorityAtOne, profile.winIndex));
        }
        // The order still contains the blocks placed above. Fill passes over them without charging
        // the budget.
        Fill(BuildOrder(first, last), left);
        if (width > 4 && budget >= 20) AddBalconies(budget);
        if (profile.IsWinning() && profile.castleBuildCategory != CastleBuildCategory::Smaller) TryAddSideBlock(first);
        // Counted from the grid and not from the budget, because Fill may run out of places, and
        // balconies and the side block come on top.
        profile.normalBlockCount = HumanLikeCastleBuilder::CountBlocksInGrid(grid) - width;
    }

    // Starts from the player's width or the baseline's, lets a payer or a chosen shape change it,
    // then cuts it down to what the blocks can carry.
    int ChooseWidth() {
        int blocks = player.blocks, width = player.width;
        if (isBoosted && profile.boostInterpolatedChunks > 0) {
            width = profile.boostInterpolatedChunks;
            blocks = profile.boostInterpolatedBlocks;
        }
        if (profile.IsPayer() && config)
            width += Happens(profile.IsWinning() ? config->winningBotConfig.payerExtraSpecialChance
                                                 : config->losingBotConfig.payerExtraSpecialChance);
        else if (ComparesShapes() && !profile.isDomination)
            width = ChooseShape();

        // Without a wider shape or payment the opponent isn't wider than the player, even if the
        // baseline was.
        if (width >= player.width && profile.castleBuildCategory == CastleBuildCategory::Match && !profile.IsPayer())
            width = player.width;
        if (profile.isDomination) width = std::max(width, player.width);
        if (IsNarrower()) width = std::max(width, 3);
        // Enough must remain for the storeys above.
        if (blocks - width < 8 && width >= 5) width = 4;
        // Goes on from the width that the line before left, so the order from wide to narrow
        // matters. With 7 blocks, 5 becomes 4, and as only 3 would remain above the ground, 4
        // becomes 3.
        if (blocks - width < 4 && width >= 4) width = 3;
        if (blocks - width < 2 && width >= 3) width = 2;
        return std::min(width, HumanLikeConfig::Instance().maxSpecialWidth);
    }

    // Picks a category and falls back to Match if the config rejects it for the player's numbers.
    // The result is stored, since budget, levels and the side block depend on it too.
    int ChooseShape() {
        const CastleConfigSO& castle = config->castleConfig;
        int normal = player.blocks - player.width;
        auto category = castle.SelectCategory(player.width, normal);
        if (!castle.IsCategoryValid(category, player.width, normal, player.LevelSum()))
            category = CastleBuildCategory::Match;
        bool isNarrower = category == CastleBuildCategory::Taller || category == CastleBuildCategory::Smaller;
        // A castle of 3 can't be narrowed, because ChooseWidth keeps narrower shapes at 3 or more.
        if (isNarrower && player.width <= 3) category = CastleBuildCategory::Match;
        profile.castleBuildCategory = category;
        if (category == CastleBuildCategory::Match) return player.width;
        return player.width + (category == CastleBuildCategory::Wider ? 1 : -1);
    }

    // Starts from the player's blocks or the baseline's, adds and subtracts by tier, payment and
    // domination, and applies the lower limits last so that no reduction gets past them.
    int ChooseBudget() const {
        int base = isBoosted ? profile.boostInterpolatedBlocks : player.blocks;
        int more = 0;
        if (profile.IsWinning()) {
            more = Random::Range(0, 3);
            // With a multiplier of 1.2 and 15 blocks this is 3 more. During a boost the arena
            // scale shrinks it to half from arena 10 and to nothing from 16.
            int stronger = RoundToInt((profile.blockCountMultiplier - 1) * float(base));
            if (isBoosted)
                stronger = RoundToInt(HumanLikeCastleBuilder::GetPurchaseBoostArenaScale(profile.arenaIndex) *
                                      float(stronger));
            more += stronger;
        } else if (profile.winIndex < 0.5f && !isBoosted) {
            float weakness = 1 - std::clamp(2 * profile.winIndex, 0.f, 1.f);
            // At a win index of 0.25 the weakness is 0.5, so 45% of these castles lose blocks: 30%
            // of those lose two, the others one.
            if (Happens(0.9f * weakness)) more = Happens(0.6f * weakness) ? -2 : -1;
        }
        if (profile.IsPayer()) more += Random::Range(0, 2);
        if (isBoosted && profile.isSnapshotSimilarToPlayer) --more;
        if (profile.isDomination) more -= RoundToInt(Domination() * float(base));

        int budget = base + more;
        if (profile.castleBuildCategory == CastleBuildCategory::Smaller && ComparesShapes()) {
            int reduction =
                std::max(1, RoundToInt(config->castleConfig.smallerBlockReductionPercent * float(base - player.width)));
            // At least one block fewer than the base, unless that would fall below twice the
            // player's width less 2, which is 6 for a width of 4.
            budget = std::max(2 * player.width - 2, std::min(budget - reduction, base - 1));
        }
        int width = profile.specialChunkCount;
        if (profile.isDomination) budget = std::max(budget, player.width);
        // The same remainders above the ground as in ChooseWidth, so the least is 5 blocks for a
        // width of 3, 8 for 4 and 13 for 5.
        budget = std::max(budget, width + (width < 4 ? 2 : width == 4 ? 4 : 8));
        // In arena 3, a player with 18 blocks and a baseline of 14 gives at least 0.8 * 18,
        // rounded to 14.
        if (isBoosted && profile.boostInterpolatedBlocks > 0)
            budget = std::max(budget,
                              RoundToInt(PurchaseBoostFloor(profile.arenaIndex) *
                                         float(std::max(int(player.levels.size()), profile.boostInterpolatedBlocks))));
        return std::max(budget, 4);
    }

    // Strong players build towers or clean storeys, weak ones anyhow.
    std::vector<Cell> BuildOrder(int first, int last) const {
        // Begins as a list column by column, each from row 1 upwards, which gives towers from the
        // left. Sorting by row turns it into storeys, and the sort must be stable to keep each
        // storey running from left to right.
        std::vector<Cell> order;
        for (int column = first; column <= last; ++column)
            for (int row = 1; row < HighestFor(column); ++row) order.push_back({column, row});
        if (!profile.IsWinning())
            MathUtility::Shuffle(order);
        else if (!profile.preferTriangleCastleShape)
            std::ranges::stable_sort(order, {}, &Cell::row);
        return order;
    }

    // Nothing floats: what has no support yet waits for the next round.
    void Fill(const std::vector<Cell>& order, int left) {
        // A shuffled order may name a block before the one beneath it, hence the repeated rounds.
        // A round that places nothing ends the loop, so a budget larger than the room can't keep
        // it running.
        for (bool hasPlaced = true; hasPlaced && left > 0;) {
            hasPlaced = false;
            for (Cell cell : order) {
                if (left <= 0) break;
                // Looks one row down, so the order must not contain cells of the ground row.
                if (At(grid, cell) > 0 || At(grid, {cell.column, cell.row - 1}) == 0) continue;
                At(grid, cell) = 1;
                --left;
                hasPlaced = true;
            }
        }
    }

    bool HasTwoStoreys(int column) { return At(grid, {column, 0}) > 0 && At(grid, {column, 1}) > 0; }

    // Five columns hold only 3 + 4 + 5 + 4 + 3 = 19 blocks, so with a budget of 20 or 21 these
    // take up what Fill couldn't place. They hang in the first upper storey beside a column of at
    // least two.
    void AddBalconies(int budget) {
        if (HasTwoStoreys(9)) At(grid, {8, 1}) = 1;
        if (budget > 20 && HasTwoStoreys(13)) At(grid, {14, 1}) = 1;
    }

    void TryAddSideBlock(int first) {
        int column = first - 1;
        // From 20% at a win index of 0 to 80% at 1.
        bool wants = Happens(0.2f + 0.6f * Clamp01(profile.winIndex));
        // Column 8 is the furthest to the left that is allowed, so castles that begin there get no
        // side block.
        if (wants && column >= 8 && HasTwoStoreys(first) &&
            HumanLikeCastleBuilder::CountBlocksInGrid(grid) < mostBlocks)
            At(grid, {column, 1}) = 1;
    }

    // All levels that the opponent's blocks have together.
    int ChooseLevelSum(int count) const {
        // Scales the player's sum to the opponent's number of blocks: 10 blocks with 20 levels
        // make 24 for 12 blocks. With a baseline its average takes the place of the player's.
        int playerSum = player.LevelSum(), playerCount = int(player.levels.size());
        bool hasBaseline = isBoosted && profile.boostInterpolatedUpgradeAvg > 0;
        int sum = RoundToInt(hasBaseline ? profile.boostInterpolatedUpgradeAvg * float(count)
                                         : float(count) / float(playerCount) * float(playerSum));
        sum += profile.upgradeOffset;
        if (!profile.IsWinning()) sum += Random::Range(-1, 1);
        if (IsNarrower() && ComparesShapes())
            sum += config->castleConfig.CalculateUpgradeCompensation(player.width, player.blocks - player.width,
                                                                     playerSum, profile.specialChunkCount,
                                                                     count - profile.specialChunkCount);
        if (profile.IsPayer()) sum += Random::Range(1, 3);
        if (profile.isDomination) sum -= RoundToInt(Domination() * float(playerSum));
        if (isBoosted && profile.isSnapshotSimilarToPlayer) --sum;

        // The lower limits come after all reductions. With a baseline it is a share of the better
        // average, and otherwise a winning opponent has at least the player's sum unless it is
        // dominated.
        if (hasBaseline)
            sum = std::max(sum, RoundToInt(std::max(player.AverageLevel(), profile.boostInterpolatedUpgradeAvg) *
                                           PurchaseBoostFloor(profile.arenaIndex) * float(count)));
        else if (!isBoosted && profile.IsWinning() && !profile.isDomination)
            sum = std::max(sum, playerSum);
        // Each block has level 1 at least, so the sum can't be less than the number of blocks.
        // DistributeUpgrades counts on that.
        return std::max(sum, count);
    }

    void DistributeUpgrades() {
        // Collected from the ground up, so the lowest blocks are the first to be upgraded.
        std::vector<Cell> blocks;
        for (int row = 0; row < CastleGrid::size; ++row)
            for (int column = 0; column < CastleGrid::size; ++column)
                if (At(grid, {column, row}) > 0) blocks.push_back({column, row});
        int count = int(blocks.size());
        // Also keeps the remainder and the average below from dividing by 0.
        if (count == 0) return;

        int sum = ChooseLevelSum(count);
        for (Cell block : blocks) At(grid, block) = 1;
        if (!profile.IsWinning()) MixUp(blocks);
        int highest = CastleBuildElements::Levels();
        // What remains after one level for each block, capped by the room there is, as the loop
        // below would otherwise never end.
        int extra = std::min(sum, count * highest) - count;
        // Hands out one level at a time in turn. Five blocks with a sum of 12 have 7 to give: one
        // for each, then one more for the first two, which makes 3, 3, 2, 2, 2 if the highest
        // level allows it.
        for (int i = 0; extra > 0; i = (i + 1) % count) {
            int& level = At(grid, blocks[size_t(i)]);
            if (level == highest) continue;
            ++level;
            --extra;
        }

        int reached = 0;
        for (Cell block : blocks) {
            reached += At(grid, block);
            profile.botMaxCastleUpgrade = std::max(profile.botMaxCastleUpgrade, At(grid, block));
        }
        profile.botAvgCastleUpgrade = float(reached) / float(count);
    }

    // Weak players don't see that the lowest blocks carry the rest.
    void MixUp(std::vector<Cell>& blocks) const {
        float carelessness = 1 - profile.winIndex;
        // At a win index of 0.5, 12 blocks give a window of 3 and a 35% chance of a swap for each
        // block. At 1 nothing is swapped.
        int count = int(blocks.size()), window = std::max(1, RoundToInt(carelessness * float(count) * 0.5f));
        for (int i = 0; i < count - 1; ++i)
            if (Happens(carelessness * 0.7f))
                std::swap(blocks[size_t(i)], blocks[size_t(i + Random::Range(1, std::min(window, count - 1 - i) + 1))]);
    }

    HumanLikeBotProfile& profile;
    std::shared_ptr<HumanLikeBotConfigSO> config;
    bool isBoosted;
    PlayerCastle player;
    Grid grid = Grid(CastleGrid::size, std::vector<int>(CastleGrid::size));
};

}  // namespace

// A fetched profile that brings its own castle keeps it. Otherwise a new one is built, which
// overwrites the castle fields of the profile.
HumanLikeCastleBuilder::Grid HumanLikeCastleBuilder::BuildCastle(HumanLikeBotProfile& profile) {
    if (!profile.isUsingFetchedProfile || profile.castleGrid.empty()) Builder(profile).Build();
    return profile.castleGrid;
}

int HumanLikeCastleBuilder::CountBlocksInGrid(const Grid& grid) {
    int count = 0;
    for (const auto& row : grid) count += int(std::ranges::count_if(row, [](int level) { return level > 0; }));
    return count;
}

// How much of a winning opponent's additional blocks remains during a purchase boost.
float HumanLikeCastleBuilder::GetPurchaseBoostArenaScale(int arenaIndex) {
    return arenaIndex < 10 ? 1 : arenaIndex < 16 ? 0.5f : 0;
}

// A player without a saved castle counts as having the one of a new game.
HumanLikeCastleBuilder::Grid HumanLikeCastleBuilder::GetPlayerCastleGrid() {
    Grid saved = SavedCastle();
    return saved.empty() ? CastleGrid::NewGame().ToRows() : saved;
}

// Counts the blocks of the ground row and answers at least 2, the narrowest that the builder
// makes.
int HumanLikeCastleBuilder::GetPlayerSpecialWidth() {
    Grid saved = SavedCastle();
    if (saved.empty()) return 3;
    return std::max(int(std::ranges::count_if(saved[0], [](int level) { return level > 0; })), 2);
}

int HumanLikeCastleBuilder::GetPlayerTotalBlocks() { return CountBlocksInGrid(GetPlayerCastleGrid()); }

std::vector<int> HumanLikeCastleBuilder::GetPlayerUpgradeLevels() {
    std::vector<int> levels;
    for (const auto& row : SavedCastle())
        std::ranges::copy_if(row, std::back_inserter(levels), [](int level) { return level > 0; });
    // A single block of level 1 stands in for a missing castle, so sums and averages stay defined.
    return levels.empty() ? std::vector{1} : levels;
}

}  // namespace Ravelok::HumanLikeBots
