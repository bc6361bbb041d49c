#include "engine/net/reachability.h"

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <memory>

namespace {

std::string HostOf(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    char* host = nullptr;
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK ||
        curl_url_get(parts.get(), CURLUPART_HOST, &host, 0) != CURLUE_OK)
        return "";
    const std::unique_ptr<char, decltype(&curl_free)> text(host, curl_free);
    return host;
}

bool HasNetwork() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true;  // nobody can tell
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> list(first, freeifaddrs);
    for (const ifaddrs* device = first; device; device = device->ifa_next) {
        const bool hasAddress =
            device->ifa_addr && (device->ifa_addr->sa_family == AF_INET || device->ifa_addr->sa_family == AF_INET6);
        constexpr unsigned ready = IFF_UP | IFF_RUNNING;
        if (hasAddress && (device->ifa_flags & ready) == ready && !(device->ifa_flags & IFF_LOOPBACK)) return true;
    }
    return false;
}

}  // namespace

bool IsThisComputer(const std::string& url) {
    const std::string host = HostOf(url);
    return host == "localhost" || host.starts_with("127.") || host == "[::1]";
}

bool IsReachable(const std::string& url) { return IsThisComputer(url) || HasNetwork(); }
