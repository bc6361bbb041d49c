#pragma once
#include "core/mono_singleton.h"

// Who trains: the trainers and their levels.
class TrainersController : public MonoSingleton<TrainersController> {
public:
    std::vector<Ref<SceneObject>> trainerAgents;  // their figures in the menu, set by the scene

    // Shows one of them; -1 hides all.
    void EnableTrainerAgentByIndex(int trainerIndex) {
        for (size_t i = 0; i < trainerAgents.size(); ++i) trainerAgents[i]->SetActive(int(i) == trainerIndex);
    }

protected:
    void OnInitialized() override {}
};
