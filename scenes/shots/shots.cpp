#include "scenes/shots/shots.h"

#include "engine/physics/physics.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile_damage_show_controller.h"
#include "field/combat/projectile_indicator.h"
#include "field/combat/shots/kinds.h"
#include "scenes/menu/layers.h"
#include "scenes/shots/aim.h"
#include "scenes/shots/hints.h"
#include "scenes/shots/light_shots.h"
#include "scenes/shots/power_ups.h"
#include "scenes/shots/projectiles.h"
#include "scenes/shots/releases.h"
#include "ui/panel_controller.h"

namespace {

constexpr int onTheWalls = 1;

std::shared_ptr<Material> Glowing(Color color) {
    auto material = Material::Of("Shots/Boost");
    material->SetColor("_Glow", color);
    return material;
}

Ref<SceneObject> MakeSoot(Ref<SceneObject> parent) {
    auto soot = SceneObject::Create("Soot", parent);
    auto mark = soot->Add<ProjectileIndicator>();
    mark->soot = soot->Add<MeshRenderer>();
    mark->soot->order = onTheWalls;
    return soot;
}

}  // namespace

void AddShots(Ref<SceneObject> controllers) {
    // They sleep here until they are copied.
    auto templates = SceneObject::Create("Projectiles", controllers);
    templates->SetActive(false);
    for (const auto& [name, data] : ProjectileData::All()) data->gObject = MakeProjectile(*data, templates);
    Shots::CheckNames();

    constexpr auto sleeping = SceneObject::Inactive::Included;
    auto controller = controllers->GetInChildren<ProjectileController>(sleeping);
    controller->adrenalinBuffProjectileMaterial = Material::Of("Units/Adrenalin");
    controller->damageBuffProjectileMaterial = Glowing(Color::Hex(0xFF3B3B));
    controller->explosionBuffProjectileMaterial = Glowing(Color::Hex(0xFFD23C));
    AddAim(*controller);
    AddBeams(*controller, templates);
    auto strikes = SceneObject::Create("Power-ups", controllers)->Add<PowerUpsController>();
    AddReleases(*controller, *strikes, templates);
    AddFlames(controllers, templates);
    AddPowerUps(*strikes, templates);
    // Flowers stop nothing.
    for (int layer : {Layers::Props, Layers::Debris, Layers::Projectile})
        Physics::World().SetLayersCollide(Layers::Projectile, layer, false);
    auto panels = controllers->GetInChildren<PanelController>(sleeping);
    if (panels && panels->canvas) AddShotHints(On(controllers, MenuLayer::Aiming));
    controllers->GetInChildren<ProjectileDamageShowController>(sleeping)->damageIndicator = MakeSoot(templates);
}
