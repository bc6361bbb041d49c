#pragma once
#include <string>

namespace Ravelok::HumanLikeBots {

// For developers: what an opponent made of the power-up between the castles in one turn.
struct PowerUpDecisionLog {
    int roundNumber = 0;
    float timestamp = 0;
    bool hasPowerUpsController = false, hasActivePowerUp = false;
    std::string activePowerUpName = "null";
    bool hasPowerUpController = false;
    std::string boostType;
    std::string initialTargetType;
    int firingUnitIndex = 0;
    std::string firingUnitId;
    bool skipPowerUpTargeting = false;
    std::string skipReason;
    bool enteredPowerUpHandling = false;
    float maxWaitTime = 0, powerUpWaitTime = 0;
    bool actuallyTargetedPowerUp = false, modifiedTargetUsed = false;
    bool hasTargets = false, hasAvoids = false, shouldAvoid = false, shouldTarget = false;
    float winnerChance = 1, chanceRoll = -1;
    std::string outcome;
};

}  // namespace Ravelok::HumanLikeBots
