#include "player/career/units_usage_tracking_controller.h"

#include <algorithm>

void UnitsUsageTrackingController::IncreaseCardUsage(const std::string& id) {
    if (id.empty()) return;
    auto known = std::ranges::find(cardUsages, id, &CardUsage::id);
    if (known == cardUsages.end())
        cardUsages.push_back({id, 1});
    else
        ++known->numOfUses;
}

int UnitsUsageTrackingController::GetUsage(const std::string& id) const {
    auto known = std::ranges::find(cardUsages, id, &CardUsage::id);
    return known == cardUsages.end() ? 0 : known->numOfUses;
}
