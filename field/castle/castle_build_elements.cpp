#include "field/castle/castle_build_elements.h"

#include <algorithm>
#include <set>

#include "engine/base/log.h"

namespace {

constexpr int usualLevels = 8;

int Difference(const std::vector<AttachDirection>& drawn, const std::vector<AttachDirection>& wanted) {
    const std::set<AttachDirection> a(drawn.begin(), drawn.end()), b(wanted.begin(), wanted.end());
    std::vector<AttachDirection> onlyInOne;
    std::set_symmetric_difference(a.begin(), a.end(), b.begin(), b.end(), std::back_inserter(onlyInOne));
    return int(onlyInOne.size());
}

}  // namespace

int CastleBuildElements::Levels() {
    auto catalogue = Instance();
    return catalogue && !catalogue->roofs.empty() ? int(catalogue->roofs.size()) : usualLevels;
}

std::shared_ptr<const Sprite> CastleBuildElements::At(const Pictures& pictures, int index) {
    return pictures.empty() ? nullptr : pictures[size_t(std::clamp(index, 0, int(pictures.size()) - 1))];
}

std::shared_ptr<const Sprite> CastleBuildElements::GetSpriteElement(
    const std::vector<AttachDirection>& attachDirections, WallType wallType, int upgradeIndex) const {
    const CastleElement* nearest = nullptr;
    int least = 0;
    for (const CastleElement& element : elements) {
        if (element.type != wallType) continue;
        const int difference = Difference(element.attachDirections, attachDirections);
        if (!nearest || difference < least) nearest = &element, least = difference;
    }
    if (!nearest) return nullptr;
    if (least > 0) Log::Warning("CastleBuildElements: a block with these sides was never drawn");
    return At(nearest->spritesTemp, upgradeIndex);
}
