#include "devtools/developer_keys.h"

#include <cstdlib>

#include "battle/roster/units_holder.h"
#include "battlefield/cratered_ground.h"
#include "combat/blasts.h"
#include "combat/projectile_data.h"
#include "core/economy/currency_controller.h"
#include "devtools/debug_controller.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "sdk/ads/iaa.h"
#include "ui/panel_controller.h"
#include "ui/shell/currency_particle_panel.h"

using Mistvale::IAA::IAA;

bool DeveloperKeys::AreWanted() { return std::getenv("CASTLES_DEVELOPER") != nullptr; }

void DeveloperKeys::OnFrame() {
    if (Input::IsPressed(Key('R'))) GrantReward();
    if (Input::IsPressed(Key('S'))) DebugController::ToggleSpeedUp();
    if (Input::IsPressed(Key('V'))) IAA::IsDebugging = !IAA::IsDebugging;
    if (auto camera = Camera::Main(); camera && Input::IsPressed(Key('B')))
        Blast(camera->ScreenToWorld(Input::Pointer()));
}

void DeveloperKeys::GrantReward() {
    constexpr const char* id = "developer";
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 100, PlacementType::None, true, id);
    auto flights = PanelController::Instance()->GetPanel<CurrencyParticlePanel>();
    flights->PlayParticle(CurrencyType::Coin, flights->Place().Position(), id);
}

void DeveloperKeys::Blast(Vec2 at) {
    constexpr float radius = 1.2f;
    const ProjectileData& shot = *UnitsHolder::Instance()->units.front()->projectileData;
    Blasts::ShowExplosion(shot, at);
    for (const auto& hit :
         Physics::AllInCircle(at, radius, Layers::Mask({Layers::PlayerCastle, Layers::EnemyCastle, Layers::Ground}))) {
        Blasts::Cut(*hit, shot.desShape, at, 2 * radius, Random::Range(0.f, 360.f));
        if (auto ground = hit->GetInParents<CrateredGround>()) ground->ProjectileTerrainHit(at, radius);
    }
}
