#pragma once
#include <memory>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/math/gradient.h"

struct Sprite;

// Keeps spent flames for the next thrower.
class FlamethrowerPoolingController : public MonoSingleton<FlamethrowerPoolingController> {
public:
    // Set by the scene.
    std::vector<std::shared_ptr<const Sprite>> flameSprites;
    Gradient flameColor;
    Ref<SceneObject> flameGO;
    int poolAmount = 30;
    bool allowExpand = true;
    Ref<SceneObject> poolParent;

    std::vector<Ref<SceneObject>> flames;  // in the order in which they were made
    bool initialized = false;

    // One that sleeps. None when all fly and no more may be made.
    Ref<SceneObject> GetFlame();
    void ReturnFlame(Ref<SceneObject> flame);
    void ResetPool();

    // The blasts of a stream flow into each other: a few of them are enough for eyes and ears.
    bool TakeBlast();

protected:
    void OnInitialized() override {}

private:
    void InitializePool();
    Ref<SceneObject> SpawnFlame();

    double nextBlastTime = 0;
};
