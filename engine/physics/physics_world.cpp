/*
 * Steps a Box2D world and answers queries about the colliders in it. Insides serves the solver as
 * contact filter and listener: it decides by layers and ignored pairs what may meet, and collects
 * contacts until TakeContacts. Step first brings masses, layers and gravity up to date, as these
 * change without the solver knowing. Queries let VisitIn offer them pieces, test these exactly in
 * the frame of their body, and give results in an order that does not depend on the visit.
 */
#include "engine/physics/physics_world.h"

#include <algorithm>
#include <utility>

#include "engine/physics/world_insides.h"

namespace {

constexpr int VelocityRounds = 8, PositionRounds = 3;
// Unlimited ways end here; a map is some hundred units wide.
constexpr float LongestWay = 10000;

// The area goes into the frame of the body, so the pieces need not be moved. For an unturned body
// at (10, 0) the corner (12, 1) becomes (2, 1); the radius holds in either frame.
Convex InFrameOf(const b2Transform& frame, const Convex& shape) {
    Convex moved = shape;
    for (Vec2& corner : moved.corners) corner = FromBox(b2MulT(frame, ToBox(corner)));
    return moved;
}

}  // namespace

b2World& PhysicsWorld::Insides::WorldForNewBody() {
    // Only a world without bodies is replaced, so no body pointer is left hanging. Ids, ignored
    // pairs and the table of layers lie outside it and live on.
    if (world && world->GetBodyCount() > 0) return *world;
    world.emplace(b2Vec2{0, 0});
    world->SetContactFilter(this);
    world->SetContactListener(this);
    world->SetAllowSleeping(false);  // the ground under a sleeper may be shot away or roll off
    return *world;
}

bool PhysicsWorld::Insides::ShouldCollide(b2Fixture* a, b2Fixture* b) {
    const PhysicsCollider &first = *PieceOf(a).collider, &second = *PieceOf(b).collider;
    // With the mask 101 in binary, layer 2 gives 1 and may collide, layer 1 gives 0. The solver
    // does not ask again at each step, so a change to what is read here needs a Refilter.
    return (collisions[size_t(first.Layer())] >> second.Layer() & 1) && !ignored.contains(PairOf(first, second));
}

void PhysicsWorld::Insides::BeginContact(b2Contact* contact) {
    b2Fixture *fixtureA = contact->GetFixtureA(), *fixtureB = contact->GetFixtureB();
    PhysicsCollider::Piece &a = PieceOf(fixtureA), &b = PieceOf(fixtureB);
    // Counts the touching pairs of fixtures: three pieces landing on a floor count 1, 2, 3, but
    // only the first is reported. Once EndContact is back at 0, the next touch is reported again.
    if (touching[PairOf(*a.collider, *b.collider)]++ > 0) return;

    b2Vec2 point;
    if (contact->GetManifold()->pointCount > 0) {
        b2WorldManifold manifold;
        contact->GetWorldManifold(&manifold);
        point = manifold.points[0];
    } else {  // a trigger: the place on b that lies nearest to a
        const b2Transform& frame = fixtureB->GetBody()->GetTransform();
        b2Vec2 centre = fixtureA->GetAABB(0).GetCenter();
        point = b2Mul(frame, ToBox(b.shape.ClosestPoint(FromBox(b2MulT(frame, centre)))));
    }
    // Spin counts too. If a falls at (0, -5) and b rises at (0, 1), this is (0, -6).
    b2Vec2 velocity = fixtureA->GetBody()->GetLinearVelocityFromWorldPoint(point) -
                      fixtureB->GetBody()->GetLinearVelocityFromWorldPoint(point);
    contacts.push_back({a.collider, b.collider, FromBox(point), FromBox(velocity),
                        a.collider->IsTrigger() || b.collider->IsTrigger()});
}

void PhysicsWorld::Insides::EndContact(b2Contact* contact) {
    auto pair =
        touching.find(PairOf(*PieceOf(contact->GetFixtureA()).collider, *PieceOf(contact->GetFixtureB()).collider));
    if (pair != touching.end() && --pair->second == 0) touching.erase(pair);
}

PhysicsWorld::PhysicsWorld() : insides(std::make_unique<Insides>()) {}
PhysicsWorld::~PhysicsWorld() = default;

void PhysicsWorld::Step() {
    if (!insides->world) return;
    for (b2Body* body = insides->world->GetBodyList(); body; body = body->GetNext())
        reinterpret_cast<PhysicsBody*>(body->GetUserData().pointer)->RefreshMass();
    // The layer is read through a reference and nobody announces a change, so it is compared here,
    // before the solver looks for contacts.
    for (PhysicsCollider* collider : insides->colliders)
        if (collider->filteredLayer != collider->layer) collider->Refilter();
    insides->world->SetGravity(ToBox(gravity));
    insides->world->Step(StepLength, VelocityRounds, PositionRounds);
}

