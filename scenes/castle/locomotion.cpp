#include "scenes/castle/locomotion.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>

#include "engine/base/log.h"
#include "field/castle/drive/castle_hover_wheel.h"
#include "field/castle/drive/castle_spider_wheel.h"
#include "field/castle/drive/castle_wheel.h"
#include "field/castle/drive/castle_wheel_tank.h"
#include "field/combat/shots/wheel_freeze.h"
#include "player/catalogue/wheel_data.h"
#include "scenes/kit/effects.h"

namespace {

// All machinery stands behind the castle.
constexpr int behindCastle = -40;
constexpr float linkLength = 0.32f;
// At full speed a castle rolls two units a second, and so do its treads.
constexpr float linksPerSecond = 2 / linkLength;

// Of the treads, and of the dark within them.
struct Colors {
    Color belt = Color::Hex(0x6F7A9C), room = Color::Hex(0x3A3350);
};

Ref<SceneObject> Add(const Ref<SceneObject>& parent, const char* name, Vec2 position) {
    auto object = SceneObject::Create(name, parent);
    object->transform.SetLocalPosition(position);
    return object;
}

Ref<SceneObject> AddPicture(const Ref<SceneObject>& parent, const std::string& picture, Vec2 position, int order) {
    auto object = Add(parent, picture.c_str(), position);
    auto renderer = object->Add<SpriteRenderer>();
    renderer->SetSprite(Sprite::Find("locomotion/" + picture));
    renderer->order = order;
    return object;
}

Emitters AddEffect(const Ref<SceneObject>& parent, const char* effect, Vec2 position, bool plays) {
    auto original = Effects::Template(effect);
    auto copy = Instantiate(original, parent);
    Destroy(original);
    copy->transform.SetLocalPosition(position);
    Emitters emitters;
    for (const auto& part : copy->Children()) {
        emitters.push_back(part->Get<ParticleSystem>());
        emitters.back()->playsWhenEnabled = plays;
    }
    return emitters;
}

Ref<SceneObject> NewUnit(const char* name, int order = behindCastle) {
    auto unit = SceneObject::CreateTemplate(name);
    unit->Add<SortingGroup>()->order = order;
    unit->Add<WheelFreeze>();
    return unit;
}

Ref<LineRenderer> AddBelt(const Ref<SceneObject>& parent, float width, float links, int order, Color color) {
    auto belt = Add(parent, "Belt", {})->Add<LineRenderer>();
    belt->material = Material::Of("Tread");
    belt->material->SetFloat("_Links", std::round(links));
    belt->width = width;
    belt->colors = Gradient(color, color);
    belt->order = order;
    return belt;
}

struct Gear {
    const char* picture;
    Vec2 centre;
    float radius;
};

// Around all gears, as the middle of a belt lies, against the clock.
std::vector<Vec2> AroundAll(const std::vector<Gear>& gears, float beltWidth) {
    std::vector<Vec2> way;
    for (int degrees = 0; degrees < 360; degrees += 10) {
        float angle = ToRadians(float(degrees));
        Vec2 out{std::cos(angle), std::sin(angle)};
        auto reach = [&](const Gear& gear) { return Dot(gear.centre, out) + gear.radius; };
        auto farthest = std::ranges::max_element(gears, {}, reach);
        way.push_back(farthest->centre + out * (farthest->radius + beltWidth / 2));
    }
    return way;
}

float LengthOf(const std::vector<Vec2>& closed) {
    float length = Distance(closed.back(), closed.front());
    for (size_t i = 1; i < closed.size(); ++i) length += Distance(closed[i - 1], closed[i]);
    return length;
}

// The dark room within a belt.
void AddRoom(const Ref<SceneObject>& parent, const std::vector<Vec2>& way, int order, Color color) {
    auto room = Add(parent, "Room", {})->Add<MeshRenderer>();
    room->order = order;
    for (Vec2 corner : way) room->mesh.vertices.push_back({corner, Color32(color)});
    for (size_t i = 2; i < way.size(); ++i)
        for (size_t corner : {size_t(0), i - 1, i}) room->mesh.indices.push_back(uint16_t(corner));
}

Ref<SceneObject> NewWheel(const std::vector<Gear>& gears, float clearance) {
    auto unit = NewUnit("Wheel");
    auto wheel = unit->Add<CastleWheel>();
    for (const Gear& gear : gears) wheel->gears.push_back(AddPicture(unit, gear.picture, gear.centre, 3));
    wheel->rotateFactor = ToDegrees(2 / std::ranges::max(gears, {}, &Gear::radius).radius);
    wheel->dustParticle = AddEffect(unit, "wheel_dust", {0, -clearance + 0.1f}, false);
    wheel->damageParticle = AddEffect(unit, "wheel_smoke", {0, -0.5f}, true);
    wheel->fireParticle = AddEffect(unit, "fire", {0, -0.9f}, false);
    return unit;
}

constexpr float treadWidth = 0.26f;

void AddTread(const Ref<SceneObject>& unit, const std::vector<Gear>& gears, Colors colors) {
    auto way = AroundAll(gears, treadWidth);
    AddRoom(unit, way, 0, colors.room);
    auto belt = AddBelt(unit, treadWidth, LengthOf(way) / linkLength, 4, colors.belt);
    belt->isInWorld = false;
    belt->isClosed = true;
    belt->points = way;
    auto wheel = unit->Get<CastleWheel>();
    wheel->lineRenderer = belt;
    wheel->tracksSpeed = linksPerSecond;
}

// Three wheels in a tread, and a cog between them that turns the other way. The lower edge is as deep as castles are
// high above the ground.
Ref<SceneObject> MakeWoody(float clearance) {
    constexpr float radius = 0.445f;
    const float low = -clearance + treadWidth + radius;
    const std::vector<Gear> gears{{"wheel_large", {0, -0.2f}, 0.55f},
                                  {"wheel_small", {-0.6f, low}, radius},
                                  {"wheel_small", {0.6f, low}, radius}};
    auto unit = NewWheel(gears, clearance);
    AddPicture(unit, "housing", {0, 0.32f}, -1);
    AddPicture(unit, "wheel_plate", {0, -0.78f}, 1);
    unit->Get<CastleWheel>()->gears2 = {AddPicture(unit, "cog", {0, -0.99f}, 2)};
    AddTread(unit, gears, {});
    return unit;
}

// Four heavy wheels in a broad tread.
Ref<SceneObject> MakeTitan(float clearance) {
    constexpr float radius = 0.43f, high = -0.2f;
    const float low = -clearance + treadWidth + radius;
    const std::vector<Gear> gears{{"titan_wheel", {-0.48f, high}, radius},
                                  {"titan_wheel", {0.48f, high}, radius},
                                  {"titan_wheel", {-0.58f, low}, radius},
                                  {"titan_wheel", {0.58f, low}, radius}};
    auto unit = NewWheel(gears, clearance);
    AddPicture(unit, "titan_housing", {0, 0.42f}, -1);
    AddPicture(unit, "titan_plate", {0, (low + high) / 2}, 1);
    unit->Get<CastleWheel>()->gears2 = {AddPicture(unit, "titan_cog", {0, (low + high) / 2}, 2)};
    AddTread(unit, gears, {Color::Hex(0x4F5878), Color::Hex(0x2E2A48)});
    return unit;
}

// Two bare wheels whose spikes bite into the ground.
Ref<SceneObject> MakeSpiky(float clearance) {
    constexpr float radius = 0.72f, bite = 0.05f;
    const float low = -clearance + radius - bite;
    auto unit = NewWheel({{"spiky_wheel", {-0.52f, low}, radius}, {"spiky_wheel", {0.52f, low}, radius}}, clearance);
    AddPicture(unit, "spiky_housing", {0, 0.2f}, 2);
    AddPicture(unit, "spiky_plate", {0, -0.62f}, 1);
    return unit;
}

// A single tall wheel in its fork.
Ref<SceneObject> MakeWheely(float clearance) {
    constexpr float radius = 0.86f;
    auto unit = NewWheel({{"wheely_wheel", {0, -clearance + radius}, radius}}, clearance);
    AddPicture(unit, "wheely_fork", {0, -0.58f}, 4);
    AddPicture(unit, "wheely_housing", {0, 0.2f}, 5);
    return unit;
}

// The marks run around the end of the belt, from the upper run to the lower one or back.
Ref<SceneObject> AddTrackEnd(const Ref<SceneObject>& track, const char* name, float from, float radius) {
    auto end = Add(track, name, {});
    for (int i = 0; i <= 8; ++i) {
        float angle = ToRadians(from + 22.5f * float(i));
        Add(end, "Mark", {radius * std::cos(angle), radius * std::sin(angle)});
    }
    return end;
}

// The names of its pictures begin with the style.
Ref<SceneObject> MakeTrack(const std::string& style, Colors colors) {
    constexpr float beltWidth = 0.3f;
    auto unit = NewUnit("Track");
    auto track = unit->Add<CastleWheelTank>();
    track->speed = 1;
    track->tracksSpeed = linksPerSecond;
    track->trackOffset = 1 - beltWidth / 2;  // its pads touch the ground a unit below the points
    track->points = {AddTrackEnd(unit, "First", 90, track->trackOffset),
                     AddTrackEnd(unit, "Last", -90, track->trackOffset)};

    track->backgroundLine = Add(unit, "Back", {})->Add<LineRenderer>();
    track->backgroundLine->width = 2 * track->trackOffset;
    track->backgroundLine->colors = Gradient(colors.room, colors.room);
    track->backgroundLine->order = 1;
    track->trackLine = AddBelt(unit, beltWidth, 24, 5, colors.belt);

    auto wheel = track->wheelGraphic = SceneObject::CreateTemplate("Road wheel");
    AddPicture(wheel, style + "track_back", {}, 1);
    AddPicture(wheel, style + "road_wheel", {0, -0.2f}, 4);
    AddPicture(wheel, style + "roller", {0, 0.5f}, 4);
    auto bar = track->wheelConnector = SceneObject::CreateTemplate("Bar");
    AddPicture(bar, style + "track_bar", {}, 3);
    auto post = track->middlePart = SceneObject::CreateTemplate("Post");
    AddPicture(post, style + "track_post", {}, 0);
    return unit;
}

Ref<SceneObject> MakeLegs(const std::string& style) {
    auto unit = NewUnit("Leg");
    auto leg = unit->Add<CastleSpiderWheel>();
    leg->curve = Curve::Through({{0, 0}, {0.5f, 1}, {1, 0}});
    leg->bendGoalTrans = Add(unit, "Knee side", {});
    leg->targetMove = Add(unit, "Foot", {0, -2});
    leg->targetMove->Add<SortingGroup>()->order = behindCastle;
    AddPicture(leg->targetMove, style + "leg_foot", {}, 0);

    auto limb = unit->Add<LegLimb>();
    limb->bendGoal = leg->bendGoalTrans;
    limb->foot = leg->targetMove;
    limb->lower = AddPicture(unit, style + "leg_lower", {}, 1);
    limb->upper = AddPicture(unit, style + "leg_upper", {}, 2);
    limb->knee = AddPicture(unit, style + "leg_joint", {}, 3);
    AddPicture(unit, style + "housing", {0, -0.05f}, 4);

    leg->damageParticle = AddEffect(unit, "wheel_smoke", {0, -0.4f}, true);
    leg->damageFireParticle = AddEffect(unit, "fire", {0, -0.6f}, false);
    return unit;
}

Ref<SceneObject> MakeJet(const std::string& style) {
    constexpr Vec2 nozzle{0, -0.92f};
    auto unit = NewUnit("Jet");
    auto jet = unit->Add<CastleHoverWheel>();
    AddPicture(unit, style + "jet", {0, -0.25f}, 0);
    AddEffect(unit, "jet_idle", nozzle, true);
    jet->fireParticle = AddEffect(unit, "jet", nozzle, true);
    jet->damageParticle = AddEffect(unit, "wheel_smoke", {0, 0.1f}, true);
    jet->damageFireParticle = AddEffect(unit, "fire", {0, 0}, false);
    return unit;
}

Ref<SceneObject> Make(const WheelData& wheel) {
    using Maker = std::function<Ref<SceneObject>()>;
    const float clearance = wheel.desiredClearance;
    const std::map<std::string, Maker> makers{
        {"WOODY", [=] { return MakeWoody(clearance); }},
        {"SPIKY", [=] { return MakeSpiky(clearance); }},
        {"CRAWLER", [] { return MakeTrack("", {}); }},
        {"WHEELY", [=] { return MakeWheely(clearance); }},
        {"TITAN", [=] { return MakeTitan(clearance); }},
        {"GLIDER", [] { return MakeJet("glider_"); }},
        {"FLOATER", [] { return MakeJet(""); }},
        {"STRIDER", [] { return MakeLegs(""); }},
        {"CYBER",
         [] {
             return MakeTrack("cyber_", {Color::Hex(0x5A66C4), Color::Hex(0x23264A)});
         }},
        {"ARACHNID", [] { return MakeLegs("arachnid_"); }},
    };
    if (const auto maker = makers.find(wheel.ID); maker != makers.end()) return maker->second();
    Log::Error("config/wheels.json: " + wheel.ID +
               " carries no castle: scenes/castle/locomotion.cpp has no line for it");
    return nullptr;
}

}  // namespace

void MakeLocomotions() {
    for (const auto& wheel : WheelData::All()) wheel->prefab = Make(*wheel);
}
