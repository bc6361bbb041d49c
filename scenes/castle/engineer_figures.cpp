/*
 * Loads the list of engineers and builds the figure that walks and hammers in the world. The
 * figure is a template with one look per engineer, a tap box and a timer; each look is a small
 * puppet of sprites whose parts are moved by name through shared animation clips. AddEngineers
 * fills the controller with data, portraits and this template, all in the order of the roster.
 */
#include "scenes/castle/engineer_figures.h"

#include "engine/data/assets.h"
#include "engine/draw/renderers.h"
#include "engine/motion/animator.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/layers.h"
#include "home/workshop/works/engineer_anim_events.h"
#include "home/workshop/works/engineer_manager.h"
#include "home/workshop/works/engineers_controller.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/ui.h"

namespace {

using Property = AnimationClip::Property;
using Condition = AnimationRule::Condition;

constexpr int inFrontOfCastle = 30;
// The timer's sheet of 230 by 76 becomes about 1.04 by 0.34 units.
constexpr float labelScale = 0.0045f;  // units of the screen to those of the world
constexpr Color helmets[] = {Color::Hex(0xFFC93C), Color::Hex(0x5AA6E8), Color::Hex(0x5CC93B), Color::Hex(0xFF5B4B)};

// A track finds its part by the object's name, so these names must match those given in AddLook.
// Points are pairs of time and value.
AnimationClip::Track Turn(const char* part, std::vector<Vec2> points) {
    return {part, Property::Angle, Curve::Through(points)};
}
AnimationClip::Track Lift(const char* part, std::vector<Vec2> points) {
    return {part, Property::Y, Curve::Through(points)};
}
// The plank is only there while somebody works on it.
AnimationClip::Track NoPlank() { return {"Plank", Property::ScaleX, Curve::Through({{0, 0}})}; }

// The set is built on the first call and shared by all looks; it is constant, so no figure can
// change it for the others.
std::shared_ptr<const AnimationSet> Moves() {
    const auto is = [](const char* parameter, float value) { return Condition{parameter, Condition::Equals, value}; };
    // The rules exclude each other: jumping wins over building, building over walking. With
    // Building 1, Movement 1 and Jumping 0 only Hammer fits. Looping clips end on the values they
    // began with, or they would jerk at the seam. Hammer has no plank track, so the plank shows
    // there. Its "Hit" mark stands at 0.5, when the arm reaches its lowest angle of -24.
    static const auto moves = std::make_shared<const AnimationSet>(AnimationSet{
        .clips = {{.name = "Idle",
                   .length = 2,
                   .isLooping = true,
                   .tracks = {Lift("Upper", {{0, 0}, {1, 0.02f}, {2, 0}}), Turn("Head", {{0, -3}, {1, 3}, {2, -3}}),
                              Turn("Arm", {{0, -62}, {1, -56}, {2, -62}}), NoPlank()}},
                  {.name = "Walk",
                   .length = 0.5f,
                   .isLooping = true,
                   .tracks = {Turn("LegL", {{0, 32}, {0.25f, -32}, {0.5f, 32}}),
                              Turn("LegR", {{0, -32}, {0.25f, 32}, {0.5f, -32}}),
                              Lift("Upper", {{0, 0}, {0.125f, 0.05f}, {0.25f, 0}, {0.375f, 0.05f}, {0.5f, 0}}),
                              Turn("Upper", {{0, -4}, {0.25f, 0}, {0.5f, -4}}),
                              Turn("Arm", {{0, -70}, {0.25f, -40}, {0.5f, -70}}), NoPlank()}},
                  {.name = "Jump",
                   .length = 0.4f,
                   .tracks = {Turn("LegL", {{0, 0}, {0.2f, 40}}), Turn("LegR", {{0, 0}, {0.2f, -30}}),
                              Turn("Arm", {{0, -60}, {0.2f, 50}}), Turn("Upper", {{0, 0}, {0.2f, -8}}), NoPlank()}},
                  {.name = "Hammer",
                   .length = 0.55f,
                   .isLooping = true,
                   .tracks = {Turn("Arm", {{0, -20}, {0.3f, 78}, {0.38f, 82}, {0.5f, -24}, {0.55f, -20}}),
                              Turn("Upper", {{0, -7}, {0.32f, 7}, {0.5f, -9}, {0.55f, -7}}),
                              Turn("Head", {{0, 4}, {0.32f, -5}, {0.55f, 4}})},
                   .marks = {{0.5f, "Hit"}}}},
        .rules = {{.clip = "Jump", .conditions = {is("Jumping", 1)}},
                  {.clip = "Hammer", .conditions = {is("Building", 1), is("Jumping", 0)}},
                  {.clip = "Walk", .conditions = {is("Movement", 1), is("Building", 0), is("Jumping", 0)}},
                  {.clip = "Idle", .conditions = {is("Movement", 0), is("Building", 0), is("Jumping", 0)}}},
        .blendSeconds = 0.08f,
    });
    return moves;
}

Ref<SceneObject> Add(const char* name, const Ref<SceneObject>& parent, Vec2 position = {}) {
    auto object = SceneObject::Create(name, parent);
    object->transform.SetLocalPosition(position);
    return object;
}

Ref<SpriteRenderer> AddPicture(const char* name, const Ref<SceneObject>& parent, const std::string& picture,
                               Vec2 position, int order, Color color = Color::White()) {
    auto renderer = Add(name, parent, position)->Add<SpriteRenderer>();
    renderer->SetSprite(Sprite::Find("castle/" + picture));
    renderer->SetColor(color);
    renderer->order = order;
    return renderer;
}

// The order numbers run from the plank at 0 to the arm at 5 and count within the figure, whose
// SortingGroup places it as a whole.
void AddLook(const Ref<SceneObject>& looks, const EngineerVisualData& engineer, Color color) {
    auto look = Add(engineer.engineerName.c_str(), looks);
    AddPicture("Plank", look, "engineer_plank", {0.12f, -0.02f}, 0);
    AddPicture("LegL", look, "engineer_leg", {-0.11f, 0.27f}, 1);
    AddPicture("LegR", look, "engineer_leg", {0.12f, 0.27f}, 2);
    // Body, head and arm hang under this part, so lifting or tilting it carries them along while
    // legs and plank stay put.
    auto upper = Add("Upper", look, {0, 0.24f});
    AddPicture("Body", upper, "engineer_body", {}, 3, color);
    // The engineer's name picks the head picture, so each name in the roster needs a sprite
    // "castle/engineer_" plus that name.
    auto head = AddPicture("Head", upper, "engineer_" + engineer.engineerName, {0.02f, 0.66f}, 4);
    head->Place().SetLocalScale(Vec3::One() * 0.44f);
    // The arm is 35 percent nearer to white than the body, so it stands out in front of it. A red
    // value of 90 becomes about 148.
    AddPicture("Arm", upper, "engineer_arm", {0.03f, 0.34f}, 5, LerpUnclamped(color, Color::White(), 0.35f));

    auto chips = Effects::Template("chips");
    auto hit = Instantiate(chips, look);
    // The template was only needed for the copy above, which belongs to the look and lives on.
    Destroy(chips);
    hit->transform.SetLocalPosition({0.62f, 0.42f, 0});
    auto events = look->Add<EngineerAnimEvents>();
    events->hitParticle = hit->GetAllInChildren<ParticleSystem>(SceneObject::Inactive::Included);
    auto animator = look->Add<Animator>();
    animator->Use(Moves());
    // The event name must equal the mark in the Hammer clip; this is what makes chips fly at the
    // blow.
    animator->OnEvent("Hit", events, &EngineerAnimEvents::PlayHitParticle);
}

void AddTimer(const Ref<SceneObject>& figure, EngineerManager& engineer) {
    auto sheet = Add("Time left", figure, {0, 1.28f});
    sheet->Add<UiRect>()->SetSize({230, 76});
    auto canvas = sheet->Add<Canvas>();
    canvas->space = Canvas::Space::World;
    // The timer has a canvas order of its own, 35 against the figure's 30, and so lies over it.
    canvas->order = inFrontOfCastle + 5;
    sheet->transform.SetLocalPosition({0, 1.28f, 0});
    sheet->transform.SetLocalScale({labelScale, labelScale, 1});
    auto pill = Ui(sheet).Panel("Pill", Look::Inset).Fill();
    engineer.timeLeft = pill.Text("", 50).Fill(8, 2, 8, 2);
    engineer.timerGO = sheet;
}

// One figure serves all: it shows the look of whom it stands for.
Ref<SceneObject> MakeFigure(const std::vector<EngineerVisualData>& everybody) {
    auto figure = SceneObject::CreateTemplate("Engineer");
    auto engineer = figure->Add<EngineerManager>();
    figure->Add<SortingGroup>()->order = inFrontOfCastle;
    figure->layer = Layers::TapMarker;
    auto body = figure->Add<BoxCollider>();
    // Centre and size: the box spans y from -0.15 to 1.25 and so covers the whole figure for a
    // tap, up to just below the timer's centre.
    body->SetBox({0, 0.55f}, {1, 1.4f});
    body->SetTrigger(true);

    engineer->scaler = Add("Scaler", figure);
    engineer->graphicsHolder = Add("Looks", engineer->scaler);
    // Made before the looks, so it is the first child and the look of engineer i is child i + 1.
    Add("Common", engineer->graphicsHolder);
    // The four colours repeat: the fifth engineer, i = 4, gets the first one again.
    for (size_t i = 0; i < everybody.size(); ++i)
        AddLook(engineer->graphicsHolder, everybody[i], helmets[i % std::size(helmets)]);
    // The timer hangs on the figure and not on the scaler, so scaling or flipping the looks leaves
    // the text alone.
    AddTimer(figure, *engineer);
    return figure;
}

}  // namespace

void AddEngineers(EngineersController& controller) {
    const auto roster = Assets<EngineerRoster>::Load("config/castle_engineers");
    // Without a roster the controller's lists stay as they were, and no figure is made.
    if (!roster) return;
    controller.engineersData = roster->engineers;
    for (const EngineerData& engineer : roster->engineers) {
        const auto portrait = Sprite::Find("castle/engineer_" + engineer.engineerName);
        // Entries are appended, so the list must start empty for its indices to match
        // engineersData. The same portrait fills both picture fields.
        controller.engineersVisualData.push_back({engineer.engineerName, portrait, portrait});
    }
    // MakeFigure runs once and every slot refers to that same template; a change made through one
    // slot shows in all. It needs the visual data from the loop above.
    controller.engineerPrefabs.assign(roster->engineers.size(), MakeFigure(controller.engineersVisualData));
}
