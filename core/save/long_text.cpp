#include "core/save/long_text.h"

#include "engine/base/log.h"
#include "engine/codec/base64.h"
#include "engine/data/preferences.h"

namespace {

constexpr size_t pieceLength = 1024;

std::string CountKey(const std::string& key) { return key + "_LongString_SegmentCount"; }
std::string PieceKey(const std::string& key, int index) {
    return key + "_LongString_Segment_New_" + std::to_string(index);
}

}  // namespace

void LongText::Save(const std::string& key, const std::string& text) {
    Preferences& device = Preferences::Device();
    int count = int((text.size() + pieceLength - 1) / pieceLength);
    device.SetInt(CountKey(key), count);
    if (count > 0) {
        device.SetInt(key + "_TotalBytes", int(text.size()));
        for (int i = 0; i < count; ++i)
            device.SetString(PieceKey(key, i),
                             ToBase64(std::string_view(text).substr(size_t(i) * pieceLength, pieceLength)));
        for (int i = count; device.Has(PieceKey(key, i)); ++i) device.Delete(PieceKey(key, i));
    }
}

std::string LongText::Load(const std::string& key) {
    const Preferences& device = Preferences::Device();
    std::string text;
    for (int i = 0, count = device.GetInt(CountKey(key), -1); i < count; ++i) {
        std::string piece = PieceKey(key, i);
        if (!device.Has(piece)) {
            Log::Warning("分段缺失: " + piece);
            return "";
        }
        auto bytes = FromBase64(device.GetString(piece));
        if (!bytes) {
            Log::Error("Base64 解码失败: " + piece);
            return "";
        }
        text += *bytes;
    }
    return text;
}
