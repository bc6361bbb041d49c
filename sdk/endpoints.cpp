/*
 * Builds the addresses of an app's settings; the id is escaped because it becomes a part of the
 * path.
 */
#include "sdk/endpoints.h"

#include "engine/net/web.h"

namespace Mistvale {

std::vector<std::string> Endpoints::RemoteConfig(const std::string& appId) {
    std::string path = "/RemoteConfig/" + Web::Escape(appId) + ".json";
    std::vector<std::string> urls{base + path};
    if (!secondConfigHost.empty()) urls.push_back(secondConfigHost + path);
    return urls;
}

}  // namespace Mistvale
