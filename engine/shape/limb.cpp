#include "engine/shape/limb.h"

#include <algorithm>
#include <cmath>

#include "engine/math/angle.h"

LimbPose SolveLimb(Vec2 root, float upperLength, float lowerLength, Vec2 target, bool bendsLeft) {
    Vec2 way = target - root;
    float shortest = std::abs(upperLength - lowerLength), longest = upperLength + lowerLength;
    float reach = std::clamp(way.Length(), std::max(shortest, 1e-4f), longest);
    Vec2 along = way.LengthSquared() > 1e-10f ? way.Normalized() : Vec2::Right();

    // The joint lies on both circles about the ends: this far along the way, this far beside it.
    float forward = (upperLength * upperLength - lowerLength * lowerLength + reach * reach) / (2 * reach);
    float aside = std::sqrt(std::max(0.f, upperLength * upperLength - forward * forward));
    LimbPose pose;
    pose.joint = root + along * forward + along.Left() * (bendsLeft ? aside : -aside);
    pose.end = root + along * reach;
    Vec2 upper = pose.joint - root, lower = pose.end - pose.joint;
    pose.upperAngle = ToDegrees(std::atan2(upper.y, upper.x));
    pose.lowerAngle = ToDegrees(std::atan2(lower.y, lower.x));
    return pose;
}
