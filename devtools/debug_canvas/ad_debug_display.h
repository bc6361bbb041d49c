#pragma once
#include "sdk/ads/abstract_display_ad.h"

namespace Mistvale::DebugCanvas {

// Takes the place of a banner, or of an advertisement of the game's own shape.
class AdDebugDisplay : public IAA::Impl::AbstractDisplayAd {
public:
    void Show() override { Object()->SetActive(true); }
    void Hide() override { Object()->SetActive(false); }
};

}  // namespace Mistvale::DebugCanvas
