#pragma once
#include <string>

#include "engine/data/json.h"

// Spreads the players over the groups of each experiment in content/config/experiments.json. A
// player stays in theirs for as long as the groups are the same.
namespace Experiments {

// Keys with commas between them; experiments that nobody runs are left out.
Json GroupsOf(const std::string& player, const std::string& keys);

}  // namespace Experiments
