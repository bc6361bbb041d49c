/*
 * Builds the unit templates of the catalogue and the objects that battle and menu need around
 * them. For each catalogue entry it makes a figure, adds what two special cards need, and hands
 * its agent the shared templates for tombstone, trail and boost material. The holder then gets the
 * effects that belong to no single unit. Everything starts from AddUnits, which expects a holder
 * somewhere below the controllers it is given.
 */
#include "scenes/units/units.h"

#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/physics.h"
#include "field/battle/hud/shots_left_panel.h"
#include "field/battle/roster/click_detection_2d.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/battle/roster/vampire_unit.h"
#include "field/combat/shots/flamethrower.h"
#include "field/combat/units/agent.h"
#include "field/combat/update_based_infinite_rotator.h"
#include "home/progression/cards/unit_showroom.h"
#include "player/catalogue/units_holder.h"
#include "scenes/kit/upgrade_flash.h"
#include "scenes/units/unit_figure.h"
#include "ui/motion/pop_in_on_enable.h"

namespace {

Ref<SceneObject> MakeTombstone() {
    auto tombstone = SceneObject::CreateTemplate("Tombstone");
    tombstone->Add<SpriteRenderer>()->SetSprite(Sprite::Find("units/tombstone"));
    return tombstone;
}

// Nobody bleeds here: what flies is paint.
Ref<SceneObject> MakeTrail() {
    auto trail = SceneObject::CreateTemplate("Trail");
    auto particles = trail->Add<ParticleSystem>();
    // A rate of 26 over a duration of 1.6 gives about 41 dots. Each shrinks from full size to
    // nothing over its life, so none vanishes abruptly.
    particles->emitter = {.picture = "effects/dot",
                          .duration = 1.6f,
                          .rate = 26,
                          .life = {0.35f, 0.7f},
                          .size = {0.1f, 0.24f},
                          .tintFrom = Color::Hex(0xFF4B4B),
                          .tintTo = Color::Hex(0xC92F4E),
                          .gravity = 4,
                          .sizeOverLife = Curve::Linear(0, 1, 1, 0)};
    trail->Add<ParticleRenderer>()->order = 15;
    return trail;
}

// Three stars circle over the head.
Ref<SceneObject> MakeConfusion() {
    auto confusion = SceneObject::CreateTemplate("Confusion");
    auto ring = SceneObject::Create("Ring", confusion);
    ring->transform.SetLocalPosition({0, 1.05f});
    // The ring is flattened and the wheel turns inside it, so the stars run along a level ellipse,
    // as if the circle were seen from the side. Were the wheel itself flattened, the ellipse would
    // tumble around with them.
    ring->transform.SetLocalScale({1, 0.4f, 1});
    auto wheel = SceneObject::Create("Wheel", ring);
    wheel->Add<UpdateBasedInfiniteRotator>()->secondsPerRotation = 1.2f;
    for (float angle : {90.f, 210.f, 330.f}) {
        auto star = SceneObject::Create("Star", wheel)->Add<SpriteRenderer>();
        star->SetSprite(Sprite::Find("effects/star"));
        star->SetColor(Color::Hex(0xFFD95C));
        star->order = 12;
        // The angles lie 120 degrees apart, which spaces the stars evenly at a radius of 0.5. The
        // one at 90 degrees starts at (0, 0.5) on the wheel, which the ring flattens to a height
        // of 0.2 above its centre.
        star->Place().SetLocalPosition(Quaternion::AboutZ(angle) * Vec3{0.5f, 0});
        star->Place().SetLocalScale(Vec3::One() * 0.8f);
    }
    return confusion;
}

// How many shots a unit has left, over its head.
Ref<SceneObject> MakeShotsBadge() {
    auto root = SceneObject::CreateTemplate("Shots left");
    root->Add<UiRect>()->SetSize({90, 90});
    root->Add<Canvas>()->space = Canvas::Space::World;
    root->transform.SetLocalPosition({0, 2.7f});
    // The canvas is measured in interface units but stands in the world: 90 units times 0.009 make
    // a badge 0.81 wide.
    root->transform.SetLocalScale(Vec3::One() * 0.009f);

    Ui badge(root);
    auto panel = badge.Add<ShotsLeftPanel>();
    badge.Picture("ui/knob").Size(90, 90).Colour(Palette::Ink).Untouchable();
    // It lies over the dark disc of 90, added before it, and leaves a rim of 8 units around it.
    // Being filled round, it can show a part of the whole.
    auto circle = badge.Picture("ui/knob").Size(74, 74).Untouchable();
    circle->SetMode(ImageView::Mode::FilledRound);
    panel->shotsLeftCircle = circle;
    panel->shotsLeftColors = Gradient({{0, Palette::Danger}, {0.5f, Palette::Coins}, {1, Palette::Go}});
    panel->shotsLeftText = badge.Text("3", 54).Size(90, 70).Untouchable();
    // Empty and hidden at first. The panel receives both the text and its object, one to write to
    // and one to show.
    auto gained = badge.Text("", 54).At(0, 80).Size(140, 70).Colour(Palette::Go).Untouchable().Hidden();
    gained.Add<PopInOnEnable>();
    panel->gainedShotsText = gained;
    panel->gainShotsGO = gained.Object();
    panel->gainShotsParticle = AddSparks(badge, 12);
    return root;
}

// Flames leave it where the weapon turns, behind a short burst of fire.
void AddFlamethrower(Agent& agent) {
    // The gun parent must already exist, so this can run only on a figure that has been made. What
    // is added becomes part of that template.
    auto object = SceneObject::Create("Flamethrower", agent.gunParent);
    agent.flamethrower = object->Add<Flamethrower>();
    auto muzzle = SceneObject::Create("Muzzle", object);
    auto fire = muzzle->Add<ParticleSystem>();
    // A flame lives 0.12 to 0.25 at a speed of 3 to 6, so it gets between 0.36 and 1.5 units far.
    // It grows from 0.4 of its size to the whole, which widens the jet away from the muzzle.
    fire->emitter = {.picture = "effects/flame",
                     .isLooping = true,
                     .rate = 60,
                     .spread = 14,
                     .life = {0.12f, 0.25f},
                     .speed = {3, 6},
                     .size = {0.25f, 0.5f},
                     .tintFrom = Color::Hex(0xFFD23C),
                     .tintTo = Color::Hex(0xFF6A2E),
                     .sizeOverLife = Curve::Linear(0, 0.4f, 1, 1)};
    muzzle->Add<ParticleRenderer>()->order = 45;
    agent.flamethrower->flameParticle = muzzle;
}

}  // namespace

