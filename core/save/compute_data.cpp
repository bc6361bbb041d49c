#include "core/save/compute_data.h"

#include "engine/base/log.h"
#include "engine/codec/hash.h"
#include "sdk/secrets.h"

namespace Mistvale {
namespace {

const char* const protectedKeys[] = {
    "Coins", "Wood", "Gems", "WildCards", "NoRVTempBoughtDate", "IsTemporaryNoRVActive", "Units", "BattleConclusion"};

std::string Salt() { return Secret("save salt", 38); }

bool IsEnvelope(const Json& json) { return json.Find("data") && json.Find("computeData"); }

}  // namespace

std::string ComputeSaltedHash(std::string_view text) { return Sha1Hex(std::string(text) + Salt()); }

std::string ComputeSaltedHashV2(std::string_view text, std::string_view openId) {
    return Sha1Hex(std::string(text) + Salt() + std::string(openId));
}

void ProtectValues(GameData& gameData, const std::string& openId) {
    for (const char* key : protectedKeys) {
        if (!gameData.HasKey(key)) continue;
        std::string text = gameData.GetString(key);
        if (text.empty()) continue;
        try {
            Json stored = Json::Parse(text);
            Json value = IsEnvelope(stored) ? *stored.Find("data") : stored;
            std::string hash = ComputeSaltedHashV2(value.Text(), openId);
            gameData.SetString(key, Json(Json::Object{{"data", value}, {"computeData", hash}}).Text());
        } catch (const JsonError&) {
            continue;  // whoever loads it will say so, and begin anew
        }
    }
}

bool DataSecurityInspection(GameData& cloudData, const std::string& openId) {
    try {
        for (const char* key : protectedKeys) {
            const std::string* text = cloudData.StringStorage.Find(key);
            if (!text || text->empty()) continue;
            auto envelope = FromText<ComputeData<Json>>(*text);
            if (ComputeSaltedHashV2(envelope.data.Text(), openId) != envelope.computeData) return false;
        }
        return true;
    } catch (const std::exception&) {
        Log::Error("校验数据是报错，可能存在篡改风险！！}");
        return false;
    }
}

}  // namespace Mistvale
