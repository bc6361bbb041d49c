#include "field/battlefield/curve_tweaker.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/math/random.h"

namespace {

Vec2 Shortened(Vec2 v, float longest) { return v.Length() > longest ? v.Normalized() * longest : v; }

// Two points of a map, made where they are missing.
void Place(MapData& map, std::vector<Ref<SceneObject>>& points, std::array<const char*, 2> names,
           std::array<Vec3, 2> places) {
    if (points.size() != 2) points.assign(2, nullptr);
    for (size_t i = 0; i < 2; ++i) {
        if (!points[i]) points[i] = SceneObject::Create(names[i], map.Object());
        points[i]->transform.SetPosition(places[i]);
    }
}

}  // namespace

void CurveTweaker::OnWoken() {
    if (!topController) topController = Get<SplineShape>();
    BuildSpline();
}

void CurveTweaker::OnStarted() {
    if (castleSpawnPositions.empty()) GenerateTerrain();
}

void CurveTweaker::BuildSpline() {
    BuildTopSpline();
    BuildGroundSpline();
}

float CurveTweaker::StartOf(float length) const { return align == Left ? 0 : align == Center ? -length / 2 : -length; }

void CurveTweaker::BuildTopSpline() {
    if (!topController) return;
    Spline& line = topController->line;
    line.Clear();
    const int pieces = int(std::ceil(totalLength / pointSpacing));
    for (int i = 0; i <= pieces; ++i) {
        const float way = float(i) / float(pieces);
        line.Add({Vec2{StartOf(totalLength) + way * totalLength, heightCurve.At(way) * amplitude}});
    }
    if (autoSmooth) SmoothSpline(line, tangentScale);
    topController->Refresh();
}

void CurveTweaker::SmoothSpline(Spline& spline, float scale) {
    const int last = spline.Count() - 1;
    if (last < 1) return;
    for (int i = 0; i <= last; ++i) {
        SplinePoint point = spline.Point(i);
        const Vec3 before = spline.Point(std::max(i - 1, 0)).position;
        const Vec3 after = spline.Point(std::min(i + 1, last)).position;
        const float reach = (Distance(point.position, before) + Distance(point.position, after)) / 2 * scale;
        const Vec2 tangent = Shortened((after - before).XY() / 2 * scale, reach);
        point.mode = SplinePoint::Tangents::Continuous;
        point.left = i == 0 ? Vec2() : -tangent;
        point.right = i == last ? Vec2() : tangent;
        spline.Set(i, point);
    }
}

// The earth follows the line with shorter tangents, and is closed far below it.
void CurveTweaker::BuildGroundSpline() {
    if (!topController || !groundController || topController->line.Count() < 2) return;
    const Spline& line = topController->line;
    Spline& earth = groundController->line;
    earth.Clear();
    const float longest = 0.35f * pointSpacing;
    float lowest = line.Point(0).position.y;
    for (int i = 0, last = line.Count() - 1; i <= last; ++i) {
        SplinePoint point = line.Point(i);
        point.mode = SplinePoint::Tangents::Continuous;
        point.left = i == 0      ? Vec2()
                     : i == last ? Vec2(std::max(point.left.x, -longest), 0)
                                 : Shortened(point.left, longest);
        point.right = i == last ? Vec2()
                      : i == 0  ? Vec2(std::min(point.right.x, longest), 0)
                                : Shortened(point.right, longest);
        earth.Add(point);
        lowest = std::min(lowest, point.position.y);
    }
    constexpr float overhang = 0.1f;
    const float bottom = lowest - groundDepth;
    SplinePoint right{Vec2{line.Point(line.Count() - 1).position.x + overhang, bottom}};
    SplinePoint left{Vec2{line.Point(0).position.x - overhang, bottom}};
    if (roundGroundCorners) {
        const float radius = std::min(pointSpacing, groundDepth) * 0.3f;
        right = {right.position, SplinePoint::Tangents::Continuous, {-radius, 0}, {0, -radius}};
        left = {left.position, SplinePoint::Tangents::Continuous, {0, -radius}, {radius, 0}};
    }
    earth.Add(right);
    earth.Add(left);
    earth.isClosed = true;
    groundController->Refresh();
}

