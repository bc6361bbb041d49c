#pragma once
#include <cstdlib>

// Whether a developer plays: the variable CASTLES_DEVELOPER is set.
inline bool HasDeveloperRights() { return std::getenv("CASTLES_DEVELOPER") != nullptr; }
