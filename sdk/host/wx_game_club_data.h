#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/record.h"

namespace Mistvale {

// What a host tells of the player's doings in the game's club there. It comes locked, and the player's session has the
// key.
struct WxClubJsonData {
    struct Watermark {
        int64_t timestamp = 0;
        std::string appid;
        static void Fields(auto& field) { field("timestamp", &Watermark::timestamp)("appid", &Watermark::appid); }
    };
    struct DataType1 {
        int type = 0;
        static void Fields(auto& field) { field("type", &DataType1::type); }
    };
    struct Data {
        DataType1 dataType;
        int value = 0;
        static void Fields(auto& field) { field("dataType", &Data::dataType)("value", &Data::value); }
    };

    Watermark watermark;
    std::vector<Data> dataList;
    static void Fields(auto& field) {
        field("watermark", &WxClubJsonData::watermark)("dataList", &WxClubJsonData::dataList);
    }
};

class WxGameClubData {
public:
    using OnData = std::function<void(const WxClubJsonData&)>;

    // No host is here to ask: nobody is ever called back.
    static void RequirePrivacyAuthorize(OnData) {}
    static void GetData(OnData) {}

    // All three are Base64. None for what can't be opened.
    static std::optional<std::string> DecryptData(const std::string& encryptedData, const std::string& sessionKey,
                                                  const std::string& iv);
};

}  // namespace Mistvale
