#pragma once
#include "engine/object/component.h"

// Keys for developers: R grants a reward, which flies home; B sets off a blast under the
// pointer; S lets the game run seven times as fast, or as usual; V takes every video for
// watched, or not. They are there when the variable CASTLES_DEVELOPER is set.
class DeveloperKeys : public Component {
public:
    static bool AreWanted();

    void OnFrame() override;

private:
    void GrantReward();
    void Blast(Vec2 at);
};
