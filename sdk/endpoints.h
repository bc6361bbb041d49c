#pragma once
#include <string>
#include <vector>

namespace Mistvale {

// Where the makers' services answer. On a desktop it is the stand-in that comes with the
// game, unless the settings name another address.
class Endpoints {
public:
    static std::string Base() { return base; }
    static void SetBase(std::string address) { base = std::move(address); }

    static std::string Storage() { return base + "/storage"; }
    static std::string LogStore() { return base + "/logstores/log/track"; }
    static std::string TestLogStore() { return base + "/logstores/test_log1/track"; }
    // Asked in this order: the second one only where there is one.
    static std::vector<std::string> RemoteConfig(const std::string& appId);
    static void SetSecondConfigHost(std::string address) { secondConfigHost = std::move(address); }

private:
    static inline std::string base = "http://127.0.0.1:8471", secondConfigHost;
};

}  // namespace Mistvale
