/*
 * Gives a copy of a text in small or capital letters, byte by byte.
 */
#pragma once
#include <cctype>
#include <string>

// Only Latin letters change.
inline std::string ToLower(std::string text) {
    // tolower mustn't get a negative value, which a plain char can be.
    for (char& letter : text) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return text;
}
inline std::string ToUpper(std::string text) {
    for (char& letter : text) letter = char(std::toupper(static_cast<unsigned char>(letter)));
    return text;
}
