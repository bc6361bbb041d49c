/*
 * Assembles gates, crates and ground strips as template objects under one parent and hands them to
 * the PowerUpsController, together with the rules on which may appear together. AddGate and
 * AddCrate build the part that gets struck. For the middle of the field, MakeMiddle supplies the
 * surrounding object with a PowerUpController and an explanatory text. A strip instead refers to a
 * portal template, which is either a permanent gate or a boost ring. The crates for towers are
 * bare, without controller or text.
 */
#include "scenes/shots/power_ups.h"

#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/circle_collider.h"
#include "engine/physics/rigid_body.h"
#include "field/combat/power_ups/boost_power_up.h"
#include "field/combat/power_ups/ground_boost_power_up.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/power_ups/power_up_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "scenes/kit/ui.h"

namespace {

// Base of the drawing order. From back to front: strip glow 28, posts and sign boards 29, frames,
// closed crates and rings 30, planks 31, crate icons 32, sparkles 33, texts 36.
constexpr int inFrontOfCastles = 30;

Ref<SceneObject> Add(const char* name, Ref<SceneObject> parent, Vec2 at = {}) {
    auto object = SceneObject::Create(name, parent);
    object->transform.SetLocalPosition(at);
    return object;
}

// The sprite is named without its folder, which is added here. That lets callers use one short
// string such as "boost_damage" both as an object's name and as its picture.
Ref<SpriteRenderer> AddPicture(const char* name, Ref<SceneObject> parent, const char* sprite, int order, Vec2 at = {},
                               float scale = 1) {
    auto picture = Add(name, parent, at)->Add<SpriteRenderer>();
    picture->SetSprite(Sprite::Find(std::string("projectiles/") + sprite));
    picture->order = order;
    picture->Place().SetLocalScale(Vec3::One() * scale);
    return picture;
}

// Letters that stand in the world.
Ref<Label> AddText(Ref<SceneObject> parent, const std::string& text, Vec2 at, float size, Color color) {
    auto object = Add("Text", parent, at);
    // The canvas is laid out in 600 by 120 units and then shrunk by 0.01, so it covers 6 by 1.2
    // units of the world. A font size of 96 thus comes to roughly 0.96 units.
    object->Add<UiRect>()->SetSize({600, 120});
    auto canvas = object->Add<Canvas>();
    canvas->space = Canvas::Space::World;
    canvas->order = inFrontOfCastles + 6;
    object->transform.SetLocalPosition(at);
    object->transform.SetLocalScale(Vec3::One() * 0.01f);
    // The label becomes a child of the canvas object. Whoever wants to move the text later must
    // move the label's parent, as MakeDoubleGate and MakeCrate do.
    auto label = Ui(object).Text(text, size).Size(600, 120).Untouchable().Colour(color);
    label->SetOutline(8, Palette::Ink);
    return label;
}

// Stars grow until 40% of their life and then shrink away, and they move along with the parent
// instead of staying behind in the world. If kept is given, it receives the particle system so
// that the caller can store it.
void AddSparkles(Ref<SceneObject> parent, Color color, Vec2 extent, Ref<ParticleSystem>* kept = nullptr) {
    auto object = Add("Sparkles", parent);
    auto particles = object->Add<ParticleSystem>();
    particles->playsWhenEnabled = true;
    particles->emitter = {.picture = "effects/star",
                          .isLooping = true,
                          .rate = 9,
                          .shape = Emitter::Shape::Box,
                          .extent = extent,
                          .life = {0.6f, 1.1f},
                          .speed = {0.2f, 0.7f},
                          .size = {0.14f, 0.32f},
                          .spin = {-90, 90},
                          .tintFrom = color,
                          .tintTo = Color::White(),
                          .staysInWorld = false,
                          .sizeOverLife = Curve::Through({{0, 0}, {0.4f, 1}, {1, 0}})};
    object->Add<ParticleRenderer>()->order = inFrontOfCastles + 3;
    if (kept) *kept = particles;
}

// ---- Gates

struct GateLook {
    // The sign chooses the look: above zero the gate is green, otherwise red. Zero would count as
    // red.
    int amount;
    // Set for the gates that serve as portals of ground strips, and left false for those in the
    // middle.
    bool isPermanent = false;
    float scale = 1;
};

// The gate's own object lies in one that goes with it.
Ref<PowerUp> AddGate(Ref<SceneObject> parent, const GateLook& look, Vec2 at) {
    const bool isGood = look.amount > 0;
    // Place and scale go on the holder, so the opening inside keeps a scale of 1 and a position of
    // zero of its own.
    auto holder = Add("Gate", parent, at);
    holder->transform.SetLocalScale(Vec3::One() * look.scale);
    auto gate = Add("Opening", holder)->Add<PowerUp>();
    gate->amount = look.amount;
    gate->isPermanent = look.isPermanent;
    auto collider = gate->Object()->Add<BoxCollider>();
    // Measured before the holder's scale. At 0.8, as in the double gate, the opening becomes 0.56
    // wide and 2.48 high.
    collider->SetBox({}, {0.7f, 3.1f});
    collider->SetTrigger(true);
    gate->portalHolder =
        AddPicture("Frame", gate->Object(), isGood ? "gate_green" : "gate_red", inFrontOfCastles)->Object();
    AddSparkles(gate->Object(), Color::Hex(isGood ? 0xB7F59A : 0xFFB0A0), {0.7f, 2.6f});
    // Starts empty; the number is not written here but left to the PowerUp, which gets the label.
    gate->amountText = AddText(gate->Object(), "", {}, 96, Color::White());
    // Must follow the frame, sparkles and text, since only children that already exist can receive
    // the layer.
    gate->Object()->SetLayerOfTree(Layers::PowerUp);
    return gate;
}

// Returns the controller rather than the object, so that callers can go on to fill in its targets
// and move its text.
Ref<PowerUpController> MakeMiddle(const char* name, Ref<SceneObject> parent, const char* explanation) {
    auto object = Add(name, parent);
    auto controller = object->Add<PowerUpController>();
    controller->explanationText = AddText(object, Words(explanation), {0, 2.35f}, 58, Palette::Coins);
    return controller;
}

Ref<SceneObject> MakeMultiplication(Ref<SceneObject> parent) {
    auto controller = MakeMiddle("Multiplication", parent, "power_up_multiply");
    auto gate = AddGate(controller->Object(), {.amount = 3}, {});
    // Bots are pointed at the opening, not at the holder around it.
    controller->botTargetTransform = {gate->Object()};
    controller->toDisableOnDestroy = {controller->explanationText->Object()};
    return controller->Object();
}

// The lower one swallows what flies too low.
Ref<SceneObject> MakeDoubleGate(Ref<SceneObject> parent) {
    auto controller = MakeMiddle("DoubleGate", parent, "power_up_multiply");
    // At scale 0.8 each opening reaches 1.24 up and down from its centre. The upper one therefore
    // spans 0.11 to 2.59 and the lower one the mirror image, which leaves a gap of 0.22 between
    // them.
    auto good = AddGate(controller->Object(), {.amount = 2, .scale = 0.8f}, {0, 1.35f});
    auto bad = AddGate(controller->Object(), {.amount = -2, .scale = 0.8f}, {0, -1.35f});
    for (const auto& gate : {good, bad}) {
        gate->isDoubleMultipliers = true;
        // The holders are listed here, not the openings, so whatever is done to an entry affects
        // the whole gate with its scale.
        controller->multiplePowerUps.push_back(gate->Object()->Parent());
    }
    // Lifts the canvas from the usual 2.35 to 3.2, because the upper opening reaches up to 2.59
    // and would run into the text.
    controller->explanationText->Object()->Parent()->transform.SetLocalPosition({0, 3.2f});
    controller->toDisableOnDestroy = {controller->explanationText->Object()};
    controller->botTargetTransform = {good->Object()};
    controller->botAvoidTargetTransform = {bad->Object()};
    return controller->Object();
}

// ---- Crates

void AddPieces(BoostPowerUp& crate) {
    // Four planks near the corners and one in the middle. The tilt follows from the position: the
    // upper left plank gets -0.4 * 0.4 * 200 = -32 degrees, the lower left one 24, the middle one
    // none.
    for (Vec2 at : {Vec2(-0.4f, 0.4f), Vec2(0.4f, 0.4f), Vec2(-0.4f, -0.3f), Vec2(0.4f, -0.3f), Vec2(0, 0)}) {
        auto piece = AddPicture("Plank", crate.Object(), "crate_plank", inFrontOfCastles + 1, at, 0.9f)->Object();
        piece->transform.SetLocalAngle(at.x * at.y * 200);
        auto body = piece->Add<RigidBody>();
        // Planks on the left spin with 200 and those on the right with -200, so the two sides
        // whirl in opposite senses. The middle one does not spin.
        body->SetSpin(at.x * -500);
        piece->layer = Layers::Debris;
        // The planks stay switched off in the template, so an unbroken crate shows only its closed
        // picture and icon.
        piece->SetActive(false);
        crate.explosions.push_back(piece);
        // This list runs parallel to explosions: entry i is the direction marker of plank i, so
        // both must grow together. The added 1.1 keeps every marker above the crate's centre; the
        // lower right one lands at (0.88, 0.44).
        crate.explosionDirections.push_back(Add("Direction", crate.Object(), at * 2.2f + Vec2(0, 1.1f)));
    }
}

Ref<BoostPowerUp> AddCrate(Ref<SceneObject> parent, Boosts boost, const char* icon) {
    auto object = Add("Crate", parent);
    auto crate = object->Add<BoostPowerUp>();
    crate->boostType = boost;
    auto collider = object->Add<BoxCollider>();
    collider->SetBox({}, {1.6f, 1.6f});
    collider->SetTrigger(true);
    crate->holder = AddPicture("Closed", object, "crate", inFrontOfCastles)->Object();
    // The crate keeps this particle system, so it is handed out through the last argument.
    AddSparkles(object, Palette::Coins, {1.7f, 1.7f}, &crate->glowParticle);
    crate->icon = AddPicture("Icon", object, icon, inFrontOfCastles + 2)->Object();
    AddPieces(*crate);
    // Sets the layer of the crate's own object only. Using SetLayerOfTree here, as the gates do,
    // would overwrite the Debris layer of the planks.
    object->layer = Layers::PowerUp;
    return crate;
}

// The icon string names both the controller's object and the picture on the crate.
Ref<SceneObject> MakeCrate(Ref<SceneObject> parent, Boosts boost, const char* icon, const char* explanation) {
    auto controller = MakeMiddle(icon, parent, explanation);
    auto crate = AddCrate(controller->Object(), boost, icon);
    // A crate is only 1.6 high, with its top at 0.8, so the text can sit lower than over a gate.
    controller->explanationText->Object()->Parent()->transform.SetLocalPosition({0, 1.5f});
    // Here the crate itself holds the text, whereas the gates pass it to their controller's
    // toDisableOnDestroy.
    crate->optionalText = controller->explanationText->Object();
    controller->botTargetTransform = {crate->Object()};
    return controller->Object();
}

// ---- On the ground

struct StripLook {
    GroundPowerUpType type;
    Color color;
    const char* icon;
    // The template that the strip refers to. It lies beside the strip under the templates, not
    // inside it.
    Ref<SceneObject> portal;
};

// Like a gate's opening this is a trigger box 0.7 wide, but it carries a boost type instead of an
// amount. The picture string also becomes the object's name.
Ref<SceneObject> MakeBoostPortal(Ref<SceneObject> parent, GroundBoostPowerUpType type, const char* picture,
                                 Color color) {
    auto object = Add(picture, parent);
    object->Add<GroundBoostPowerUp>()->type = type;
    auto collider = object->Add<BoxCollider>();
    collider->SetBox({}, {0.7f, 2.6f});
    collider->SetTrigger(true);
    AddPicture("Ring", object, picture, inFrontOfCastles);
    AddSparkles(object, color, {0.7f, 2.2f});
    object->SetLayerOfTree(Layers::PowerUp);
    return object;
}

// The sign of the amount decides the name here and the colour in AddGate, so 2 gives a green
// "MultiplyPortal" and -1 a red "SwallowPortal".
Ref<SceneObject> MakeGatePortal(Ref<SceneObject> parent, int amount) {
    auto object = Add(amount > 0 ? "MultiplyPortal" : "SwallowPortal", parent);
    AddGate(object, {.amount = amount, .isPermanent = true}, {});
    return object;
}

Ref<SceneObject> MakeStrip(Ref<SceneObject> parent, const StripLook& look) {
    auto object = Add("Strip", parent);
    auto strip = object->Add<GroundPowerUp>();
    strip->type = look.type;
    strip->powerUpGO = look.portal;
    strip->spriteShape = Add("Glow", object)->Add<MeshRenderer>();
    strip->spriteShape->order = inFrontOfCastles - 2;
    strip->spriteShape->material = Material::Of("Shots/Strip");
    // Tints the strip's own material; colouring the shared "Shots/Strip" would give all strips the
    // colour that was set last.
    strip->spriteShape->OwnMaterial().SetColor("_Glow", look.color);
    strip->leftEdgePos = Add("Left end", object);
    strip->rightEdgePos = Add("Right end", object);
    for (const auto& end : {strip->leftEdgePos, strip->rightEdgePos})
        AddPicture("Post", end, "strip_end", inFrontOfCastles - 1, {0, 0.3f}, 0.7f);
    // Board and icon hang under the sign object, so moving it takes both along. The icon is one
    // order higher to lie on the board.
    strip->sign = Add("Sign", object);
    AddPicture("Board", strip->sign, "strip_sign", inFrontOfCastles - 1, {0, 0.65f}, 0.85f);
    AddPicture("Icon", strip->sign, look.icon, inFrontOfCastles, {0, 0.92f}, 0.44f);
    return object;
}

}  // namespace

