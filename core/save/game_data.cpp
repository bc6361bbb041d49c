#include "core/save/game_data.h"

#include "engine/data/preferences.h"

namespace Mistvale {

void GameData::SetInt(const std::string& key, int value) {
    IntStorage[key] = value;
    Preferences::Device().SetInt(key, value);
}

void GameData::SetFloat(const std::string& key, float value) {
    FloatStorage[key] = value;
    Preferences::Device().SetFloat(key, value);
}

void GameData::SetString(const std::string& key, const std::string& value) {
    StringStorage[key] = value;
    Preferences::Device().SetString(key, value);
}

int GameData::GetInt(const std::string& key, int absent) {
    if (const int* found = IntStorage.Find(key)) return *found;
    return IntStorage[key] = Preferences::Device().GetInt(key, absent);
}

float GameData::GetFloat(const std::string& key, float absent) {
    if (const float* found = FloatStorage.Find(key)) return *found;
    return FloatStorage[key] = Preferences::Device().GetFloat(key, absent);
}

std::string GameData::GetString(const std::string& key, const std::string& absent) {
    if (const std::string* found = StringStorage.Find(key)) return *found;
    return StringStorage[key] = Preferences::Device().GetString(key, absent);
}

bool GameData::HasKey(const std::string& key) const {
    const std::string* text = StringStorage.Find(key);
    const bool hasText = text && !text->empty();  // an empty one was only asked for
    return hasText || IntStorage.Find(key) || FloatStorage.Find(key) || Preferences::Device().Has(key);
}

void GameData::DeleteKey(const std::string& key) {
    IntStorage.Remove(key);
    FloatStorage.Remove(key);
    StringStorage.Remove(key);
    Preferences::Device().Delete(key);
}

}  // namespace Mistvale
