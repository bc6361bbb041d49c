#include "player/catalogue/projectile_castle_part_controller.h"

float ProjectileCastlePartController::GetExplosionFactor(int castlePartLevel) {
    constexpr float factors[] = {1.05f, 0.95f, 0.85f, 0.75f, 0.65f, 0.55f, 0.45f, 0.35f, 0.32f, 0.3f};
    return factors[std::clamp(castlePartLevel, 0, 9)];
}
