#include "devtools/position_change_detector.h"

#include <utility>

#include "engine/base/format.h"
#include "engine/base/log.h"

namespace {

std::string TextOf(Vec3 place) { return Format("({0:F2}, {1:F2}, {2:F2})", place.x, place.y, place.z); }

}  // namespace

void PositionChangeDetector::ResetCachedPositions() {
    lastLocalPosition = Place().LocalPosition();
    lastWorldPosition = Place().Position();
}

void PositionChangeDetector::OnLateFrame() {
    if (detectLocalPosition) Compare("LOCAL", lastLocalPosition, Place().LocalPosition());
    if (detectWorldPosition) Compare("WORLD", lastWorldPosition, Place().Position());
}

void PositionChangeDetector::Compare(const char* kind, Vec3& last, Vec3 now) const {
    constexpr float nothing = 1e-5f;
    if ((now - last).Length() < nothing) return;
    const Vec3 before = std::exchange(last, now);
    Log::Warning(Format("[PositionChangeDetector] '{0}' {1} position changed!\n  From: {2}\n  To:   {3}",
                        Object()->name, kind, TextOf(before), TextOf(now)));
}
