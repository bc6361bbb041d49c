#include "devtools/developer_keys.h"

#include "devtools/debug_controller.h"
#include "devtools/terrain_deformer.h"
#include "devtools/testing_grounds/testing_grounds_panel.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "engine/ui/input_field.h"
#include "field/battlefield/cratered_ground.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/procedural_terrain_generation.h"
#include "field/combat/blasts.h"
#include "home/shell/currency_particle_panel.h"
#include "player/career/game_controller.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "sdk/ads/iaa.h"
#include "ui/panel_controller.h"

using Mistvale::IAA::IAA;

void DeveloperKeys::OnFrame() {
    if (InputField::Focused()) return;
    const bool isInMenu = GameController::Instance()->gameSection == GameSection::mainMenu;
    if (Input::IsPressed(Key('C')) && isInMenu) cheats->OpenCheatsPanel();
    if (Input::IsPressed(Key('T')) && isInMenu) testingGrounds->Open();
    if (Input::IsPressed(Key('R'))) GrantReward();
    if (Input::IsPressed(Key('S'))) cheats->ToggleSpeedUp();
    if (Input::IsPressed(Key('V'))) *IAA::IsDebugging = !*IAA::IsDebugging;
    if (auto camera = Camera::Main(); camera && Input::IsPressed(Key('B')))
        Blast(camera->ScreenToWorld(Input::Pointer()));
    if (auto camera = Camera::Main(); camera && Input::IsPressed(Key('E')))
        CarveValley(camera->ScreenToWorld(Input::Pointer()));
    if (Input::IsPressed(Key('D')))
        if (auto seeds = SceneObject::Find<ProceduralTerrainGeneration>()) seeds->DropCurrentSeed();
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

void DeveloperKeys::CarveValley(Vec2 at) {
    Ref<SceneObject> map = MapController::Instance()->ActiveMap();
    if (!map) return;
    Ref<SceneObject> line = map->Child(0);
    auto deformer = line->Get<TerrainDeformer>();
    if (!deformer) {
        deformer = line->Add<TerrainDeformer>();
        deformer->curveTweaker = line->Get<CurveTweaker>();
        if (auto ground = map->Get<CrateredGround>(); ground && !ground->explosionDecals.empty())
            deformer->decalPrefab = ground->explosionDecals.front();
    }
    deformer->Blast(at);
}
