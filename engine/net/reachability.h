#pragma once
#include <string>

// Whether this computer has a way to an address on the web at all. Asks nobody, so it takes no time: a server that is
// down counts as reachable, and this computer itself always is.
bool IsReachable(const std::string& url);

// Whether the address lies on this computer itself, as the service beside the game does.
bool IsThisComputer(const std::string& url);
