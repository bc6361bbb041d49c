#include "engine/net/web.h"

#include <curl/curl.h>

#include <cctype>
#include <chrono>
#include <memory>
#include <stdexcept>

#include "engine/base/letters.h"
#include "engine/net/reachability.h"
#include "engine/object/frame.h"

std::string WebReply::Header(std::string_view lowerCaseName) const {
    auto found = headers.find(lowerCaseName);
    return found == headers.end() ? "" : found->second;
}

namespace Web {
namespace {

constexpr long connectSeconds = 10;
// Whoever says less than this in so long a time has fallen silent, if for a lonely letter now and then.
constexpr long silenceSeconds = 10, bytesPerSecond = 100;
constexpr size_t largestReply = size_t(64) << 20;
// A frame spends no more on all of them, however much there is to read.
constexpr std::chrono::milliseconds longestTurn{4};

// A request on its way.
struct Exchange {
    explicit Exchange(WebRequest asked);
    ~Exchange();

    void Finish(CURLcode result);

    WebRequest request;
    WebReply reply;
    bool isOver = false;
    CURL* handle = curl_easy_init();
    curl_slist* headers = nullptr;
};

// All exchanges share connections, and one look a frame. It goes on as long as something moves: slow frames must not
// make a large film so late that the other side has lost its patience.
class Exchanges {
public:
    static Exchanges& All() {
        static Exchanges& all = *new Exchanges;
        return all;
    }

    void Add(Exchange& exchange) { curl_multi_add_handle(multi, exchange.handle); }
    void Remove(Exchange& exchange) { curl_multi_remove_handle(multi, exchange.handle); }

    // Gives the number of exchanges that are still on their way.
    int TakeUpNews() {
        int running = 0, left = 0;
        const auto end = std::chrono::steady_clock::now() + longestTurn;
        do curl_multi_perform(multi, &running);
        while (running > 0 && std::chrono::steady_clock::now() < end && Wait(0));
        while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            Exchange* exchange = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
            exchange->Finish(message->data.result);
        }
        return running;
    }

    // Whether something can go on.
    bool Wait(int milliseconds) {
        int ready = 0;
        curl_multi_poll(multi, nullptr, 0, milliseconds, &ready);
        return ready > 0;
    }

private:
    Exchanges() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        Frame::At(Frame::Stage::Input, [this] { TakeUpNews(); });
    }
    CURLM* multi;
};

size_t TakeBody(char* data, size_t, size_t count, void* user) {
    std::string& body = static_cast<Exchange*>(user)->reply.body;
    if (body.size() + count > largestReply) return 0;
    body.append(data, count);
    return count;
}

size_t TakeHeader(char* data, size_t, size_t count, void* user) {
    std::string_view line(data, count);
    size_t colon = line.find(':');
    if (colon == std::string_view::npos) return count;
    const std::string name = ToLower(std::string(line.substr(0, colon)));
    std::string_view value = line.substr(colon + 1);
    size_t first = value.find_first_not_of(" \t"), last = value.find_last_not_of(" \t\r\n");
    static_cast<Exchange*>(user)->reply.headers[name] =
        first == std::string_view::npos ? "" : value.substr(first, last - first + 1);
    return count;
}

Exchange::Exchange(WebRequest asked) : request(std::move(asked)) {
    if (!handle) throw std::runtime_error("No web request could be made");
    curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // A proxy would look for the service beside the game on its own computer.
    if (IsThisComputer(request.url)) curl_easy_setopt(handle, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, connectSeconds);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, bytesPerSecond);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, silenceSeconds);
    if (request.timeoutSeconds >= 0) curl_easy_setopt(handle, CURLOPT_TIMEOUT, long(request.timeoutSeconds));
    if (!request.body.empty()) {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    }
    for (auto& [name, value] : request.headers) headers = curl_slist_append(headers, (name + ": " + value).c_str());
    headers = curl_slist_append(headers, "Expect:");
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, TakeHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
    Exchanges::All().Add(*this);
}

Exchange::~Exchange() {
    Exchanges::All().Remove(*this);
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
}

void Exchange::Finish(CURLcode result) {
    isOver = true;
    if (result == CURLE_OK)
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &reply.status);
    else
        reply = {.error = curl_easy_strerror(result)};
}

}  // namespace

Task<WebReply> Send(WebRequest request) {
    auto exchange = std::make_unique<Exchange>(std::move(request));
    co_await Until([&] { return exchange->isOver; });
    co_return std::move(exchange->reply);
}

void Finish(double seconds) {
    using Clock = std::chrono::steady_clock;
    auto end = Clock::now() + std::chrono::duration<double>(seconds);
    while (Exchanges::All().TakeUpNews() > 0 && Clock::now() < end) Exchanges::All().Wait(20);
    Wait::ContinueAll(Moment::Frame);
}

std::string Escape(std::string_view text) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (unsigned char c : text) {
        if (std::isalnum(c) || c == '-' || c == '_' || c == '.' || c == '~')
            escaped += char(c);
        else
            escaped += {'%', digits[c >> 4], digits[c & 15]};
    }
    return escaped;
}

}  // namespace Web
