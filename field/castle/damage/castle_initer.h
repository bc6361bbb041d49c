#pragma once
#include "engine/object/component.h"

// Bakes all pictures below its object into one that can be shot to pieces. It does so within one frame, so it is for
// small things, and for trying out.
class CastleIniter : public Component {
public:
    int MaxTextureSize = 4096;
    bool ShrinkToFit = true;
    bool DisableChildren = true;
    int OptimizeCount = 3;  // each makes the mask four times smaller
    bool testOnStart = false;

    void Combine();

    void OnStarted() override {
        if (testOnStart) Combine();
    }
};
