#pragma once
#include "engine/object/component.h"
#include "sdk/mv.h"

namespace Mistvale {

// Asks the host for short messages of these kinds.
class WxSubscribeButton : public Component {
public:
    std::vector<std::string> templateIds;
    bool hideOnOtherPlatforms = false;

    void Subscribe() { MV::Platform().SubscribeMessage(templateIds); }
    void OnStarted() override {
        if (hideOnOtherPlatforms && MV::Platform().Host != RuntimeHost::Wx) Object()->SetActive(false);
    }
};

}  // namespace Mistvale
