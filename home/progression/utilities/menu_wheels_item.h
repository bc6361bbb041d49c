#pragma once
#include "home/progression/utilities/utility_card.h"

struct WheelData;

// A wheel in the row of the menu. A tap shows it on the castle, and equips it if the player owns it.
class MenuWheelsItem : public UtilityCard {
public:
    std::shared_ptr<WheelData> cachedData;

    void SetData(std::shared_ptr<WheelData> wheel);
    bool CompareData(const std::shared_ptr<WheelData>& wheel) const { return cachedData == wheel; }
    void ShowCardInfo();
};
