#pragma once
#include <string>
#include <string_view>

// The 32 bytes of a fingerprint.
std::string Sha256(std::string_view bytes);
// Fingerprints of texts, as lowercase hexadecimal digits.
std::string Sha1Hex(std::string_view bytes);
std::string Sha256Hex(std::string_view bytes);

// A new random identity in its usual form: "0f8fad5b-d9cb-469f-a165-70867728950e".
std::string NewGuid();
