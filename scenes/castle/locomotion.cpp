#include "scenes/castle/locomotion.h"

#include <algorithm>
#include <cmath>

#include "engine/math/numbers.h"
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
constexpr Color beltColor = Color::Hex(0x6F7A9C), roomColor = Color::Hex(0x3A3350);

Ref<SceneObject> Add(const Ref<SceneObject>& parent, const char* name, Vec2 position) {
    auto object = SceneObject::Create(name, parent);
    object->transform.SetLocalPosition(position);
    return object;
}

Ref<SceneObject> AddPicture(const Ref<SceneObject>& parent, const char* picture, Vec2 position, int order) {
    auto object = Add(parent, picture, position);
    auto renderer = object->Add<SpriteRenderer>();
    renderer->SetSprite(Sprite::Find(std::string("locomotion/") + picture));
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

Ref<LineRenderer> AddBelt(const Ref<SceneObject>& parent, float width, float links, int order) {
    auto belt = Add(parent, "Belt", {})->Add<LineRenderer>();
    belt->material = Material::Of("Tread");
    belt->material->SetFloat("_Links", std::round(links));
    belt->width = width;
    belt->colors = Gradient(beltColor, beltColor);
    belt->order = order;
    return belt;
}

struct Circle {
    Vec2 centre;
    float radius;
};

// Around all circles, as a belt lies, against the clock.
std::vector<Vec2> AroundAll(const std::vector<Circle>& circles) {
    std::vector<Vec2> way;
    for (int degrees = 0; degrees < 360; degrees += 10) {
        float angle = ToRadians(float(degrees));
        Vec2 out{std::cos(angle), std::sin(angle)};
        auto reach = [&](const Circle& circle) { return Dot(circle.centre, out) + circle.radius; };
        auto farthest = std::max_element(circles.begin(), circles.end(),
                                         [&](const Circle& a, const Circle& b) { return reach(a) < reach(b); });
        way.push_back(farthest->centre + out * farthest->radius);
    }
    return way;
}

float LengthOf(const std::vector<Vec2>& closed) {
    float length = Distance(closed.back(), closed.front());
    for (size_t i = 1; i < closed.size(); ++i) length += Distance(closed[i - 1], closed[i]);
    return length;
}

// The dark room within a belt.
void AddRoom(const Ref<SceneObject>& parent, const std::vector<Vec2>& way, int order) {
    auto room = Add(parent, "Room", {})->Add<MeshRenderer>();
    room->order = order;
    for (Vec2 corner : way) room->mesh.vertices.push_back({corner, Color32(roomColor)});
    for (size_t i = 2; i < way.size(); ++i)
        for (size_t corner : {size_t(0), i - 1, i}) room->mesh.indices.push_back(uint16_t(corner));
}

// Three wheels in a tread, and a cog between them that turns the other way. The lower edge is as deep as castles are
// high above the ground.
Ref<SceneObject> MakeWheel(float clearance) {
    constexpr float beltWidth = 0.26f, largeRadius = 0.55f, smallRadius = 0.445f;
    auto unit = NewUnit("Wheel");
    auto wheel = unit->Add<CastleWheel>();
    float low = -clearance + beltWidth + smallRadius;
    std::vector<Circle> around{{{0, -0.2f}, largeRadius}, {{-0.6f, low}, smallRadius}, {{0.6f, low}, smallRadius}};

    AddPicture(unit, "housing", {0, 0.32f}, -1);
    AddPicture(unit, "wheel_plate", {0, -0.78f}, 1);
    wheel->gears2 = {AddPicture(unit, "cog", {0, -0.99f}, 2)};
    wheel->gears = {AddPicture(unit, "wheel_large", around[0].centre, 3),
                    AddPicture(unit, "wheel_small", around[1].centre, 3),
                    AddPicture(unit, "wheel_small", around[2].centre, 3)};
    for (Circle& circle : around) circle.radius += beltWidth / 2;
    auto way = AroundAll(around);
    AddRoom(unit, way, 0);
    auto belt = AddBelt(unit, beltWidth, LengthOf(way) / linkLength, 4);
    belt->isInWorld = false;
    belt->isClosed = true;
    belt->points = way;
    wheel->lineRenderer = belt;
    wheel->rotateFactor = ToDegrees(2 / largeRadius);
    wheel->tracksSpeed = linksPerSecond;

    wheel->dustParticle = AddEffect(unit, "wheel_dust", {0, -clearance + 0.1f}, false);
    wheel->damageParticle = AddEffect(unit, "wheel_smoke", {0, -0.5f}, true);
    wheel->fireParticle = AddEffect(unit, "fire", {0, -0.9f}, false);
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

Ref<SceneObject> MakeTrack() {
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
    track->backgroundLine->colors = Gradient(roomColor, roomColor);
    track->backgroundLine->order = 1;
    track->trackLine = AddBelt(unit, beltWidth, 24, 5);

    auto wheel = track->wheelGraphic = SceneObject::CreateTemplate("Road wheel");
    AddPicture(wheel, "track_back", {}, 1);
    AddPicture(wheel, "road_wheel", {0, -0.2f}, 4);
    AddPicture(wheel, "roller", {0, 0.5f}, 4);
    auto bar = track->wheelConnector = SceneObject::CreateTemplate("Bar");
    AddPicture(bar, "track_bar", {}, 3);
    auto post = track->middlePart = SceneObject::CreateTemplate("Post");
    AddPicture(post, "track_post", {}, 0);
    return unit;
}

Ref<SceneObject> MakeLeg() {
    auto unit = NewUnit("Leg");
    auto leg = unit->Add<CastleSpiderWheel>();
    leg->curve = Curve::Through({{0, 0}, {0.5f, 1}, {1, 0}});
    leg->bendGoalTrans = Add(unit, "Knee side", {});
    leg->targetMove = Add(unit, "Foot", {0, -2});
    leg->targetMove->Add<SortingGroup>()->order = behindCastle;
    AddPicture(leg->targetMove, "leg_foot", {}, 0);

    auto limb = unit->Add<LegLimb>();
    limb->bendGoal = leg->bendGoalTrans;
    limb->foot = leg->targetMove;
    limb->lower = AddPicture(unit, "leg_lower", {}, 1);
    limb->upper = AddPicture(unit, "leg_upper", {}, 2);
    limb->knee = AddPicture(unit, "leg_joint", {}, 3);
    AddPicture(unit, "housing", {0, -0.05f}, 4);

    leg->damageParticle = AddEffect(unit, "wheel_smoke", {0, -0.4f}, true);
    leg->damageFireParticle = AddEffect(unit, "fire", {0, -0.6f}, false);
    return unit;
}

Ref<SceneObject> MakeJet() {
    constexpr Vec2 nozzle{0, -0.92f};
    auto unit = NewUnit("Jet");
    auto jet = unit->Add<CastleHoverWheel>();
    AddPicture(unit, "jet", {0, -0.25f}, 0);
    AddEffect(unit, "jet_idle", nozzle, true);
    jet->fireParticle = AddEffect(unit, "jet", nozzle, true);
    jet->damageParticle = AddEffect(unit, "wheel_smoke", {0, 0.1f}, true);
    jet->damageFireParticle = AddEffect(unit, "fire", {0, 0}, false);
    return unit;
}

Ref<SceneObject> Make(const WheelData& wheel) {
    switch (wheel.wheelType) {
        case WheelType::track:
            return MakeTrack();
        case WheelType::spider:
            return MakeLeg();
        case WheelType::hover:
            return MakeJet();
        default:
            return MakeWheel(wheel.desiredClearance);
    }
}

}  // namespace

void MakeLocomotions() {
    for (const auto& wheel : WheelData::All())
        if (!wheel->prefab) wheel->prefab = Make(*wheel);
}
