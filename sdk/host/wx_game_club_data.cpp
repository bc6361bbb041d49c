/*
 * Opens the club's data in two steps, Base64 and then AES; a failure in either ends in the same
 * warning and an empty result.
 */
#include "sdk/host/wx_game_club_data.h"

#include "engine/base/log.h"
#include "engine/codec/base64.h"
#include "engine/codec/cipher.h"

namespace Mistvale {

std::optional<std::string> WxGameClubData::DecryptData(const std::string& encryptedData, const std::string& sessionKey,
                                                       const std::string& iv) {
    const auto data = FromBase64(encryptedData), key = FromBase64(sessionKey), start = FromBase64(iv);
    // Deciphers only when all three were decoded, since an empty optional must not be
    // dereferenced.
    auto text = data && key && start ? DecryptAes(*data, *key, *start) : std::nullopt;
    if (!text) Log::Warning("[WxGameClubData] 解析失败");
    return text;
}

}  // namespace Mistvale
