#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// Tells the log each time that its object has moved: whoever wonders what pushes something about adds it there.
class PositionChangeDetector : public Component {
public:
    bool detectLocalPosition = true, detectWorldPosition = true;

    void ResetCachedPositions();

    void OnWoken() override { ResetCachedPositions(); }
    void OnLateFrame() override;

private:
    void Compare(const char* kind, Vec3& last, Vec3 now) const;

    Vec3 lastLocalPosition, lastWorldPosition;
};
