#pragma once
#include "core/mono_singleton.h"

// Who trains: the trainers and their levels.
class TrainersController : public MonoSingleton<TrainersController> {
protected:
    void OnInitialized() override {}
};
