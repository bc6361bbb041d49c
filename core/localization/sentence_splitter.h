#pragma once
#include <string>
#include <string_view>
#include <utility>

// Some translations fill two text fields; this mark stands between their halves.
namespace SentenceSplitter {

inline constexpr std::string_view BreakToken = "<split>";

// The halves without blanks around them. A sentence without exactly one mark is an error.
std::pair<std::string, std::string> Split(std::string_view sentence);

}  // namespace SentenceSplitter
