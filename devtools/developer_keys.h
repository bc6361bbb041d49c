#pragma once
#include "engine/object/component.h"

class DebugController;
class TestingGroundsPanel;

// Keys for developers: C opens the cheats panel, T the testing grounds, from the menu; R grants a reward, which flies
// home; B sets off a blast under the pointer, E carves a valley there; S lets the game run seven times as fast, or as
// usual; V takes every video for watched, or not; D drops the seed of the curve ground. They are there for who
// has developers' rights.
class DeveloperKeys : public Component {
public:
    // Set by the scene.
    Ref<DebugController> cheats;
    Ref<TestingGroundsPanel> testingGrounds;

    void OnFrame() override;

private:
    void GrantReward();
    void Blast(Vec2 at);
    void CarveValley(Vec2 at);
};
