#include "field/castle/drive/castle_wheel_tank.h"

#include "field/castle/drive/castle_movement.h"

static const ShaderProperty TreadWay("_Speed");

void CastleWheelTank::Init(Ref<CastleMovement> _castleMovement) {
    castleMovement = _castleMovement;
    size_t count = castleMovement->wheelPoints.size();
    if (count < 2) return Destroy(Ref<SceneObject>(Object()));

    while (points.size() < count) points.insert(points.end() - 1, SceneObject::Create("Point", Object()));
    auto fill = [&](auto& copies, const Ref<SceneObject>& original, size_t wanted) {
        while (original && copies.size() < wanted) copies.push_back(Instantiate(original, Object()));
    };
    fill(wheelGraphics, wheelGraphic, count);
    fill(wheelConnectors, wheelConnector, count - 1);
    fill(middleParts, middlePart, count - 1);
    tracksFactor = 0;
    trackLine->Overrides().SetFloat(TreadWay, 0);
    active = true;
}

void CastleWheelTank::InitUpdate(float direction) {
    tracksFactor += speed * direction * Time::Delta() * tracksSpeed;
    trackLine->Overrides().SetFloat(TreadWay, tracksFactor);
}

void CastleWheelTank::OnLateFrame() {
    if (!active || !castleMovement || castleMovement->tankPositions.size() < points.size()) return;
    PlacePoints();
    PlaceConnectors();
    DrawBelt();
}

// The ends point along the track. What stands between them points away from the ground.
void CastleWheelTank::PlacePoints() {
    const auto& ground = castleMovement->tankPositions;
    size_t last = points.size() - 1;
    for (size_t i = 0; i <= last; ++i) points[i]->transform.SetPosition(ground[i]);
    points[0]->transform.SetRight((ground[1] - ground[0]).Normalized());
    points[last]->transform.SetRight((ground[last] - ground[last - 1]).Normalized());
    for (size_t i = 1; i < last; ++i) {
        Vec2 along = (ground[i + 1] - ground[i]).Normalized() + (ground[i] - ground[i - 1]).Normalized();
        points[i]->transform.SetUp(along.Normalized().Left());
    }
    for (size_t i = 0; i < wheelGraphics.size(); ++i) wheelGraphics[i]->transform.SetPosition(ground[i]);
}

void CastleWheelTank::PlaceConnectors() {
    const auto& ground = castleMovement->tankPositions;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        Vec2 middle = (ground[i] + ground[i + 1]) / 2, way = ground[i + 1] - ground[i];
        if (i < wheelConnectors.size()) {
            Transform& bar = wheelConnectors[i]->transform;
            bar.SetPosition(middle);
            bar.SetRight(way.Normalized());
            bar.SetLocalScale({way.Length(), 0.2f, 1});
        }
        if (i >= middleParts.size()) continue;
        middleParts[i]->transform.SetPosition(middle);
        middleParts[i]->transform.SetUp(castleMovement->Place().Up());  // they carry the castle
    }
}

void CastleWheelTank::DrawBelt() {
    backgroundLine->points.clear();
    for (const auto& point : points) backgroundLine->points.push_back(point->transform.Position().XY());

    auto& belt = trackLine->points;
    belt.clear();
    auto addEnd = [&](const Ref<SceneObject>& end) {
        for (const auto& marker : end->Children()) belt.push_back(marker->transform.Position().XY());
    };
    auto addRun = [&](size_t point, float side) {
        const Transform& place = points[point]->transform;
        belt.push_back((place.Position() + place.Up() * (side * trackOffset)).XY());
    };
    addEnd(points.front());
    for (size_t i = 1; i + 1 < points.size(); ++i) addRun(i, -1);
    addEnd(points.back());
    for (size_t i = points.size() - 2; i > 0; --i) addRun(i, 1);
    if (!belt.empty()) belt.push_back(Vec2(belt.front()));
}
