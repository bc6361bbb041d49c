#pragma once
#include <functional>
#include <string>

#include "engine/object/component.h"

namespace Mistvale::IAA::Impl {

// An advertisement over the whole screen that brings no reward. It may be shown again and again.
class AbstractInterstitialAd : public Component {
public:
    // Set by the facade IAA.
    std::string AdUnitId;
    std::function<void()> onClose;
    std::function<void(int code)> onError;

    bool IsError = false;     // it can't be shown until it is loaded again
    double LastLoadTime = 0;  // unscaled

    virtual void Load() = 0;
    virtual void Show() = 0;
};

}  // namespace Mistvale::IAA::Impl
