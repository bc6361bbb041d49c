#pragma once
#include <string>

// Every user of this computer can ask the service. Whether the system says that the connection from this address and
// port to that port of ours belongs to the one who runs the service.
bool IsFromThisUser(const std::string& address, int from, int to);
