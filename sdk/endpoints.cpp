#include "sdk/endpoints.h"

#include "engine/net/web.h"

namespace Mistvale {

std::string Endpoints::RemoteConfig(const std::string& appId) {
    return base + "/RemoteConfig/" + Web::Escape(appId) + ".json";
}

}  // namespace Mistvale
