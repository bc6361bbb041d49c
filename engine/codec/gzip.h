#pragma once
#include <optional>
#include <string>
#include <string_view>

std::string Gzip(std::string_view bytes);
// None for damaged data, or data that grows beyond the limit.
std::optional<std::string> Gunzip(std::string_view bytes, size_t limit = size_t(64) << 20);
