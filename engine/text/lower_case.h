#pragma once
#include <string>
#include <string_view>

// Small letters in place of capitals, in every alphabet. Each stands for itself, whatever word it is in.
std::string LowerCase(std::string_view text);
