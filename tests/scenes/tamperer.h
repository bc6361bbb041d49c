#pragma once
#include <climits>

#include "core/save/game_data.h"
#include "engine/math/random.h"

// Changes one value in so many, mostly to others of the same kind.
class Tamperer {
public:
    Tamperer(int round, int oneIn) : chance(uint64_t(round)), oneIn(oneIn) {}

    void Change(Mistvale::GameData& save) {
        const Mistvale::GameData sound = save;
        for (const auto& [key, text] : sound.StringStorage) Change(save.StringStorage[key]);
        for (const auto& [key, number] : sound.IntStorage) Change(save.IntStorage[key]);
    }
    void Change(int& number) {
        if (IsTurn()) number = int(Pick({-1, 0, 3, 7, INT_MAX, INT_MIN}).Whole());
    }
    // Most texts are documents themselves.
    void Change(std::string& text) {
        try {
            Json json = Json::Parse(text);
            Change(json);
            text = json.Text();
        } catch (const JsonError&) {
            if (IsTurn()) text = Other(text).As<std::string>();
        }
    }
    void Change(Json& json) {
        if (json.Is<Json::Array>())
            for (Json& item : json.As<Json::Array>()) Change(item);
        if (json.Is<Json::Object>())
            for (auto& [name, value] : json.As<Json::Object>()) Change(value);
        if (!IsTurn()) return;
        if (chance.Range(0, 8) == 0)
            json = Pick({nullptr, true, 1, "", Json::Array(), Json::Object()});
        else if (json.Is<bool>())
            json = !json.As<bool>();
        else if (json.IsNumber())
            json = Pick({-1, 0, 1, 3, 7, 99, INT_MAX, INT_MIN, int64_t(1) << 40, 0.5, -1e30, 1e30});
        else if (json.Is<std::string>())
            json = Other(json.As<std::string>());
        else if (json.Is<Json::Array>())
            ChangeLength(json.As<Json::Array>());
    }

private:
    bool IsTurn() { return chance.Range(0, oneIn) == 0; }
    Json Pick(const std::vector<Json>& from) { return GetRandom(from, chance); }

    Json Other(const std::string& text) {
        const bool isDate = text.size() > 18 && text[10] == 'T';
        if (isDate) return Pick({"0001-01-01T00:00:00", "1970-01-01T00:00:00Z", "9999-12-31T23:59:59.9999999"});
        return Pick({"", "x", std::string(5000, 'W'), "城", "Scout", "-1"});
    }
    void ChangeLength(Json::Array& items) {
        const Json::Array more = items;
        if (chance.Range(0, 2))
            items.insert(items.end(), more.begin(), more.end());
        else
            items.resize(items.size() / 2);
    }

    RandomSource chance;
    const int oneIn;
};