void CurveTweaker::StretchSpline() {
    StretchTop();
    BuildGroundSpline();
}

void CurveTweaker::StretchTop() {
    if (!topController || topController->line.Count() < 2) return;
    Spline& line = topController->line;
    const float start = line.Point(0).position.x;
    const float length = std::abs(line.Point(line.Count() - 1).position.x - start);
    if (length < 1e-6f) return;
    const float factor = targetLength / length, newStart = align == Left ? start : StartOf(targetLength);
    for (int i = 0; i < line.Count(); ++i) {
        SplinePoint point = line.Point(i);
        point.position.x = newStart + (point.position.x - start) * factor;
        point.left.x *= factor;
        point.right.x *= factor;
        line.Set(i, point);
    }
    if (autoSmooth) SmoothSpline(line, tangentScale);
    topController->Refresh();
}

void CurveTweaker::RefreshTerrain() {
    Log::Info("REFRESH");
    if (!topController) return;
    SmoothSpline(topController->line, tangentScale);
    topController->Refresh();
    BuildGroundSpline();
}

std::vector<Vec3> CurveTweaker::PointsWithin(float from, float to) const {
    std::vector<Vec3> points;
    const Spline& line = topController->line;
    for (int i = 0; i < line.Count(); ++i)
        if (const Vec3 point = line.Point(i).position; point.x >= from && point.x <= to) points.push_back(point);
    return points;
}

void CurveTweaker::GenerateTerrain() {
    if (ChoosePlaces()) GetHighestPointOnTerrain();
}

bool CurveTweaker::ChoosePlaces() {
    castleSpawnPositions.clear();
    if (!topController || topController->line.Count() < 2) return false;
    const Spline& line = topController->line;
    const float start = line.Point(0).position.x;
    const auto players = PointsWithin(start + minDistanceFromStart, start + totalLength / 2);
    if (players.empty()) return false;
    const Vec3 player = GetRandom(players);
    const auto enemies = PointsWithin(player.x + minCastleDistance, player.x + maxCastleDistance);
    const Vec3 enemy = enemies.empty() ? line.Point(line.Count() - 1).position : GetRandom(enemies);

    const Transform& place = topController->Place();
    castleSpawnPositions = {place.ToWorld(player), place.ToWorld(enemy)};
    const float middle = (player.x + enemy.x) / 2;
    const Vec3 powerUp = place.ToWorld(Vec2(middle, line.HeightAt(middle)));
    if (mapData)
        SyncToMapData(castleSpawnPositions[0], castleSpawnPositions[1], powerUp,
                      powerUp + Vec3(0, powerUpVerticalOffset));
    return true;
}

void CurveTweaker::SyncToMapData(Vec3 player, Vec3 enemy, Vec3 powerUp, Vec3 upperPowerUp) {
    ::Place(*mapData, mapData->castleSpawnPoints, {"PlayerCastleSpawn", "EnemyCastleSpawn"}, {player, enemy});
    ::Place(*mapData, mapData->powerUpPoints, {"PowerUpBase", "PowerUpUpper"}, {powerUp, upperPowerUp});
}

float CurveTweaker::GetHighestPointOnTerrain() const {
    if (!topController || topController->line.Count() == 0) return 0;
    Vec3 highest = topController->Place().ToWorld(topController->line.Point(0).position);
    for (int i = 1; i < topController->line.Count(); ++i)
        if (const Vec3 point = topController->Place().ToWorld(topController->line.Point(i).position);
            point.y > highest.y)
            highest = point;
    Log::Info(
        Format("[CurveTweaker] Highest point ≈ {0} (y={1})", Format("({0}, {1})", highest.x, highest.y), highest.y));
    return highest.y;
}
