#pragma once
#include <memory>

#include "engine/draw/image.h"
#include "engine/math/rect.h"
#include "engine/object/scene_object.h"

// Bakes the many blocks of a castle into one picture that can be shot to pieces. It is made on the processor, so that
// a castle has the same health on every machine.
class SpriteMergerTest : public Component {
public:
    Ref<SceneObject> sourceRoot, targetRoot;  // none: this object
    bool disableChildrenAfterCombine = true;
    int fixedTextureSize = 1024;
    int OptimizeCount = 3;  // each makes the mask four times smaller
    int colliderCellSize = 32;
    bool isCastle = true;  // else the tower in the middle

    // Takes a few frames.
    void CombineNow() { Start(CombineRoutine()); }
    Routine CombineRoutine();
    bool IsBaked() const { return isBaked; }
    // Leaves nothing of what was baked.
    void TearDownCombinedSprite();

    struct Pixels {
        int optimizeCount = 3, colliderCellSize = 32;
        bool isCastle = true;
    };
    // The frame is the place that the picture fills, in the space of the target.
    static void MakeDestructible(SceneObject& target, std::shared_ptr<const Image> picture, Rect frame, Pixels pixels);

private:
    bool isBaked = false;
};
