#include "field/combat/units/unit_platform.h"

#include "engine/math/numbers.h"
#include "field/castle/castle_maker.h"
#include "field/combat/quaternion_util.h"

void UnitPlatform::OnStarted() {
    auto castle = GetInParents<CastleMaker>();
    angleSource = castle ? castle->Object() : Object();
}

void UnitPlatform::OnLateFrame() {
    Place().SetRotation(QuaternionUtil::SmoothDamp(Place().Rotation(), {}, turning, rotateTime));
    if (!gear) return;
    if (!angleSource) angleSource = Object();
    float tilt = DeltaAngle(Place().Angle(), angleSource->transform.Angle());
    gear->transform.SetLocalAngle(tilt * gearDegreePerPlatformDegree);
}
