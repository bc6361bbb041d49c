#include "field/combat/units/unit_sleeve.h"

#include "engine/math/direction.h"

void UnitSleeve::OnLateFrame() {
    if (!hand) return;
    Transform& arm = Place();
    // Seen from the figure, so that the same holds for one that looks to the left.
    Vec2 way = (Object()->Parent()->transform.ToLocal(hand->transform.Position()) - arm.LocalPosition()).XY();
    arm.SetLocalAngle(AngleOf(way));
    arm.SetLocalScale({way.Length() / length, 1, 1});
}
