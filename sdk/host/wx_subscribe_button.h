/*
 * Passes its template ids to the platform and the platform's answer to a single handler.
 */
#pragma once
#include "engine/object/component.h"
#include "sdk/mv.h"

namespace Mistvale {

// Asks the host for short messages of these kinds.
class WxSubscribeButton : public Component {
public:
    std::vector<std::string> templateIds;
    bool hideOnOtherPlatforms = false;

    // A later handler replaces the earlier one. It has to be set before Subscribe, which keeps no
    // answer for later.
    void SetSubscribeAction(std::function<void(bool)> success) { onSuccess = std::move(success); }
    void Subscribe() {
        // The answer is this call's return value, so the handler has run by the time Subscribe
        // returns.
        const bool isSubscribed = MV::Platform().SubscribeMessage(templateIds, false);
        if (onSuccess) onSuccess(isSubscribed);
    }
    void OnStarted() override {
        if (hideOnOtherPlatforms && MV::Platform().Host != RuntimeHost::Wx) Object()->SetActive(false);
    }

private:
    std::function<void(bool)> onSuccess;
};

}  // namespace Mistvale
