#pragma once
#include "engine/data/record.h"

namespace Mistvale {

// The save document: all progress of the player as values under plain keys. Its version
// grows with every write, so that of two copies the newer one is known.
//
// Every value also stands in the device's preferences under its own key; what the document
// lacks is looked for there.
struct GameData {
    int64_t Version = 0;
    OrderedMap<int> IntStorage;
    OrderedMap<float> FloatStorage;
    OrderedMap<std::string> StringStorage;
    OrderedMap<int> UserPropsData;

    static void Fields(auto& field) {
        field("Version", &GameData::Version)("IntStorage", &GameData::IntStorage);
        field("FloatStorage", &GameData::FloatStorage);
        field("StringStorage", &GameData::StringStorage)("UserPropsData", &GameData::UserPropsData);
    }

    void SetInt(const std::string& key, int value);
    void SetFloat(const std::string& key, float value);
    void SetString(const std::string& key, const std::string& value);
    int GetInt(const std::string& key, int absent = 0);
    float GetFloat(const std::string& key, float absent = 0);
    std::string GetString(const std::string& key, const std::string& absent = "");
    bool HasKey(const std::string& key) const;
    void DeleteKey(const std::string& key);
};

}  // namespace Mistvale
