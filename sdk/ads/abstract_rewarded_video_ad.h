#pragma once
#include <functional>
#include <string>

#include "engine/object/component.h"

namespace Mistvale::IAA::Impl {

// A video that players watch for a reward. It may be shown again and again.
class AbstractRewardedVideoAd : public Component {
public:
    // Set by the facade IAA, which hears how each showing ends.
    std::string AdUnitId;
    std::function<void(bool isWatched)> onClose;
    std::function<void(int code)> onError;

    bool IsError = false;     // it can't be shown until it is loaded again
    double LastLoadTime = 0;  // unscaled

    virtual void Load() = 0;
    virtual void Show() = 0;  // loads it first, if need be
};

}  // namespace Mistvale::IAA::Impl
