#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/data/json.h"
#include "engine/net/web.h"

namespace Mistvale {

// Proves to the makers' service that a request comes from a holder of the shared key, and
// checks that its replies do, and are fresh. It reads the device's clock.
class HttpSign {
public:
    static constexpr const char* HeaderTimestamp = "X-Api-Ts";
    static constexpr const char* HeaderNonce = "X-Api-Nonce";
    static constexpr const char* HeaderSignature = "X-Api-Signature";

    static int64_t Now();  // milliseconds since 1970, UTC
    static void Sign(WebRequest& request, const Json::Object& payload, std::string_view secretKey);
    // The nonce travels with the request, but is no part of what is signed.
    static std::string GetSignature(Json::Object payload, int64_t timestamp, std::string_view nonce,
                                    std::string_view secretKey);
    // Whether two signatures are the same, without a hint where they begin to differ.
    static bool AreEqual(std::string_view a, std::string_view b);
    static bool Verify(const WebReply& reply, std::string_view body, std::string_view secretKey);
};

}  // namespace Mistvale
