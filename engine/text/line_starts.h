#pragma once
#include <string_view>
#include <vector>

// Thai, Chinese and Japanese are written without blanks between their words, yet a line should end between them: a
// dictionary tells where. For each letter, whether a line may begin with it right behind another one; nothing at all
// for a text in other scripts.
std::vector<bool> FindLineStarts(std::u32string_view text);
