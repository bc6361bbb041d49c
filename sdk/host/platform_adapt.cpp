#include "sdk/host/platform_adapt.h"

#include <algorithm>

#include "sdk/mv.h"

namespace Mistvale {

// This build belongs to no host of small games.
bool PlatformAdapt::CheckPlatform() const {
    return std::ranges::any_of(ActivePlatforms, [](const PlatformSettings& wanted) {
        return wanted.platform == MinigamePlatform::None && (wanted.os == SystemOS::All || wanted.os == GetCurOS());
    });
}

SystemOS PlatformAdapt::GetCurOS() {
    const RuntimeOS os = MV::Platform().OS.Get();
    return os == RuntimeOS::Ios || os == RuntimeOS::Mac ? SystemOS::IOS : SystemOS::Android;
}

}  // namespace Mistvale
