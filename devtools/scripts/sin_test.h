#pragma once
#include <cmath>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/object/scene_object.h"
#include "engine/object/time.h"

// Lets something bob up and down, and writes down what the sine gives.
class SinTest : public Component {
public:
    Ref<SceneObject> mover;  // set by the scene
    float speed = 0, factor = 0, amplitude = 3;

    void OnStarted() override {
        float angle = -5;
        for (int i = 0; i <= 100; ++i, angle += 0.1f)
            Log::Info(Format("index: {0}, result: {1}", angle, std::sin(angle)));
        Log::Info("---");
        for (const float angleNearZero : {-1.f, 0.f, 1.f}) Log::Info(Format("{0}", std::cos(angleNearZero)));
    }
    void OnFrame() override {
        factor += Time::Delta() * speed;
        mover->transform.SetLocalPosition({0, std::sin(factor) * amplitude});
    }
};
