#pragma once
#include <string>

namespace Mistvale {

// An id of this device, made when it is first needed.
std::string LastingId(const char* key);

}  // namespace Mistvale
