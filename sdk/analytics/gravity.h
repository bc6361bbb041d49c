#pragma once
#include <functional>
#include <string>

#include "engine/data/json.h"

namespace Mistvale::GravityEngine {

// The way to an outside analytics vendor: events, what is known of the player, and what goes
// along with every later event. None is attached to this game, so all of it ends here.
struct Gravity {
    using Vendor = std::function<void(const std::string& operation, const std::string& event, const Json::Object&)>;
    static inline Vendor vendor;  // whoever attaches one sets it

    static void TrackCustomEvent(const std::string& event, const Json::Object& properties = {}) {
        if (vendor) vendor("TrackCustomEvent", event, properties);
    }
    static void SetSuperProperties(const Json::Object& properties) { Tell("SetSuperProperties", properties); }
    static void UserAttributeSet(const Json::Object& properties) { Tell("UserAttributeSet", properties); }
    static void UserAttributeSetOnce(const Json::Object& properties) { Tell("UserAttributeSetOnce", properties); }
    static void UserAttributeAdd(const Json::Object& properties) { Tell("UserAttributeAdd", properties); }

private:
    static void Tell(const char* operation, const Json::Object& properties) {
        if (vendor) vendor(operation, "", properties);
    }
};

}  // namespace Mistvale::GravityEngine
