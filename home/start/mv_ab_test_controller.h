#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/persistent_singleton.h"
#include "engine/object/task.h"

// In which group of each experiment the player is. The service is asked once a start, before
// the game scene comes up; who knows of no group, or can't be reached, gives group 0.
class MVABTestController : public PersistentSingleton<MVABTestController> {
public:
    static constexpr const char* StarterPackKey = "first_pack";
    static constexpr int StarterPackGroup = 2;  // whose players are offered the starter pack

    std::vector<std::string> ABGroupKeys{StarterPackKey};
    std::map<std::string, int> ABGroups;

    Task<> Init();
    // The player's group; it is told to the reports as well.
    int GetStarterPackNeedShow() const;
};
