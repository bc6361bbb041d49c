#pragma once
#include <optional>
#include <string>
#include <string_view>

// Bytes as plain letters and digits, for places that only hold text.
std::string ToBase64(std::string_view bytes);
// None for a text that is no such encoding.
std::optional<std::string> FromBase64(std::string_view text);
