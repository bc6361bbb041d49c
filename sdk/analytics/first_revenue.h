#pragma once
#include <string>

namespace Mistvale {

// How long somebody plays before the makers earn anything from them: by the first video for a
// reward, or by the first purchase. It is told once in the life of an installation.
class FirstRevenue {
public:
    static void StartCounting();
    static void OnPaused(bool isAway);
    static void Tell(const std::string& type, const std::string& adLabel, const std::string& payReason);

private:
    static double SecondsPlayed();
};

}  // namespace Mistvale
