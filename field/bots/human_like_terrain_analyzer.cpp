#include "field/bots/human_like_terrain_analyzer.h"

#include <cmath>

#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_config.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_movement.h"

namespace Ravelok::HumanLikeBots {

float HumanLikeTerrainAnalyzer::GetTerrainHeight(float worldX) const {
    float height = 0;
    auto map = MapController::Instance();
    return map && map->TryGetTerrainYAtX(worldX, height) ? height : -10;
}

float HumanLikeTerrainAnalyzer::EvaluateTerrainAdvantage(Vec3 position, bool isEnemySide) const {
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    float here = GetTerrainHeight(position.x), advantage = 0;
    for (float step = 1; step <= config.terrainCheckDistance; ++step) {
        float rise = GetTerrainHeight(position.x + (isEnemySide ? step : -step)) - here;
        if (rise >= config.minHillHeightAdvantage) advantage += rise * (1 - step / config.terrainCheckDistance);
    }
    return advantage;
}

bool HumanLikeTerrainAnalyzer::WouldHaveHillCover(Vec3 position, bool isEnemySide) const {
    return EvaluateTerrainAdvantage(position, isEnemySide) >= HumanLikeConfig::Instance().minHillHeightAdvantage;
}

float HumanLikeTerrainAnalyzer::GetPositionScore(Vec3 position, bool isEnemySide, float healthPercent) const {
    return (2 - healthPercent) * EvaluateTerrainAdvantage(position, isEnemySide);
}

float HumanLikeTerrainAnalyzer::FindClosestHillPosition(float startX, float maxX) const {
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    float wanted = GetTerrainHeight(startX) + config.minHillHeightAdvantage;
    for (float x = startX + 1; x <= std::min(maxX, startX + 2 * config.terrainCheckDistance); ++x)
        if (GetTerrainHeight(x) >= wanted) return x;
    return 0;
}

float HumanLikeTerrainAnalyzer::GetTerrainAwarenessChance(const HumanLikeBotProfile* profile,
                                                          const HumanLikeConfig& config) {
    if (!profile) return 0;
    return profile->IsWinning() ? config.hardBotTerrainAwarenessChance : config.easyBotTerrainAwarenessChance;
}

int HumanLikeTerrainAnalyzer::GetTerrainAwareMovementDirection(Vec3 currentPosition, float maxMoveDistance,
                                                               bool isEnemySide) const {
    auto controller = HumanLikeBotController::Instance();
    auto profile = controller ? controller->currentProfile : nullptr;
    if (GetTerrainAwarenessChance(profile.get(), HumanLikeConfig::Instance()) < Random::Value()) return 0;
    auto controls = CastleMoveControls::Instance();
    if (!controls || controls->fuelAmount <= 0.1f) return 0;

    auto battle = BattleController::Instance();
    auto mover = battle ? battle->castleMovers[1] : nullptr;
    auto castle = battle ? battle->castles[1] : nullptr;
    bool canLeft = mover && mover->canMoveLeft, canRight = !mover || mover->canMoveRight;
    auto map = MapController::Instance();
    float end = map && map->rightBound ? map->rightBound->transform.Position().x : INFINITY;
    float edge = castle ? castle->GetMinMaxX().y : currentPosition.x;
    bool hasRoom = canRight && end > edge + maxMoveDistance;

    float hill = FindClosestHillPosition(currentPosition.x, end);
    if (hill > 0) return hasRoom && hill - currentPosition.x > 1 ? 1 : 0;
    auto advantageAt = [&](float way) { return EvaluateTerrainAdvantage(currentPosition + Vec3(way, 0), isEnemySide); };
    float here = advantageAt(0);
    float right = hasRoom ? advantageAt(maxMoveDistance) : 0, left = canLeft ? advantageAt(-maxMoveDistance) : 0;
    if (right > here && right >= left) return 1;
    return left > here ? -1 : 0;
}

}  // namespace Ravelok::HumanLikeBots