// Fills the controller's lists by assignment, which replaces earlier entries, except for the tower
// crates, which are appended. A second call would therefore double those.
void AddPowerUps(PowerUpsController& controller, Ref<SceneObject> templates) {
    using enum MiddlePowerUpType;
    const auto damage = MakeCrate(templates, Boosts::damageUp, "boost_damage", "power_up_damage");
    const auto radius = MakeCrate(templates, Boosts::explosionRadiusUp, "boost_radius", "power_up_radius");
    const auto meteors = MakeCrate(templates, Boosts::meteorStrike, "boost_meteor", "power_up_meteors");
    // Multiplication has two templates, the single gate and the double one. The other kinds have
    // one each.
    controller.powerUpPrefabs = {{Damage, damage},
                                 {ExplosionRadius, radius},
                                 {Multiplication, MakeMultiplication(templates)},
                                 {Multiplication, MakeDoubleGate(templates)},
                                 {MeteorStrike, meteors}};

    using Ground = GroundPowerUpType;
    const Color red = Color::Hex(0xFF5A4A), yellow = Color::Hex(0xFFC93C), green = Color::Hex(0x6CE04A),
                violet = Color::Hex(0xB45AF0);
    // A new kind of strip needs an entry here and one in the rules below, which name the middle
    // power-ups that may go with it.
    controller.groundPowerUps = {
        MakeStrip(templates, {Ground::Multiplication, green, "boost_multiply", MakeGatePortal(templates, 2)}),
        MakeStrip(templates, {Ground::Subdivision, violet, "boost_swallow", MakeGatePortal(templates, -1)}),
        MakeStrip(templates,
                  {Ground::ExplosionDistance, yellow, "boost_radius",
                   MakeBoostPortal(templates, GroundBoostPowerUpType::ExplosionIncrease, "portal_yellow", yellow)}),
        MakeStrip(templates, {Ground::Damage, red, "boost_damage",
                              MakeBoostPortal(templates, GroundBoostPowerUpType::DamageIncrease, "portal_red", red)})};
    // Never twice the same, and no good gate behind one that swallows.
    controller.powerUpSpawnableRules = {{Ground::Multiplication, {Damage, ExplosionRadius, MeteorStrike}},
                                        {Ground::Subdivision, {Damage, ExplosionRadius, MeteorStrike}},
                                        {Ground::ExplosionDistance, {Damage, Multiplication, MeteorStrike}},
                                        {Ground::Damage, {ExplosionRadius, Multiplication, MeteorStrike}}};

    // These are separate crates rather than the ones built above: they have no PowerUpController,
    // and their optionalText stays unset.
    for (auto [boost, icon] : {std::pair(Boosts::damageUp, "boost_damage"),
                               {Boosts::explosionRadiusUp, "boost_radius"},
                               {Boosts::meteorStrike, "boost_meteor"}})
        controller.towerPowerUps.push_back(AddCrate(templates, boost, icon)->Object());
}
