/*
 * Works out the launch that carries a thrown thing from one point to another. The arc solvers
 * reduce the task to an upright plane with WayTo, take the discriminant of the quadratic in the
 * tangent of the launch angle, and let Launch turn one of its roots into a velocity.
 * SolveBallisticArc raises the speed first to what the target needs, so it has no reach to test.
 * TryGetLaunchData goes the other way round: it steps through angles and asks which speed fits.
 * Nothing is kept between calls.
 */
#include "field/bots/ballistics.h"

#include <cmath>
#include <optional>

#include "engine/physics/physics.h"

namespace Ballistics {

namespace {

// Near the edge of reach the roots lie so close together that floats would lose them.
struct Way {
    double across, up;
    double x, z;  // unit direction over the ground
};

double GravityOrWorld(double gravity) { return gravity > 0 ? gravity : std::abs(double(Physics::World().gravity.y)); }

// None when the target is right above or below.
std::optional<Way> WayTo(Vec3 origin, Vec3 target) {
    double x = double(target.x) - double(origin.x), z = double(target.z) - double(origin.z);
    double across = std::hypot(x, z);
    // The direction and the tangent both divide by this distance.
    if (across < 1e-6) return {};
    return Way{across, double(target.y) - double(origin.y), x / across, z / across};
}

// Zero at the edge of reach, negative beyond it. With gravity 10, speed 10 and a level target 10
// away it is 10000 - 10 * 1000 = 0, and the tangent becomes 1, which is 45 degrees.
double Discriminant(const Way& way, double speed, double gravity) {
    double q = speed * speed;
    return q * q - gravity * (gravity * way.across * way.across + 2 * way.up * q);
}

// A target at the very edge of reach may lie a hair beyond it, as floats are.
bool IsInReach(double discriminant, double speed) {
    return discriminant > -std::max(1e-4, 1e-6 * speed * speed * speed * speed);
}

Vec3 Launch(const Way& way, double speed, double gravity, double discriminant, bool highArc) {
    // IsInReach lets values slightly below zero pass, and their root would be NaN.
    double root = std::sqrt(std::max(discriminant, 0.));
    double tan = (speed * speed + (highArc ? root : -root)) / (gravity * way.across);
    double cos = 1 / std::sqrt(tan * tan + 1);
    return {float(way.x * speed * cos), float(speed * tan * cos), float(way.z * speed * cos)};
}

}  // namespace

bool SolveArcAtFixedSpeed(Vec3 origin, Vec3 target, float speed, bool highArc, Vec3& velocity, float gravity) {
    velocity = {};
    auto way = WayTo(origin, target);
    if (speed <= 0 || !way) return false;
    double g = GravityOrWorld(gravity), discriminant = Discriminant(*way, speed, g);
    if (!IsInReach(discriminant, speed)) return false;
    velocity = Launch(*way, speed, g, discriminant, highArc);
    return true;
}

bool SolveArcAtFixedSpeedReversible(Vec3 origin, Vec3 target, float speed, bool highArc, Vec3& velocity,
                                    float gravityMag, bool reverseGravity) {
    // Falling upwards is falling down with the heights mirrored, so both ends are flipped here and
    // the launch is flipped back below.
    if (reverseGravity) origin.y = -origin.y, target.y = -target.y;
    bool isFound = SolveArcAtFixedSpeed(origin, target, speed, highArc, velocity, gravityMag);
    if (reverseGravity) velocity.y = -velocity.y;
    return isFound;
}

bool SolveBallisticArc(Vec3 origin, Vec3 target, bool highArc, Vec3& velocity, float speed, float gravity) {
    velocity = {};
    auto way = WayTo(origin, target);
    if (!way) return false;
    double g = GravityOrWorld(gravity);
    // The root is the slowest speed that gets there: 4 across, 3 up and gravity 10 give sqrt(10 *
    // (3 + 5)) = 8.94. There the discriminant is 0 and both arcs are one; faster launches have
    // two.
    double used = std::max(double(speed), std::sqrt(g * (way->up + std::hypot(way->up, way->across))));
    velocity = Launch(*way, used, g, Discriminant(*way, used, g), highArc);
    return true;
}

bool SolveBallisticArcsMinSpeed(Vec3 origin, Vec3 target, Vec3& velocityLow, Vec3& velocityHigh, float gravity) {
    bool low = SolveBallisticArc(origin, target, false, velocityLow, -1, gravity);
    bool high = SolveBallisticArc(origin, target, true, velocityHigh, -1, gravity);
    return low || high;
}

bool TryGetLaunchData(Vec2 start, Vec2 end, float minSpeed, float maxSpeed, float gravity, Vec2& dir, float& speed,
                      bool /*preferHighArc*/) {
    double across = std::abs(double(end.x) - double(start.x)), up = double(end.y) - double(start.y);
    for (int degrees = 0; degrees <= 360; ++degrees) {
        double angle = degrees * std::acos(-1.) / 180, cos = std::cos(angle);
        // Positive only if the straight line at this angle passes above the target, so that
        // gravity can bring the throw down to it. For a level target 10 away, gravity 10 and
        // speeds from 10 to 11, 27 degrees needs 11.12 and is skipped, 28 needs 10.98 and is
        // taken.
        double fall = 2 * cos * cos * (across * std::tan(angle) - up);
        double needed = fall > 0 ? std::sqrt(gravity * across * across / fall) : 0;
        if (needed <= 0 || needed < minSpeed || needed > maxSpeed) continue;
        speed = float(needed);
        dir = Vec2(float(end.x >= start.x ? cos : -cos), float(std::sin(angle))).Normalized();
        return true;
    }
    dir = {};
    speed = 0;
    return false;
}

bool TryGetLaunchDirections(Vec2 start, Vec2 end, float speed, float gravityMag, Vec2& dirLow, Vec2& dirHigh) {
    Vec3 low, high;
    // Both calls test the same discriminant, so the two arcs are found or missed together.
    bool isFound = SolveArcAtFixedSpeed(start, end, speed, false, low, gravityMag) &&
                   SolveArcAtFixedSpeed(start, end, speed, true, high, gravityMag);
    dirLow = low.XY().Normalized();
    dirHigh = high.XY().Normalized();
    return isFound;
}

}  // namespace Ballistics
