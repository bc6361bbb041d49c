/*
 * Turns convex pieces, given in the frame of a body, into Box2D fixtures on that body. SetPart
 * stores the pieces, and while the collider is enabled Enter makes a fixture for each one that is
 * big enough; Leave takes the fixture away but not the piece. Settings go to present fixtures at
 * once, and to later ones through Enter. A fixture points back to its piece, which must not move
 * while the fixture lives.
 */
#include "engine/physics/physics_collider.h"

#include <algorithm>
#include <limits>

#include "engine/physics/world_insides.h"

namespace {

// Corners nearer than this are one to the solver, and a polygon smaller than this breaks it.
constexpr float LeastSide = 0.004f, LeastDoubleArea = 2e-4f;

// The shape as the solver takes it, or nothing if it is too small to matter.
std::optional<b2PolygonShape> SolverPolygon(const std::vector<Vec2>& corners) {
    std::vector<b2Vec2> points;
    // Each corner is compared with those already kept: of x = 0, 0.003 and 0.005 on a line the
    // second is dropped and the third stays.
    for (Vec2 corner : corners)
        if (std::none_of(points.begin(), points.end(),
                         [&](b2Vec2 p) { return Distance(FromBox(p), corner) < LeastSide; }))
            points.push_back(ToBox(corner));
    // Twice the area, positive for corners that run counter-clockwise. Fewer than three points
    // leave it at 0 and are turned away below.
    float area = 0;
    for (size_t i = 2; i < points.size(); ++i) area += b2Cross(points[i - 1] - points[0], points[i] - points[0]);
    if (area < LeastDoubleArea) return {};
    b2PolygonShape polygon;
    polygon.Set(points.data(), int(points.size()));
    return polygon;
}

}  // namespace

PhysicsCollider::PhysicsCollider(PhysicsBody& body, uint32_t id, const int& layer, void* owner)
    : body(body), id(id), layer(layer), filteredLayer(layer), owner(owner) {
    body.world.insides->colliders.push_back(this);
}

PhysicsCollider::~PhysicsCollider() {
    // Comes first: the solver reports the end of touching contacts while it destroys a fixture,
    // and EndContact then still reads the piece and this collider.
    SetEnabled(false);
    auto& insides = *body.world.insides;
    std::erase(insides.colliders, this);
    std::erase_if(insides.contacts, [&](auto& contact) { return contact.a == this || contact.b == this; });
}

void PhysicsCollider::SetPart(size_t part, const std::vector<Convex>& shapes) {
    // A part beyond the end leaves empty ones between. Growing moves the inner lists as wholes, so
    // the pieces of other parts keep their addresses.
    if (part >= parts.size()) parts.resize(part + 1);
    for (Piece& piece : parts[part]) Leave(piece);
    parts[part].clear();
    parts[part].reserve(shapes.size());  // the solver keeps pointers to the pieces
    for (const Convex& shape : shapes) {
        parts[part].push_back({this, shape, nullptr});
        if (isEnabled) Enter(parts[part].back());
    }
}

void PhysicsCollider::SetEnabled(bool enabled) {
    if (isEnabled == enabled) return;
    isEnabled = enabled;
    for (auto& part : parts)
        for (Piece& piece : part) enabled ? Enter(piece) : Leave(piece);
}

void PhysicsCollider::SetTrigger(bool trigger) {
    isTrigger = trigger;
    for (auto& part : parts)
        for (Piece& piece : part)
            if (piece.fixture) piece.fixture->SetSensor(trigger);
}

void PhysicsCollider::Refilter() {
    filteredLayer = layer;
    for (auto& part : parts)
        for (Piece& piece : part)
            if (piece.fixture) piece.fixture->Refilter();
}

void PhysicsCollider::SetSurface(float newFriction, float newBounce) {
    friction = newFriction;
    bounce = newBounce;
    for (auto& part : parts)
        for (Piece& piece : part)
            if (piece.fixture) piece.fixture->SetFriction(friction), piece.fixture->SetRestitution(bounce);
}

void PhysicsCollider::Enter(Piece& piece) {
    b2FixtureDef definition;
    definition.isSensor = isTrigger;
    definition.friction = friction;
    definition.restitution = bounce;
    definition.userData.pointer = reinterpret_cast<uintptr_t>(&piece);
    b2CircleShape circle;
    // Declared out here because definition.shape points to it until CreateFixture has copied the
    // shape.
    std::optional<b2PolygonShape> polygon;
    if (piece.shape.corners.size() == 1) {
        circle.m_p = ToBox(piece.shape.corners[0]);
        circle.m_radius = piece.shape.radius;
        definition.shape = &circle;
    } else {
        polygon = SolverPolygon(piece.shape.corners);
        if (!polygon) return;
        definition.shape = &*polygon;
    }
    // The density stays 0, so this leaves the mass alone; RefreshMass finds it from the shapes.
    piece.fixture = body.body->CreateFixture(&definition);
    body.isMassStale = true;
}

void PhysicsCollider::Leave(Piece& piece) {
    if (!piece.fixture) return;
    // The solver forgets the centre with it, and would have the rest of a turning body fly as fast as its origin.
    const b2Vec2 velocity = body.body->GetLinearVelocity();
    body.body->DestroyFixture(piece.fixture);
    body.body->SetLinearVelocity(velocity);
    piece.fixture = nullptr;
    body.isMassStale = true;
}

// Measured on the stored pieces, so a disabled collider answers too. Without pieces the point
// itself comes back.
Vec2 PhysicsCollider::ClosestPoint(Vec2 point) const {
    const b2Transform& frame = body.body->GetTransform();
    Vec2 local = FromBox(b2MulT(frame, ToBox(point))), closest = local;
    float nearest = std::numeric_limits<float>::max();
    for (auto& part : parts)
        for (const Piece& piece : part) {
            Vec2 candidate = piece.shape.ClosestPoint(local);
            float distance = (candidate - local).LengthSquared();
            if (distance < nearest) nearest = distance, closest = candidate;
        }
    // A point at distance 0 is returned as given, without the rounding of the way there and back.
    return nearest == 0 ? point : FromBox(b2Mul(frame, ToBox(closest)));
}
