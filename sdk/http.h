#pragma once
#include <map>
#include <optional>

#include "engine/base/class_state.h"
#include "engine/base/log.h"
#include "engine/data/record.h"
#include "engine/object/task.h"

namespace Mistvale {

// What came of a request. A status like 404 is no error: the service's own words are in
// the data then.
template <class T>
struct HttpResponse {
    long statusCode = 0;
    std::string statusMsg;
    std::optional<std::string> error;
    std::optional<T> data;
};

// Not within the class: there clang doesn't know the defaults yet.
struct HttpOptions {
    bool gzip = true;
    int timeout = -1;  // seconds; -1 is no limit
    bool signatureRequired = false;
    std::string secretKey = "";
};

// The SDK's HTTP client. Everything that asks the makers' services goes through it, for it
// also packs large bodies, signs what must be signed, and sets the network clock by each
// reply's date.
class Http {
public:
    using Headers = std::vector<std::pair<std::string, std::string>>;
    static const Headers HeadersJson;
    static constexpr size_t MinContentLengthForGzip = 1000;

    using Options = HttpOptions;

    template <class T>
    static Task<HttpResponse<T>> Get(std::string url, Headers headers = Headers(), Options options = Options()) {
        return Request<T>("GET", std::move(url), std::move(headers), "", std::move(options));
    }
    template <class T>
    static Task<HttpResponse<T>> Post(std::string url, Headers headers, std::string body, Options options = Options()) {
        return Request<T>("POST", std::move(url), std::move(headers), std::move(body), std::move(options));
    }
    template <class T>
    static Task<HttpResponse<T>> Put(std::string url, Headers headers, std::string body, Options options = Options()) {
        return Request<T>("PUT", std::move(url), std::move(headers), std::move(body), std::move(options));
    }
    template <class T>
    static Task<HttpResponse<T>> Delete(std::string url, Headers headers = Headers(), Options options = Options()) {
        options.signatureRequired = false;
        return Request<T>("DELETE", std::move(url), std::move(headers), "", std::move(options));
    }
    template <class T>
    static Task<HttpResponse<T>> Request(std::string method, std::string url, Headers headers, std::string body,
                                         Options options);

    // A file as it is, for pictures and sounds (see sdk/publishing/media_downloads.h). Here
    // any status but success is an error.
    static Task<HttpResponse<std::string>> Download(std::string url, Headers headers = Headers());

    // From now on the log tells of each request before it leaves, and whether the reply's signature was right.
    static void EnableLogging() { *loggingEnabled = true; }
    static void DisableLogging() { *loggingEnabled = false; }

    // The pairs behind the question mark, decoded; of two with one name the later holds.
    static std::map<std::string, std::string> ParseQueryString(std::string_view query);

private:
    static inline ClassState<bool> loggingEnabled;

    // The reply before it is read as a record. A text that is none was packed in a way that
    // nobody knows.
    struct Raw {
        HttpResponse<std::string> response;
        bool hasBytes = false, isTrusted = true;
    };
    static Task<Raw> Exchange(std::string method, std::string url, Headers headers, std::string body, Options options);
};

template <class T>
Task<HttpResponse<T>> Http::Request(std::string method, std::string url, Headers headers, std::string body,
                                    Options options) {
    Raw raw =
        co_await Exchange(std::move(method), std::move(url), std::move(headers), std::move(body), std::move(options));
    HttpResponse<T> response{raw.response.statusCode, raw.response.statusMsg, raw.response.error, {}};
    if (!raw.hasBytes || !raw.isTrusted) co_return response;
    if constexpr (std::is_same_v<T, std::string>) {
        response.data = std::move(raw.response.data);
    } else {
        std::string text = raw.response.data.value_or("");
        try {
            response.data = FromText<T>(text);
        } catch (const std::exception& e) {
            Log::Error(std::string("[Http] ") + e.what());
            response.error = "Bad response from server: " + text;
        }
    }
    co_return response;
}

}  // namespace Mistvale
