#pragma once
#include <optional>
#include <string>
#include <string_view>

// Opens a text that was locked with AES in blocks that follow from each other (CBC, filled up as PKCS#7 says). The key
// has 16, 24 or 32 bytes, the start 16. None when they don't fit.
std::optional<std::string> DecryptAes(std::string_view locked, std::string_view key, std::string_view start);
