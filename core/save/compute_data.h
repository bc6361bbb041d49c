#pragma once
#include <string>
#include <string_view>

#include "core/save/game_data.h"

namespace Mistvale {

// The envelope around the values that money can buy: next to each stands a salted
// fingerprint that only this player's game can make.
template <class T>
struct ComputeData {
    T data{};
    std::string computeData;
    static void Fields(auto& field) { field("data", &ComputeData::data)("computeData", &ComputeData::computeData); }
};

// Of a text, with the secret salt; the second one belongs to one player.
std::string ComputeSaltedHash(std::string_view text);
std::string ComputeSaltedHashV2(std::string_view text, std::string_view openId);

// Puts every protected value of the document into an envelope of this player. One that has
// an envelope already only gets a fresh fingerprint, so it may be done again at any time.
void ProtectValues(GameData& gameData, const std::string& openId);
// Whether each protected value still has its own fingerprint.
bool DataSecurityInspection(GameData& cloudData, const std::string& openId);

}  // namespace Mistvale
