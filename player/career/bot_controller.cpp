#include "player/career/bot_controller.h"

#include <algorithm>
#include <stdexcept>

#include "core/game_settings.h"
#include "engine/data/assets.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "player/arenas/arena_progression_controller.h"

void BotController::OnInitialized() {
    if (!botSettings.empty() && !botSettingsHolder.empty()) return;
    auto tables = Assets<BotTables>::Load("config/bots");
    botSettings = tables->botSettings;
    botSettingsHolder = tables->botSettingsHolder;
    if (botSettings.empty() || botSettingsHolder.empty()) throw std::runtime_error("config/bots.json has no opponents");
}

void BotController::SetExplosionDistanceFakeFactor(float factor) {
    explosionDistanceFakeFactor = std::clamp(factor, 0.f, 1.13f);
}

void BotController::SetBotIndex(int index) {
    debugBotIndex = index;
    auto config = Ravelok::BotConfig::GetConfig();
    if (config->humanLikeBots) {
        onPersonWanted(CurrentArena());
        SetExplosionDistanceFakeFactor(1);
    } else if (config->advancedBots) {
        SetAdvancedBotIndex(index);
    } else {
        SetClassicBotIndex(index);
    }
}

void BotController::SetAdvancedBotIndex(int index) {
    float last = float(botIndexToReachFinalBotsList), top = botSettingsHolder.back().maxElo;
    float elo = Remap(float(index), 0, last, 0, top);
    if (elo < top)
        SetAdvancedBotData(Round(elo), 1);
    else
        SetAdvancedBotData(top, Remap(float(index), last, 1.5f * last, 1, 1.2f));
}

void BotController::SetClassicBotIndex(int index) {
    int last = int(botSettings.size()) - 1;
    SetBotData(botSettings[size_t(std::clamp(index, 0, last))].eloRange);
}

void BotController::TakeStrength(const BotSettings& row) {
    aimingOffset = row.aimingOffset;
    botLevelIncrease = row.botLevelIncrease;
    botLevelRandomness = row.botLevelRandomness;
    chooseWeightedUnitsFactor = row.chooseWeightedUnitsFactor;
    chooseWhichToFireWithPriority = row.chooseWhichToFireWithPriority;
    castleBuiltRandomness = row.castleBuiltRandomness;
    SetExplosionDistanceFakeFactor(row.explosionDistanceFakeFactor);
}

// Between two rows there is an opponent between the two.
void BotController::SetBotData(float elo) {
    auto next = std::ranges::upper_bound(botSettings, elo, {}, &BotSettings::eloRange);
    if (next == botSettings.begin() || next == botSettings.end())
        return TakeStrength(next == botSettings.begin() ? botSettings.front() : botSettings.back());

    const BotSettings &a = *(next - 1), &b = *next;
    float t = Remap(elo, a.eloRange, b.eloRange, 0, 1);
    BotSettings between = a;
    between.aimingOffset = Lerp(a.aimingOffset, b.aimingOffset, t);
    between.botLevelIncrease = Lerp(a.botLevelIncrease, b.botLevelIncrease, t);
    between.botLevelRandomness = Lerp(a.botLevelRandomness, b.botLevelRandomness, t);
    between.chooseWeightedUnitsFactor = Lerp(a.chooseWeightedUnitsFactor, b.chooseWeightedUnitsFactor, t);
    between.chooseWhichToFireWithPriority = Lerp(a.chooseWhichToFireWithPriority, b.chooseWhichToFireWithPriority, t);
    between.castleBuiltRandomness = Lerp(a.castleBuiltRandomness, b.castleBuiltRandomness, t);
    between.explosionDistanceFakeFactor = Lerp(a.explosionDistanceFakeFactor, b.explosionDistanceFakeFactor, t);
    TakeStrength(between);
    castleUpgradeRandomness = a.castleUpgradeRandomness;
}

void BotController::SetAdvancedBotData(float botElo, float factor) {
    auto found = std::ranges::find_if(botSettingsHolder, [=](auto& holder) { return holder.maxElo > botElo; });
    const auto& rows = (found == botSettingsHolder.end() ? botSettingsHolder.back() : *found).botSettings;
    const BotSettings& row = GetRandom(rows);

    TakeStrength(row);
    aimingOffset *= factor;
    botLevelIncrease *= factor;
    SetExplosionDistanceFakeFactor(row.explosionDistanceFakeFactor * factor);
    castleUpgradeRandomness = row.castleUpgradeRandomness;
    targetOnlyCastle = row.targetOnlyCastle;
    targetBottomOfCastle = row.targetBottomOfCastle;
    targetInGeneralDirectionOfCastle = row.targetInGeneralDirectionOfCastle;
    randomToMove = row.randomToMove;
    unitsPositionFactor = row.unitsPositionFactor;
}
