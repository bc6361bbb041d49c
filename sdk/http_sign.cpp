#include "sdk/http_sign.h"

#include <algorithm>
#include <charconv>

#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/codec/hash.h"
#include "engine/text/lower_case.h"

namespace Mistvale {
namespace {

constexpr int64_t freshness = 300'000;  // milliseconds

std::string TextOf(const Json& value) {
    if (value.IsNull()) return "";
    return value.Is<std::string>() ? value.As<std::string>() : value.Text();
}

}  // namespace

int64_t HttpSign::Now() {
    return (DeviceClock::UtcNow() - DateTime::FromUnix(0)).Ticks() / (TimeSpan::TicksPerSecond / 1000);
}

void HttpSign::Sign(WebRequest& request, const Json::Object& payload, std::string_view secretKey) {
    int64_t timestamp = Now();
    std::string nonce = NewGuid();
    request.headers.emplace_back(HeaderTimestamp, std::to_string(timestamp));
    request.headers.emplace_back(HeaderNonce, nonce);
    request.headers.emplace_back(HeaderSignature, GetSignature(payload, timestamp, nonce, secretKey));
}

std::string HttpSign::GetSignature(Json::Object payload, int64_t timestamp, std::string_view,
                                   std::string_view secretKey) {
    std::stable_sort(payload.begin(), payload.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::string text;
    for (const auto& [name, value] : payload) text += TextOf(value) + "_";
    text += std::to_string(timestamp) + "_";
    text += secretKey;
    return Sha256Hex(LowerCase(text));
}

bool HttpSign::AreEqual(std::string_view a, std::string_view b) {
    unsigned char difference = a.size() != b.size();
    for (size_t i = 0; i < std::min(a.size(), b.size()); ++i) difference |= static_cast<unsigned char>(a[i] ^ b[i]);
    return difference == 0;
}

bool HttpSign::Verify(const WebReply& reply, std::string_view body, std::string_view secretKey) {
    std::string signature = reply.Header("x-api-signature"), stamp = reply.Header("x-api-ts");
    if (signature.empty() || stamp.empty()) {
        Log::Error("Response signature or timestamp is empty");
        return false;
    }
    int64_t timestamp = 0;
    const char* end = stamp.data() + stamp.size();
    if (auto read = std::from_chars(stamp.data(), end, timestamp); read.ec != std::errc() || read.ptr != end) {
        Log::Error("Response parsed timestamp is not long type");
        return false;
    }
    std::string expected = Sha256Hex(LowerCase(std::string(body) + "_" + stamp + "_" + std::string(secretKey)));
    int64_t now = Now();
    bool isFresh = timestamp > now - freshness && timestamp < now + freshness;
    if (AreEqual(expected, signature) && isFresh) {
        Log::Info("Response verified success");
        return true;
    }
    // The expected signature would let anybody who reads the log sign this reply.
    Log::Error(Format("Response verification failed: {0}", signature));
    return false;
}

}  // namespace Mistvale
