#pragma once
#include <string>

#include "engine/object/component.h"

// Writes the names of a saved week's rivals into a text file, for whoever reads them through.
class WLBPlayersNamesDebugDump : public Component {
public:
    std::string fileName = "LeaderboardPlayersFile", key = "WeeklyLeaderboardPlayersData";
    std::string outputFileName = "WLB_PlayerNames_Dump.txt";

    void DumpNames() const;
    // On one line, without space around it.
    static std::string CleanName(std::string raw);
};
