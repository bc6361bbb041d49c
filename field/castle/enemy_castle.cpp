#include "field/castle/enemy_castle.h"

#include <algorithm>
#include <numeric>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/math/random.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/castle/castle_build_elements.h"
#include "player/career/bot_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/lessons/tutorial_controller.h"

namespace {

constexpr const char* blocksKey = "PreviousPlayerBlocksCount";
constexpr const char* levelsKey = "PreviousTotalBlockIndexes";
constexpr int mostSteps = 999;

bool AreBattlesReal() {
    auto tutorial = TutorialController::Instance();
    return !tutorial || !tutorial->AreBattlesStaged();
}

template <class T>
std::optional<T> Remembered(const char* key) {
    auto save = SaveController::Instance();
    if (!save || !save->Exists(key)) return {};
    return save->Load<T>(key, false);
}
template <class T>
void Remember(const char* key, const T& value) {
    if (auto save = SaveController::Instance()) save->Save(key, false, value);
}

}  // namespace

EnemyCastle::EnemyCastle(const CastleGrid& player) {
    for (CastleGrid::Cell cell : player.Blocks()) levels.push_back(player.At(cell) - 1);
    blocks = int(levels.size());
    LimitBlocks();
    LimitLevels();

    for (CastleGrid::Cell cell : CastleGrid::NewGame().Blocks()) grid.Set(cell, AreBattlesReal() ? DrawLevel(true) : 1);
    if (!AreBattlesReal()) return;
    grid.Set({9, 0}, DrawLevel(false));
    Grow(player.GroundWidth());
}

std::shared_ptr<Ravelok::HumanLikeBots::HumanLikeBotProfile> EnemyCastle::HumanLikeProfile() {
    if (!Ravelok::BotConfig::GetConfig()->humanLikeBots) return nullptr;
    auto bots = Ravelok::HumanLikeBots::HumanLikeBotController::Instance();
    return bots ? bots->currentProfile : nullptr;
}

// One block more in each battle.
void EnemyCastle::LimitBlocks() {
    const int before = Remembered<int>(blocksKey).value_or(blocks);
    Remember(blocksKey, std::min(before + 1, blocks));
    if (AreBattlesReal()) blocks = std::min(blocks, before);
}

void EnemyCastle::LimitLevels() {
    const auto before = Remembered<std::vector<int>>(levelsKey);
    if (before && AreBattlesReal()) {
        const auto sum = [](const std::vector<int>& list) {
            return std::accumulate(list.begin(), list.end(), -int(list.size()));
        };
        const int gain = sum(levels) - sum(*before);
        if (gain <= 0) return;  // what is remembered stays
        levels = BlendLists(levels, *before, std::min(Clamp01(float(gain) / 15), 0.9f));
        std::vector<size_t> weakest;
        const int least = *std::min_element(levels.begin(), levels.end());
        for (size_t i = 0; i < levels.size(); ++i)
            if (levels[i] == least) weakest.push_back(i);
        ++levels[GetRandom(weakest)];
    }
    Remember(levelsKey, levels);
}

int EnemyCastle::DrawLevel(bool canBeBetter) const {
    const int drawn = GetWeightedRandom(levels) + 1;
    const int bonus = canBeBetter && Random::Range(0, 10) >= 8 ? 1 : 0;
    return std::clamp(drawn + bonus, 1, CastleBuildElements::Levels());
}

void EnemyCastle::Grow(int playerWidth) {
    auto bot = BotController::Instance();
    const Vec2 more = bot ? bot->castleBuiltRandomness : Vec2{};
    const int steps = std::min(blocks - 5 + RoundToInt(Random::Range(more.x, more.y + 1)), mostSteps);
    for (int step = 0; step < steps; ++step) {
        const std::vector<CastleGrid::Cell> offered = grid.WhereCanAdd();
        if (offered.empty()) return;
        const std::vector<CastleGrid::Cell> cells = Weighted(offered, playerWidth);
        if (cells.empty()) continue;
        const CastleGrid::Cell cell = GetRandom(cells);
        grid.Set(cell, DrawLevel(true));
    }
}

// It rather grows upwards, and hardly ever becomes wider than the player's castle.
std::vector<CastleGrid::Cell> EnemyCastle::Weighted(std::vector<CastleGrid::Cell> cells, int playerWidth) {
    int width = 3;
    for (int i = int(cells.size()) - 1; i >= 0; --i) {
        const CastleGrid::Cell cell = cells[size_t(i)];
        if (cell.row > 0)
            cells.insert(cells.end(), 3, cell);
        else if (playerWidth > width)
            ++width;
        else if (Random::Range(0, 10) <= 8)
            cells.erase(cells.begin() + i);
    }
    return cells;
}

std::vector<int> EnemyCastle::BlendLists(const std::vector<int>& totalBlockIndexes,
                                         const std::vector<int>& castleUpgrades, float factor) {
    if (factor <= 0) return totalBlockIndexes;
    if (factor >= 1) return castleUpgrades;
    std::vector<int> blend;
    const auto add = [&](int level) {
        if (std::find(blend.begin(), blend.end(), level) == blend.end()) blend.push_back(level);
    };
    const int taken = RoundToInt(double(float(castleUpgrades.size()) * factor));
    std::for_each(castleUpgrades.begin(), castleUpgrades.begin() + taken, add);
    for (int level : totalBlockIndexes)
        if (blend.size() < totalBlockIndexes.size()) add(level);
    return blend;
}

int EnemyCastle::GetWeightedRandom(const std::vector<int>& numbers) {
    if (numbers.empty()) return 0;
    auto bot = BotController::Instance();
    auto plan = WinLoseController::Instance();
    const bool isShifted = Ravelok::BotConfig::GetConfig()->advancedBots || !plan || plan->currentBotIndex == 0;
    const Vec2 shift = isShifted && bot ? bot->castleUpgradeRandomness : Vec2{};
    const int offset = isShifted ? RoundToInt(Random::Range(shift.x, shift.y)) : 0;
    return GetRandom(numbers) + offset;
}
