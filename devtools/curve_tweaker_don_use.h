#pragma once
#include <array>

#include "devtools/number_fields.h"
#include "field/battlefield/curve_tweaker.h"

// Shapes ground from a curve by hand. It tells the distance between the castles in place of the highest point.
class CurveTweakerDonUSE : public CurveTweaker {
public:
    float castlesDistance = 0;

    void GenerateTerrain() override {
        if (ChoosePlaces()) castlesDistance = Distance(castleSpawnPositions[0], castleSpawnPositions[1]);
    }
};

// The numbers of such a curve, which a developer writes into fields, and flags where things would stand on it.
class CurvePanel : public Component {
public:
    struct Number {
        const char* words;
        float CurveTweaker::*value;
    };
    static const std::array<Number, 9> numbers;

    // Set by the scene.
    Ref<CurveTweakerDonUSE> curve;
    std::vector<Ref<InputField>> fields;  // one for each number
    Ref<Label> distance;

    void Build();
    void Stretch();
    void Smooth();  // after something else has changed the line
    void ChoosePlaces();

    void OnStarted() override;

private:
    void ReadNumbers();
};
