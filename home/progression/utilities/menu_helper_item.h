#pragma once
#include "home/progression/utilities/utility_card.h"

struct HelperItemSO;

// A helper item in the row of the menu. A tap equips it, if the player owns it, and tells more about it.
class MenuHelperItem : public UtilityCard {
public:
    std::shared_ptr<HelperItemSO> cachedData;

    void SetData(std::shared_ptr<HelperItemSO> helper);
    bool CompareData(const std::shared_ptr<HelperItemSO>& helper) const { return cachedData == helper; }
    void ShowCardInfo();
};
