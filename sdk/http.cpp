#include "sdk/http.h"

#include "engine/base/format.h"
#include "engine/codec/gzip.h"
#include "engine/net/web.h"
#include "sdk/http_sign.h"
#include "sdk/network_date_time.h"

namespace Mistvale {
namespace {

// "Tue, 15 Nov 1994 08:12:31 GMT", and nothing else.
std::optional<DateTime> ReadHttpDate(const std::string& text) {
    static constexpr std::string_view months = "JanFebMarAprMayJunJulAugSepOctNovDec";
    char weekday[4], month[4], zone[4], more;
    int day, year, hour, minute, second;
    if (text.size() != 29 || std::sscanf(text.c_str(), "%3s, %2d %3s %4d %2d:%2d:%2d %3s%c", weekday, &day, month,
                                         &year, &hour, &minute, &second, zone, &more) != 8)
        return std::nullopt;
    size_t place = months.find(month);
    if (place == std::string_view::npos || place % 3 || std::string_view(zone) != "GMT") return std::nullopt;
    try {
        return DateTime(year, int(place / 3) + 1, day, hour, minute, second);
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

std::optional<std::string> ReplyText(const WebReply& reply) {
    std::string packing = reply.Header("content-encoding");
    if (packing.empty()) return reply.body;
    if (packing != "gzip") return std::nullopt;
    bool isPacked = reply.body.starts_with("\x1f\x8b");
    return isPacked ? Gunzip(reply.body) : reply.body;
}

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        bool isCode = text[i] == '%' && i + 2 < text.size() && std::isxdigit(uint8_t(text[i + 1])) &&
                      std::isxdigit(uint8_t(text[i + 2]));
        if (isCode) {
            plain += char(std::stoi(std::string(text.substr(i + 1, 2)), nullptr, 16));
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

Json::Object SigningPayload(const WebRequest& request) {
    if (request.method != "GET")
        return request.body.empty() ? Json::Object() : Json::Parse(request.body).As<Json::Object>();
    size_t query = request.url.find('?');
    Json::Object payload;
    if (query != std::string::npos)
        for (auto& [name, value] : Http::ParseQueryString(std::string_view(request.url).substr(query)))
            payload.emplace_back(name, value);
    return payload;
}

// A refusal gives nobody anything. It is read as its receiver reads it, so that none can pass for a success there.
struct Refusal {
    int errCode = 0;
    static void Fields(auto& field) { field("errCode", &Refusal::errCode); }
};

}  // namespace

const Http::Headers Http::HeadersJson = {{"Content-Type", "application/json"}};

Task<Http::Raw> Http::Exchange(std::string method, std::string url, Headers headers, std::string body,
                               Options options) {
    WebRequest request{std::move(method), std::move(url), std::move(headers), std::move(body), options.timeout};
    if (options.signatureRequired) HttpSign::Sign(request, SigningPayload(request), options.secretKey);
    if (options.gzip && request.body.size() >= MinContentLengthForGzip) {
        request.body = Gzip(request.body);
        request.headers.emplace_back("Content-Encoding", "gzip");
    }
    // Neither what was asked nor the answer belongs into the log: both can hold secrets.
    std::string address = request.url.substr(0, request.url.find('?'));
    if (*loggingEnabled) Log::Info(Format("[Http] Sending web request: [{0}] {1}", request.method, address));

    WebReply reply = co_await Web::Send(std::move(request));
    Raw raw;
    raw.response.statusCode = reply.status;
    raw.response.statusMsg = reply.error;
    Log::Info("[Http] response code: " + std::to_string(reply.status) + " url: " + address);
    if (!reply.error.empty()) raw.response.error = "Network error: " + reply.error;
    if (auto date = ReadHttpDate(reply.Header("date"))) NetworkDateTime::TakeUtc(*date);

    raw.hasBytes = !reply.body.empty();
    if (!raw.hasBytes) co_return raw;
    raw.response.data = ReplyText(reply);
    if (!options.signatureRequired || !raw.response.data) co_return raw;
    try {
        const bool isRefusal = FromText<Refusal>(*raw.response.data).errCode != 0;
        raw.isTrusted = isRefusal || HttpSign::Verify(reply, *raw.response.data, options.secretKey);
        if (*loggingEnabled && !isRefusal)
            Log::Info(Format("[Http] Check signature {0}: {1}", raw.isTrusted ? "succeeded" : "failed", address));
        if (!raw.isTrusted) raw.response.error = "Response verification failed: " + *raw.response.data;
    } catch (const JsonError& e) {
        Log::Error(std::string("[Http] ") + e.what());
        raw.isTrusted = false;
        raw.response.error = "Bad response from server: " + *raw.response.data;
    }
    co_return raw;
}

Task<HttpResponse<std::string>> Http::Download(std::string url, Headers headers) {
    WebRequest request{"GET", std::move(url), std::move(headers)};
    WebReply reply = co_await Web::Send(std::move(request));
    HttpResponse<std::string> response;
    if (reply.error.empty() && reply.status >= 200 && reply.status < 300) {
        response.data = std::move(reply.body);
    } else {
        response.error = std::to_string(reply.status) + " - " + reply.error;
        Log::Warning("[Http] Request failed: " + *response.error);
    }
    co_return response;
}

std::map<std::string, std::string> Http::ParseQueryString(std::string_view query) {
    std::map<std::string, std::string> pairs;
    if (!query.starts_with('?')) return pairs;
    query.remove_prefix(1);
    for (;;) {
        size_t end = query.find('&');
        std::string_view piece = query.substr(0, end);
        size_t equals = piece.find('=');
        std::string_view value = equals == std::string_view::npos ? std::string_view() : piece.substr(equals + 1);
        pairs[Unescape(piece.substr(0, equals))] = Unescape(value.substr(0, value.find('=')));
        if (end == std::string_view::npos) return pairs;
        query.remove_prefix(end + 1);
    }
}

}  // namespace Mistvale
