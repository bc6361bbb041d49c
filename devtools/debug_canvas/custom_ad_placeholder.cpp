#include "devtools/debug_canvas/custom_ad_placeholder.h"

#include "sdk/ads/iaa.h"

namespace Mistvale::DebugCanvas {

const RemoteConfig::CustomAdIdConfig* CustomAdPlaceholder::GetConfig() const {
    const auto& all = RemoteConfig::Instance().adIdConfig.customAdIds;
    return configIdx < all.size() ? &all[configIdx] : nullptr;
}

void CustomAdPlaceholder::Show() {
    const Vec2 upperLeft = Get<UiRect>()->WorldCorners()[1].XY();
    if (const auto* config = GetConfig()) IAA::IAA::ShowCustomAd(config->label, upperLeft);
}

void CustomAdPlaceholder::Hide() {
    if (const auto* config = GetConfig()) IAA::IAA::HideCustomAd(config->label);
}

}  // namespace Mistvale::DebugCanvas
