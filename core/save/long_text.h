#pragma once
#include <string>

// A text of any length in the device's preferences, in pieces of 1024 bytes. Like them it reaches the disk with its
// frame.
namespace LongText {

void Save(const std::string& key, const std::string& text);
// Empty when there is none, or a piece is missing or damaged.
std::string Load(const std::string& key);

}  // namespace LongText
