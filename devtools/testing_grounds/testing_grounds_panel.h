#pragma once
#include <map>

#include "devtools/number_fields.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_params.h"

class Label;
class UnitDestructionTestingGroundsHarness;

// The controls around the testing grounds: who gets a lane, how the selected unit does, and the numbers that it does it
// with. Each number counts as soon as it is written.
class TestingGroundsPanel : public Component {
public:
    // Set by the scene.
    Ref<UnitDestructionTestingGroundsHarness> harness;
    Ref<Label> selectedUnitLabel, castleLabel;
    std::map<std::string, Ref<SceneObject>> unitIconOutlines;  // by the card's id, of those who get a lane
    NumberFields numbers;                                      // of UnitBalanceOverride
    Ref<InputField> unitLevel, castleTier, castleWidthChunks, castleHeightChunks;
    UnitDestructionTestingGroundsParams firstRun;  // for whoever is selected

    void Open();
    void ToggleUnit(const std::string& cardId);
    void TryNumbers(std::string);
    void ForgetNumbers();
    void ChangeUnitLevel(std::string);
    void ChangeCastles(std::string);

    void OnFrame() override;

private:
    void ShowLane();
    void ShowNumbers();
};
