#pragma once
#include <string>

namespace Mistvale {

// Keys that belong to this installation, not to the source: a value is made when it is first
// asked for, and stays in a file of the player's folder that only they can read. The maker
// of a release puts the real ones there.
std::string Secret(const std::string& name, size_t length);

// What else must outlive the preferences lies there as well. Empty when there is none; keeping an
// empty one forgets it.
std::string KeptSecret(const std::string& name);
void KeepSecret(const std::string& name, const std::string& value);

}  // namespace Mistvale
