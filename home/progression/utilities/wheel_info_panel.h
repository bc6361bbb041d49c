#pragma once
#include "home/progression/utilities/utility_info_panel.h"

struct WheelData;

// Describes a wheel, and sells its next level.
class WheelInfoPanel : public UtilityInfoPanel {
public:
    Ref<Label> speedField, fuelField, powerField;  // set by the scene

    std::shared_ptr<WheelData> cachedData;

    void SetData(std::shared_ptr<WheelData> wheel);
    // With what the next level adds.
    void CalculateStats(const WheelData& wheel, int level);
    void Unlock() override;
    void LevelUp() override;

    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
};