// What is not taken piles up over the steps. A collider that dies later is not struck from a list
// already taken, so use the list up before that.
std::vector<PhysicsWorld::Contact> PhysicsWorld::TakeContacts() { return std::exchange(insides->contacts, {}); }

void PhysicsWorld::SetLayersCollide(int layer, int other, bool collide) {
    // Each scene says it anew, while the battle before it may still go on.
    if (bool(insides->collisions[size_t(layer)] >> other & 1) == collide) return;
    // Both rows are written because ShouldCollide reads only that of its first fixture; the early
    // return relies on this symmetry too. Parting layer 2 from a row 1111 in binary leaves 1011.
    for (auto [a, b] : {std::pair{layer, other}, std::pair{other, layer}}) {
        LayerMask& mask = insides->collisions[size_t(a)];
        mask = collide ? mask | LayerMask(1) << b : mask & ~(LayerMask(1) << b);
    }
    for (PhysicsCollider* collider : insides->colliders) collider->Refilter();
}

uint32_t PhysicsWorld::NewId() { return ++insides->lastId; }

void PhysicsWorld::IgnorePair(uint32_t a, uint32_t b, bool ignore) {
    // Stored with the smaller id first, so (7, 3) and (3, 7) are one pair.
    if (ignore)
        insides->ignored.insert(std::minmax(a, b));
    else
        insides->ignored.erase(std::minmax(a, b));
    for (PhysicsCollider* collider : insides->colliders)
        if (collider->id == a || collider->id == b) collider->Refilter();
}

void PhysicsWorld::GiveUpId(uint32_t id) {
    std::erase_if(insides->ignored, [&](auto& pair) { return pair.first == id || pair.second == id; });
}

PhysicsCollider* PhysicsWorld::FirstIn(const Convex& area, LayerMask layers) const {
    PhysicsCollider* first = nullptr;
    insides->VisitIn(area.Bounds(), layers, [&](PhysicsCollider::Piece& piece, const b2Transform& frame) {
        // Once id 5 is found, its other pieces and those of id 8 are skipped without the exact
        // test; id 3 is still tested.
        if (first && first->Id() <= piece.collider->Id()) return;
        if (piece.shape.Overlaps(InFrameOf(frame, area))) first = piece.collider;
    });
    return first;
}

void PhysicsWorld::AllIn(const Convex& area, LayerMask layers, std::vector<PhysicsCollider*>& found) const {
    found.clear();
    insides->VisitIn(area.Bounds(), layers, [&](PhysicsCollider::Piece& piece, const b2Transform& frame) {
        if (std::find(found.begin(), found.end(), piece.collider) != found.end()) return;
        if (piece.shape.Overlaps(InFrameOf(frame, area))) found.push_back(piece.collider);
    });
    std::sort(found.begin(), found.end(), [](auto* a, auto* b) { return a->Id() < b->Id(); });
}

std::vector<PhysicsWorld::Hit> PhysicsWorld::AllOn(Vec2 from, Vec2 direction, float length, LayerMask layers,
                                                   float radius) const {
    direction = direction.Normalized();
    // An infinite length times a direction part of 0 would make the end point NaN.
    length = std::min(length, LongestWay);
    Vec2 to = from + direction * length, reach{radius, radius};
    Rect area = Rect::FromCorners(Vec2{std::min(from.x, to.x), std::min(from.y, to.y)} - reach,
                                  Vec2{std::max(from.x, to.x), std::max(from.y, to.y)} + reach);
    std::vector<Hit> hits;
    insides->VisitIn(area, layers, [&](PhysicsCollider::Piece& piece, const b2Transform& frame) {
        // The direction is only turned, not shifted. Distances are alike in both frames.
        auto hit = piece.shape.Sweep(FromBox(b2MulT(frame, ToBox(from))), FromBox(b2MulT(frame.q, ToBox(direction))),
                                     length, radius);
        if (!hit) return;
        Hit inWorld{piece.collider, hit->distance, FromBox(b2Mul(frame, ToBox(hit->point))),
                    FromBox(b2Mul(frame.q, ToBox(hit->normal)))};
        // Keeps the nearest hit of each collider: pieces met at 4 and 2.5 leave 2.5.
        auto known = std::find_if(hits.begin(), hits.end(), [&](const Hit& h) { return h.collider == piece.collider; });
        if (known == hits.end())
            hits.push_back(inWorld);
        else if (hit->distance < known->distance)
            *known = inWorld;
    });
    // Equal distances, such as several at 0, fall back on the id.
    std::sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) {
        return a.distance != b.distance ? a.distance < b.distance : a.collider->Id() < b.collider->Id();
    });
    return hits;
}

std::optional<PhysicsWorld::Hit> PhysicsWorld::FirstOn(Vec2 from, Vec2 direction, float length, LayerMask layers,
                                                       float radius) const {
    // Costs as much as AllOn, since the nearest is known only when all offered pieces have been
    // swept.
    std::vector<Hit> hits = AllOn(from, direction, length, layers, radius);
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}
