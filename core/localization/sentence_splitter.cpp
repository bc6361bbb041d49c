#include "core/localization/sentence_splitter.h"

#include <stdexcept>

namespace {

std::string Trimmed(std::string_view text) {
    constexpr const char* blanks = " \t\r\n";
    size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) return "";
    return std::string(text.substr(first, text.find_last_not_of(blanks) - first + 1));
}

}  // namespace

std::pair<std::string, std::string> SentenceSplitter::Split(std::string_view sentence) {
    if (sentence.empty()) throw std::invalid_argument("Sentence cannot be null or empty.");
    size_t at = sentence.find(BreakToken);
    if (at == sentence.npos || sentence.find(BreakToken, at + BreakToken.size()) != sentence.npos)
        throw std::invalid_argument("Sentence must contain exactly one '<split>' token.");
    return {Trimmed(sentence.substr(0, at)), Trimmed(sentence.substr(at + BreakToken.size()))};
}
