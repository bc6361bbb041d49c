#include "field/combat/blasts.h"

#include "core/game_settings.h"
#include "engine/destructible/destructible_sprite.h"
#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/helper_items_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/castle/castle_bottom.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/castle_upgrade_data.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/projectile_damage_show_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/projectile_castle_part_controller.h"
#include "player/catalogue/projectile_data.h"

Ref<CastleManager> Blasts::CastleOf(PlayingSide side) {
    auto battle = BattleController::Instance();
    return battle && side != PlayingSide::None ? battle->castles[size_t(side)] : nullptr;
}

Ref<CastleSway> Blasts::SwayOf(PlayingSide side) {
    auto castle = CastleOf(side);
    return castle ? castle->GetInParents<CastleSway>() : nullptr;
}

LayerMask Blasts::SideMask(PlayingSide side) {
    const bool isPlayer = side == PlayingSide::Player;
    return Layers::Mask({isPlayer ? Layers::PlayerCastle : Layers::EnemyCastle,
                         isPlayer ? Layers::Player : Layers::Enemy, Layers::Ground});
}

LayerMask Blasts::TargetsOf(PlayingSide shooter) {
    return SideMask(OpponentOf(shooter)) | Layers::Mask({Layers::ProjectileDestroy});
}

bool Blasts::IsOfCastle(const Collider& hit) {
    return hit.Object()->layer != Layers::Default && hit.Object()->layer != Layers::Ground;
}

int Blasts::MarkedLevelAt(Vec2 at, float reach) {
    int level = -1;
    float nearest = Physics::Unlimited;
    for (const auto& mark : Physics::AllInCircle(at, reach, Layers::Mask({Layers::CastleUpgradeData}))) {
        auto part = mark->Get<CastleUpgradeData>();
        const float distance = Distance(mark->Place().Position().XY(), at);
        if (!part || distance >= nearest) continue;
        nearest = distance;
        level = part->index;
    }
    return level;
}

int Blasts::PartLevelAt(Vec2 at, float reach, PlayingSide shooter) {
    if (const int level = MarkedLevelAt(at, reach); level >= 0) return level;
    auto castle = CastleOf(OpponentOf(shooter));
    return castle && castle->castleMaker ? castle->castleMaker->GetBottomPartAverageUpgradeLevel() : 0;
}

float Blasts::PartFactorAt(Vec2 at, float reach, PlayingSide shooter) {
    auto castle = CastleOf(OpponentOf(shooter));
    const int marked = MarkedLevelAt(at, reach);
    if (marked < 0 && (!castle || !castle->castleMaker)) return 1;
    return ProjectileCastlePartController::GetExplosionFactor(
        marked >= 0 ? marked : castle->castleMaker->GetBottomPartAverageUpgradeLevel());
}

float Blasts::ClassicBotFactor(PlayingSide shooter) {
    const auto settings = Ravelok::BotConfig::GetConfig();
    if (shooter != PlayingSide::Enemy || settings->humanLikeBots) return 1;
    float factor = 1;
    if (settings->advancedBots) {
        if (auto bot = BotController::Instance()) factor = bot->ExplosionDistanceFakeFactor();
    } else if (auto opponents = WinLoseController::Instance()) {
        const auto strength = float(opponents->currentBotIndex);
        if (strength >= 8) factor = std::clamp(Remap(strength, 8, 11, 1.1f, 1.5f), 1.1f, 1.5f);
        if (strength <= 4) factor = std::clamp(Remap(strength, 0, 4, 0.75f, 0.9f), 0.75f, 0.9f);
    }
    auto arenas = ArenaProgressionController::Instance();
    return arenas && arenas->GetCurrentArenaIndex() == 0 ? factor * 0.85f : factor;
}

bool Blasts::Cut(const Collider& hit, const std::shared_ptr<const Image>& shape, Vec2 at, float size, float angle) {
    auto walls = hit.GetInParents<DestructibleSprite>();
    if (walls) walls->Press(shape, at, {size, size}, angle);
    return bool(walls);
}

void Blasts::LeaveSoot(Vec2 at, float radius, PlayingSide shooter) {
    if (auto marks = ProjectileDamageShowController::Instance()) marks->SpawnIndicator(at, radius, shooter);
}

void Blasts::ShowExplosion(const ProjectileData& data, Vec2 at) {
    if (data.particleType != ParticleEnums::none) {
        if (auto particles = ParticlesController::Instance()) particles->PlayParticle(data.particleType, at);
    } else if (auto particles = ProjectilesParticlesController::Instance()) {
        particles->PlayParticle(data.projectileParticleType, at);
    }
}

// So that the first blast of a battle shows at once.
void Blasts::Preload(const ProjectileData& data) {
    if (auto particles = ProjectilesParticlesController::Instance())
        particles->PreloadParticleAsync(data.projectileParticleType);
    if (auto particles = ParticlesController::Instance(); particles && data.particleType != ParticleEnums::none)
        particles->PreloadParticleAsync(data.particleType);
}

void Blasts::HitCastleBottom(const Collider& bottom, PlayingSide shooter, bool canFlash, float multiplier) {
    const PlayingSide side = OpponentOf(shooter);
    GlobalEvents::onBottomPartHit(side, multiplier);
    auto castle = CastleOf(side);
    if (!canFlash || !castle) return;
    const bool hasHelpers = std::ranges::any_of(castle->general_helperItems, [](auto& item) { return bool(item); });
    if (auto base = bottom.GetInParents<CastleBottom>(); base && hasHelpers) base->FlashRed(0.08f, 0.03f, 0.12f, 1);
}
