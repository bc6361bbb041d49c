// What an opponent that feels like a person shoots at.
#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/base/format.h"
#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/battle/battle_controller.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/combat/units/agent.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/unit_data.h"

namespace Ravelok::HumanLikeBots {

namespace {

bool Happens(float chance) { return Random::Value() < chance; }

// A range of numbers, as castles tell their size.
float Middle(Vec2 range) { return (range.x + range.y) / 2; }
float Within(Vec2 range, float share) { return range.x + (range.y - range.x) * share; }

std::vector<Vec3> Positions(const CastleManager::Objects& chunks) {
    std::vector<Vec3> positions;
    for (const auto& chunk : chunks)
        if (chunk) positions.push_back(chunk->transform.Position());
    return positions;
}

// All of them when none stands: something must be shot at.
std::vector<Vec3> StandingOf(const CastleManager& castle) {
    auto chunks = Positions(castle.chunkTransforms), standing = chunks;
    std::erase_if(standing, [](Vec3 place) { return !HumanLikeAimController::IsWallAt(place.XY()); });
    return standing.empty() ? chunks : standing;
}

const Vec3& AnyOf(const std::vector<Vec3>& places, size_t ofFirst) {
    return places[size_t(Random::Range(0, int(ofFirst)))];
}

Vec3 Above(Vec3 place, float height) { return place + Vec3(0, height); }

std::optional<Vec3> LowestStanding(CastleManager& castle) {
    auto bottom = HumanLikeAimController::GetBottomChunkPositions(castle);
    auto found =
        std::ranges::find_if(bottom, [](Vec3 place) { return HumanLikeAimController::IsBlockValid(place.XY()); });
    if (found == bottom.end()) return {};
    return Above(*found, 0.5f);
}

std::optional<Vec3> MiddleOfStandingPiece(const CastleManager& castle) {
    for (const auto& piece : castle.StandingPieces()) {
        auto parts = piece->Object()->GetAllInChildren<Collider>();
        if (parts.empty()) continue;
        Vec2 sum;
        for (const auto& part : parts) sum += part->Bounds().Centre();
        return sum / float(parts.size());
    }
    return {};
}

float UnderLeveledChance(bool isWinning) {
    const AimConfigSO& aim = HumanLikeBotController::Config().aimConfig;
    return isWinning ? aim.winningBotUnderLeveledBlockChance : aim.losingBotUnderLeveledBlockChance;
}

}  // namespace

HumanLikeAimController::TargetResult HumanLikeAimController::SelectTargetAdvanced(const Profile* profile,
                                                                                  const Units& exposedUnits,
                                                                                  const HumanLikeConfig& config,
                                                                                  const UnitData* firingUnitData) {
    CastleManager& castle = *BattleController::Instance()->castles[0];
    bool isWinning = profile && profile->IsWinning(), isSkilled = isWinning && profile->winIndex > 0.4f;
    auto bottom = [&] { return TargetResult{GetBottomChunkTarget(castle, profile), "BottomChunk"}; };
    auto weakOrBottom = [&] {
        auto weak = Happens(UnderLeveledChance(isWinning)) ? TryGetUnderLeveledBlock(castle) : std::nullopt;
        return weak ? TargetResult{*weak, "UnderLeveledBlock"} : bottom();
    };
    auto unit = [](const Ref<Agent>& agent, const char* type) {
        return TargetResult{Above(agent->Place().Position(), 0.5f), type};
    };

    if (!exposedUnits.empty()) {
        if (auto best = GetHighValueExposedUnit(exposedUnits, config)) return unit(best, "HighValueUnit");
        if (Happens(GetBottomChunkPriority(profile, config))) return isSkilled ? bottom() : weakOrBottom();
        float leftmost = std::ranges::min(exposedUnits, {}, [](auto& agent) { return agent->Place().Position().x; })
                             ->Place()
                             .Position()
                             .x;
        // Those far behind are reached by bringing down what they stand on.
        if (isWinning && leftmost - Middle(castle.GetMinMaxX()) < config.leftSideThreshold)
            return {GetSpecialChunkTarget(castle), "SpecialChunks"};
        return unit(SelectExposedUnit(exposedUnits, profile), "ExposedUnit");
    }

    switch (ResolveCastleShotPreference(firingUnitData)) {
        case CastleShotType::NoPreference:
            break;
        case CastleShotType::BottomPart:
            return bottom();
        case CastleShotType::TopPart:
            return {GetTopCastleTarget(castle), "TopCastle"};
        case CastleShotType::FrontCenter:
            return {GetFrontCenterCastleTarget(castle), "FrontCenter"};
        case CastleShotType::DeepInside:
            if (auto inside = GetDeepInsideCastleTarget(castle)) return {*inside, "DeepInside"};
            return {GetRandomCastleTarget(castle), "DeepInsideFailed"};
    }
    if (!isWinning) return {GetRandomCastleTarget(castle), "RandomCastle"};
    if (isSkilled) return bottom();
    if (Happens(config.winningBotRightSideChunkChance))
        if (auto right = TryGetRightSideNonSpecialChunk(castle)) return {Above(*right, 0.5f), "RightSideChunk"};
    return weakOrBottom();
}

Vec3 HumanLikeAimController::SelectTarget(const Profile* profile, const Units& exposedUnits) {
    return SelectTargetAdvanced(profile, exposedUnits, HumanLikeConfig::Instance(), nullptr).position;
}

float HumanLikeAimController::GetBottomChunkPriority(const Profile* profile, const HumanLikeConfig& config) {
    if (!profile) return 0;
    return profile->IsWinning() ? config.hardBotBottomChunkPriority : config.easyBotBottomChunkPriority;
}

Ref<Agent> HumanLikeAimController::GetHighValueExposedUnit(const Units& exposedUnits, const HumanLikeConfig& config) {
    for (const auto& agent : exposedUnits)
        if (agent->unitData && agent->unitData->unitKillingPriorityWeight >= config.highValueUnitThreshold)
            return agent;
    return nullptr;
}

Ref<Agent> HumanLikeAimController::SelectExposedUnit(const Units& exposedUnits, const Profile* profile) {
    if (profile && !profile->IsWinning()) return GetRandom(exposedUnits);
    auto worth = [](const Ref<Agent>& agent) {
        auto& data = agent->unitData;
        return std::pair(data ? data->unitKillingPriorityWeight : 0,
                         data && data->projectileData ? data->projectileData->damage : 0);
    };
    return *std::ranges::max_element(exposedUnits, {}, worth);
}

CastleShotType HumanLikeAimController::ResolveCastleShotPreference(const UnitData* unitData) {
    if (!unitData || unitData->castleShotPreferenceStrength <= 0 || unitData->castleShotPreferences.empty())
        return CastleShotType::NoPreference;
    if (!Happens(float(unitData->castleShotPreferenceStrength) / 10)) return CastleShotType::NoPreference;
    auto preferences = unitData->castleShotPreferences;
    std::erase_if(preferences, [](auto& entry) {
        return entry.shotType == CastleShotType::NoPreference || entry.selectionWeight <= 0;
    });
    if (preferences.empty()) return CastleShotType::NoPreference;
    std::vector<float> weights;
    for (auto& entry : preferences) weights.push_back(float(entry.selectionWeight));
    return preferences[Random::Weighted(weights)].shotType;
}

bool HumanLikeAimController::IsWallAt(Vec2 point) {
    constexpr float touch = 0.05f;
    constexpr LayerMask castle = Layers::Mask({Layers::PlayerCastle});
    return std::ranges::any_of(Physics::AllInCircle(point, touch, castle), [](const Ref<Collider>& part) {
        auto piece = part->Object()->GetInParents<CastleDesctructable>();
        return piece && piece->IsStanding();
    });
}

bool HumanLikeAimController::IsBlockValid(Vec2 point, const char* blockType) {
    BlockSamplingLog log{.blockType = blockType, .position = point, .timestamp = float(Time::Now())};
    for (auto& touch : log.hits) {
        touch.at = point;
        if (&touch != &log.hits.front()) {
            float angle = Random::Range(0.f, 2 * Pi), distance = Random::Range(0.3f, 1.f);
            touch.at += Vec2(std::cos(angle), std::sin(angle)) * distance;
        }
        touch.isHit = IsWallAt(touch.at);
        log.hitCount += touch.isHit;
    }
    log.isValid = log.hitCount >= 2;
    Remember(log);
    return log.isValid;
}

void HumanLikeAimController::Remember(const BlockSamplingLog& log) {
    constexpr size_t most = 20;
    if (HumanLikeBotDebugLogger::IsListening())
        HumanLikeBotDebugLogger::LogDecision(
            currentRound, "feels for a block",
            Format("{0} at ({1:F1}, {2:F1})", log.blockType, log.position.x, log.position.y), "",
            Format("{0} of {1} touches meet a wall", log.hitCount, log.hits.size()));
    if (blockSamplingLogs->size() >= most) blockSamplingLogs->erase(blockSamplingLogs->begin());
    blockSamplingLogs->push_back(log);
}

std::vector<Vec3> HumanLikeAimController::GetBottomChunkPositions(const CastleManager& castle) {
    auto positions = Positions(castle.bottomChunkTransforms);
    std::ranges::stable_sort(positions, std::greater(), &Vec3::x);
    return positions;
}

Vec3 HumanLikeAimController::GetBottomChunkTarget(CastleManager& castle, const Profile* profile) {
    bool isWinning = profile && profile->IsWinning();
    auto bottom = GetBottomChunkPositions(castle);
    if (isWinning && !bottom.empty()) {
        if (auto standing = LowestStanding(castle)) return *standing;
        if (auto piece = MiddleOfStandingPiece(castle)) return *piece;
        return Above(bottom.back(), 0.5f);
    }
    float x = Within(castle.GetMinMaxX(), Random::Range(isWinning ? 0.5f : 0.1f, 0.9f));
    return {x, castle.GetMinMaxY().x + Random::Range(0.f, 0.5f)};
}

Vec3 HumanLikeAimController::GetSpecialChunkTarget(CastleManager& castle) {
    if (auto standing = LowestStanding(castle)) return *standing;
    auto bottom = GetBottomChunkPositions(castle);
    if (!bottom.empty()) return Above(bottom.back(), 0.5f);
    float x = Within(castle.GetMinMaxX(), Random::Range(0.5f, 0.9f));
    return {x, castle.GetMinMaxY().x + Random::Range(0.f, 1.f)};
}

std::optional<Vec3> HumanLikeAimController::TryGetUnderLeveledBlock(CastleManager& castle) {
    struct Block {
        int row, column;
        float order;
    };
    auto grid = HumanLikeCastleBuilder::GetPlayerCastleGrid();
    int sum = 0, count = 0, first = int(grid[0].size()), last = 0;
    for (int level : grid[0])
        if (level > 0) sum += level, ++count;
    for (const auto& row : grid)
        for (int column = 0; column < int(row.size()); ++column)
            if (row[size_t(column)] > 0) first = std::min(first, column), last = std::max(last, column);
    if (count == 0 || last <= first) return {};

    std::vector<Block> weak;
    for (int row = 1; row <= std::min(2, int(grid.size()) - 1); ++row)
        for (int column = first; column <= last; ++column) {
            int level = grid[size_t(row)][size_t(column)];
            if (level > 0 && float(level) < float(sum) / float(count)) weak.push_back({row, column, Random::Value()});
        }
    std::ranges::sort(weak, {}, [](const Block& block) { return std::pair(block.row, block.order); });

    constexpr float rows = 4;  // that a usual castle has
    for (const Block& block : weak) {
        if (destroyedBlocks.contains({block.row, block.column})) continue;
        Vec2 place(Within(castle.GetMinMaxX(), float(block.column - first) / float(last - first)),
                   Within(castle.GetMinMaxY(), (float(block.row) + 0.5f) / rows));
        if (IsBlockValid(place, "UnderLeveledBlock")) return place;
        destroyedBlocks.insert({block.row, block.column});
    }
    return {};
}

Vec3 HumanLikeAimController::GetUnderLeveledBlockTarget(CastleManager& castle, const Profile* profile) {
    if (auto block = TryGetUnderLeveledBlock(castle)) return *block;
    constexpr float rows = 4;  // that a usual castle has
    const Vec2 height = castle.GetMinMaxY();
    const float x = Within(castle.GetMinMaxX(), Random::Range(0.2f, profile && profile->IsWinning() ? 0.5f : 0.8f));
    const float row = Happens(0.7f) ? 1 : 2;
    return {x, Within(height, (row + Random::Range(0.f, 0.3f)) / rows)};
}

std::optional<Vec3> HumanLikeAimController::TryGetRightSideNonSpecialChunk(CastleManager& castle) {
    auto lowest = LowestStanding(castle);
    if (!lowest) return {};
    constexpr float columnWidth = 1.5f;
    float above = castle.GetMinMaxY().x + 1.5f;
    auto chunks = Positions(castle.chunkTransforms);
    std::erase_if(chunks, [&](Vec3 place) {
        return place.y < above || place.x < lowest->x - 0.75f || place.x > lowest->x + 2.25f;
    });
    std::ranges::sort(chunks, {}, [](Vec3 place) { return std::pair(-Round(place.x / columnWidth), place.y); });
    auto standing = std::ranges::find_if(chunks, [](Vec3 place) { return IsBlockValid(place.XY(), "RightSideChunk"); });
    if (standing == chunks.end()) return {};
    return *standing;
}

Vec3 HumanLikeAimController::GetTopCastleTarget(CastleManager& castle) {
    float middle = Middle(castle.GetMinMaxX());
    auto chunks = StandingOf(castle);
    if (chunks.empty()) return {middle, castle.GetMinMaxY().y + 1};
    float top = std::ranges::max(chunks, {}, &Vec3::y).y;
    std::erase_if(chunks, [=](Vec3 place) { return place.y < top - 1; });
    return Above(std::ranges::min(chunks, {}, [=](Vec3 place) { return std::abs(place.x - middle); }), 1.5f);
}

std::optional<Vec3> HumanLikeAimController::GetDeepInsideCastleTarget(CastleManager& castle) {
    Vec2 range = castle.GetMinMaxX();
    if (range.y - range.x < 2) return {};
    bool isOpen = std::ranges::any_of(castle.chunkTransforms, [&](auto& chunk) {
        if (!chunk) return false;
        Vec2 place = chunk->transform.Position().XY();
        return place.x >= Within(range, 0.75f) && !IsWallAt(place);
    });
    auto inside = StandingOf(castle);
    std::erase_if(inside, [&](Vec3 place) { return place.x < Within(range, 0.3f) || place.x > Within(range, 0.7f); });
    if (!isOpen || inside.empty()) return {};
    std::ranges::sort(inside, {}, &Vec3::y);
    return Above(AnyOf(inside, std::max(size_t(1), inside.size() / 2)), 0.3f);
}

Vec3 HumanLikeAimController::GetRandomCastleTarget(CastleManager& castle) {
    auto chunks = Positions(castle.chunkTransforms);
    if (chunks.empty()) return {Middle(castle.GetMinMaxX()), Middle(castle.GetMinMaxY())};
    Vec3 chosen = AnyOf(chunks, chunks.size());
    for (int tries = 0; tries < 5 && !IsBlockValid(chosen.XY(), "RandomCastle"); ++tries)
        chosen = AnyOf(chunks, chunks.size());
    return chosen;
}

Vec3 HumanLikeAimController::GetFrontCenterCastleTarget(CastleManager& castle) {
    Vec2 height = castle.GetMinMaxY();
    Vec3 middle(Middle(castle.GetMinMaxX()), Within(height, Random::Range(0.3f, 0.6f)));
    auto chunks = StandingOf(castle);
    std::erase_if(chunks, [&](Vec3 place) {
        return std::abs(place.x - middle.x) > 0.3f * (height.y - height.x) || place.y < Within(height, 0.2f) ||
               place.y > Within(height, 0.7f);
    });
    if (chunks.empty()) return middle;
    return Above(std::ranges::min(chunks, {}, [=](Vec3 place) { return Distance(place, middle); }), 0.3f);
}

}  // namespace Ravelok::HumanLikeBots
