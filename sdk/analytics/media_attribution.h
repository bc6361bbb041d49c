#pragma once
#include <string>

#include "engine/data/record.h"
#include "engine/object/task.h"

namespace Mistvale::MediaAttribution {

// Tells the makers' event service that somebody plays whom an advertisement has brought, so that it thanks the right
// one. Who came by themselves is not told of.
class Attribution {
public:
    struct Player {
        std::string appId, openId, os, mistId, clickId;  // the advertisement, and the click on it
        bool WasBrought() const;
        static void Fields(auto& field) {
            field("appId", &Player::appId)("openId", &Player::openId)("os", &Player::os);
            field("mistId", &Player::mistId)("clickId", &Player::clickId);
        }
    };

    // Which of the service's two ways the settings ask for. Both end here.
    static bool UseNewAttribution();

    // Whether the service has heard it.
    static Task<bool> Init(Player player);
    // With what the SDK and this device know of the player.
    static Task<bool> AutoSetup();
};

}  // namespace Mistvale::MediaAttribution
