#pragma once
#include "core/mono_singleton.h"

// Frames what matters now: a castle, both, an aim, a flying shot.
class CameraController : public MonoSingleton<CameraController> {
protected:
    void OnInitialized() override {}
};
