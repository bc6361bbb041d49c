#pragma once
#include <string_view>
#include <vector>

// Thai is written without blanks between its words, yet its lines end only between them: a
// dictionary tells where. For each letter, whether a Thai word begins with it right behind
// another one; nothing at all for a text without Thai.
std::vector<bool> FindThaiWords(std::u32string_view text);