// The loop at the end sets Debris against all 32 layers, its own included, so pieces also pass
// through one another.
void AddUnits(Ref<SceneObject> controllers) {
    // Inactive objects are searched too, since the holder may be switched off while the scene is
    // built.
    auto holder = controllers->GetInChildren<UnitsHolder>(SceneObject::Inactive::Included);
    // Made once, before the loop: all units refer to the same two templates, so a change to one
    // shows for every unit.
    auto tombstone = MakeTombstone(), trail = MakeTrail();
    auto adrenalin = Material::Of("Units/Adrenalin");
    for (auto& data : holder->units) {
        // This must come first in the loop, as all that follows is added to the new template or
        // set on its agent.
        data->unitPrefab = MakeUnit(data->figure);
        if (data->cardID == "Vampire") data->unitPrefab->Add<VampireUnit>();
        if (data->cardID == "Pyro") AddFlamethrower(*data->unitPrefab->Get<Agent>());
        auto agent = data->unitPrefab->Get<Agent>();
        agent->tombStonePrefab = tombstone;
        agent->bloodTrailPrefab = trail;
        agent->adrenailBoostMaterial = adrenalin;
    }
    holder->confusionParticles = MakeConfusion();
    holder->shotsLeftPanel = MakeShotsBadge();
    auto showroom = SceneObject::Create("Units of the menu")->Add<UnitShowroom>();
    showroom->Place().SetPosition({-500, 499.55f});

    SceneObject::Create("MVP", controllers)->Add<MVPTracker>();
    SceneObject::Create("Taps on units", controllers)->Add<ClickDetection2D>()->clickableLayers =
        Layers::Mask({Layers::Player});
    // Pieces of a unit come to rest on the ground, and fly through all else.
    for (int layer = 0; layer < 32; ++layer)
        Physics::World().SetLayersCollide(Layers::Debris, layer, layer == Layers::Ground);
}
