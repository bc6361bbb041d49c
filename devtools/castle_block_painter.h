#pragma once
#include "engine/object/component.h"

class CastleBuildingTest;

// Lets a developer set and take the blocks of a CastleBuildingTest by tapping on them, and shoot holes into what they
// make.
class CastleBlockPainter : public Component {
public:
    Ref<CastleBuildingTest> castle;  // set by the scene

    void Toggle(int x, int y);
    // Sets the next block that the game would let it have.
    void Raise(int column);
    void NextLevel();
    // From now on taps tear holes into a copy of the castle, or set blocks again.
    void BreakOrMend();

    void OnFrame() override;

private:
    Ref<SceneObject> ruin;
};
