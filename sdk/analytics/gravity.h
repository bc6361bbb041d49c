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
    static void UserAttributeUnset(const std::string& name) { Tell("UserAttributeUnset", {{name, Json()}}); }
    static void UserAttributeDelete() { Tell("UserAttributeDelete", {}); }
    // To those that are lists; the second adds only what is new in them.
    static void UserAttributeAppend(const Json::Object& properties) { Tell("UserAttributeAppend", properties); }
    static void UserAttributeUniqAppend(const Json::Object& properties) { Tell("UserAttributeUniqAppend", properties); }
    // Keep the larger or the smaller number.
    static void UserAttributeNumberMax(const std::string& name, double value) {
        Tell("UserAttributeNumberMax", {{name, value}});
    }
    static void UserAttributeNumberMin(const std::string& name, double value) {
        Tell("UserAttributeNumberMin", {{name, value}});
    }
    static void TrackOrder(const Json::Object& order) { Tell("TrackOrder", order); }
    static void TrackWechatAdShow(const std::string& adUnitId, const std::string& label) {
        Tell("TrackWechatAdShow", {{"adUnitId", adUnitId}, {"label", label}});
    }

private:
    static void Tell(const char* operation, const Json::Object& properties) {
        if (vendor) vendor(operation, "", properties);
    }
};

}  // namespace Mistvale::GravityEngine
