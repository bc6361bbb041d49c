#pragma once
#include "engine/ui/ui_rect.h"
#include "sdk/remote_config.h"

namespace Mistvale::DebugCanvas {

// Marks where an advertisement of the game's own shape belongs: its upper left corner comes to this one's.
class CustomAdPlaceholder : public Component {
public:
    size_t configIdx = 0;  // which of the settings' customAdIds

    const RemoteConfig::CustomAdIdConfig* GetConfig() const;  // none without such an entry
    void Show();
    void Hide();
};

}  // namespace Mistvale::DebugCanvas
