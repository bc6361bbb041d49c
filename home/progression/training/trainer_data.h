#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/known_things.h"

struct Sprite;

// What is saved about a trainer.
struct TrainerData {
    std::string trainerName, trainerNameCN;  // the key, and what the player reads
    bool unlocked = false;
    int level = 0;  // shown one higher
    int unlockAtArena = 0;

    static void Fields(auto& field) {
        field("trainerName", &TrainerData::trainerName, Known::Picture.In("trainers/"));
        field("trainerNameCN", &TrainerData::trainerNameCN);
        field("unlocked", &TrainerData::unlocked)("level", &TrainerData::level);
        field("unlockAtArena", &TrainerData::unlockAtArena, Known::Arena);
    }
};

struct TrainerVisualData {
    std::string trainerName;
    std::shared_ptr<const Sprite> trainerIcon, trainerVisual;
};

// Who trains a new player's units, and how long it takes: Assets<TrainingSchool>::Load("config/trainers").
struct TrainingSchool {
    std::vector<TrainerData> trainers;
    std::vector<float> speeds;          // of a trainer, by level
    std::vector<float> secondsPerStep;  // of a training, by how far the unit has got

    static void Fields(auto& field) {
        using S = TrainingSchool;
        field("trainers", &S::trainers)("speeds", &S::speeds)("secondsPerStep", &S::secondsPerStep);
    }
};
