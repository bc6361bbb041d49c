#pragma once
#include <memory>

#include "engine/object/component.h"

class GroundPowerUp;
namespace Ravelok::HumanLikeBots {
struct HumanLikeBotProfile;
}

// How the enemy's castle drives before its shot: mostly a little way at random, but never too close to the player's
// castle nor too far from it. An opponent that feels like a person also looks for hills, and any opponent for what
// lies on the ground.
class EnemyCastleDrive : public Component {
public:
    bool WantsToMove() const;
    // Rolls off, drives for a while, and comes to rest.
    Routine Move();
    // At once, also in the middle of a move.
    void Stop();

private:
    using Person = std::shared_ptr<Ravelok::HumanLikeBots::HumanLikeBotProfile>;
    struct Way {
        int direction = 1;
        bool mayMove = true;
        bool forStrip = false;  // on the ground: to get there, or away from it
        bool leavesStrip = false;
    };

    static bool DoesPersonWantToMove(const Person& person);
    static Way ChooseWay();
    static void MindStrips(Way& way);
    static void LeaveStrip(Way& way, const GroundPowerUp& strip);
    static float ChooseSeconds(const Way& way);
    static bool HasToStop(const Way& way);
    void Drive(float strength);

    bool isMoving = false;
};
