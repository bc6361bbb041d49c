#pragma once
#include <vector>

#include "engine/motion/tween.h"
#include "engine/object/scene_object.h"

class RVButtonEndScreen;

// The arrow that swings over the dial of the result screen. Where the player stops it decides
// how much more the battle is worth: the middle is best.
class MovingArrowMultiplier : public Component {
public:
    static constexpr float Best = 3;

    // Set by the scene. Angles are counted from the middle of the dial.
    float minRotation = -90, maxRotation = 90;
    float zone1RotLimit = 52, zone2RotLimit = 18;
    float duration = 1.2f;  // seconds of one swing
    Ref<RVButtonEndScreen> rvButton;
    std::vector<Ref<SceneObject>> zones;  // their numbers, from the left to the right

    float multiplier = 0;  // 0 as long as the arrow swings

    // From here on the result stands.
    void StopMoving();

    void OnStarted() override;

private:
    void TurnTo(float angle);
    int ZoneAt(float angle) const;
    void LightUp(int zone);
    void DetermineRewards();

    Tween swing;
    float rotation = 0;
    int litZone = -1;
};
