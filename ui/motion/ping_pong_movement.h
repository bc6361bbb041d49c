#pragma once
#include <cmath>

#include "engine/object/component.h"

// Goes to and fro along x, by the game's clock: after a stop it is where it would have been.
class PingPongMovement : public Component {
public:
    float speed = 2, distance = 5;
    bool isCentered = true, goNegativeDirectionWhenNotCentered = false;
    bool allowStop = true, isMoving = true;

    void StopMoving() { isMoving = isMoving && !allowStop; }
    void ResumeMoving() { isMoving = true; }

    void OnStarted() override { startPosition = Place().Position(); }
    void OnFrame() override {
        if (!isMoving) return;
        double time = Time::Now() * speed;
        float way = isCentered ? PingPong(time, 2 * distance) - distance
                               : PingPong(time, distance) * (goNegativeDirectionWhenNotCentered ? -1 : 1);
        Place().SetPosition(startPosition + Vec3{way, 0, 0});
    }

private:
    static float PingPong(double time, double length) {
        double place = std::fmod(time, 2 * length);
        return float(length - std::abs(place - length));
    }

    Vec3 startPosition;
};
