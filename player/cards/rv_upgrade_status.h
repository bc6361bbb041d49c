#pragma once
#include <string>

// Whether a card may be levelled up by watching a video.
struct RVUpgradeStatus {
    std::string ID;
    bool canShowRV = false;

    static void Fields(auto& field) { field("ID", &RVUpgradeStatus::ID)("canShowRV", &RVUpgradeStatus::canShowRV); }
};
