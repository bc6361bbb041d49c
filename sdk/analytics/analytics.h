#pragma once
#include <string>

#include "engine/data/json.h"

// What the makers want to know about how the game is played. Nobody collects it on a desktop:
// the events are only written to the log, and only when somebody asks for that.
namespace Mistvale {

class Analytics {
public:
    using Properties = Json::Object;

    static inline bool isDebugging = false;

    static void LogGravityEvent(const std::string& eventName, Properties properties);
    static void UpdateGravitySuperProperties(const std::string& key, int value);
    static void LogUserGuide(int step, const std::string& label);
    static void LogUtilities(const std::string& utilities, const std::string& type);
};

namespace GravityEngine {

struct Gravity {
    static void UserAttributeSet(const Json::Object&) {}
};

}  // namespace GravityEngine
}  // namespace Mistvale
