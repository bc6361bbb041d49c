#pragma once
#include "engine/object/component.h"

namespace Mistvale::IAA::Impl {

// An advertisement that stands beside the game for as long as it is wanted: a banner, or one of the game's own shape.
class AbstractDisplayAd : public Component {
public:
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

}  // namespace Mistvale::IAA::Impl
