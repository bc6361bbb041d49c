#pragma once
#include <vector>

#include "engine/object/component.h"

namespace Mistvale {

enum class SystemOS { All, Android, IOS };
enum class MinigamePlatform { None, All, Zephra, Wx, Ks, IOS };

// Keeps its object only on the platforms in its list.
class PlatformAdapt : public Component {
public:
    struct PlatformSettings {
        MinigamePlatform platform = MinigamePlatform::None;
        SystemOS os = SystemOS::All;
    };

    std::vector<PlatformSettings> ActivePlatforms;  // set by the scene

    bool CheckPlatform() const;
    static SystemOS GetCurOS();

    void OnStarted() override { Object()->SetActive(CheckPlatform()); }
};

}  // namespace Mistvale
