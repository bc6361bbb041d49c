#pragma once
#include <string>
#include <vector>

#include "engine/object/ref.h"

class Label;
class PrizeDisplayElement;
class SceneObject;
namespace Tessaro {
class Background;
class Icon;
}  // namespace Tessaro

// What of an offer loses its colours once it is owned, and what goes altogether.
struct OfferGreying {
    std::vector<Ref<Tessaro::Icon>> imagesToTurnGrayscale;
    std::vector<Ref<Tessaro::Background>> backgroundsToTurnGrayscale;
    std::vector<Ref<PrizeDisplayElement>> prizesToTurnGrayscale;
    std::vector<Ref<Label>> textsToTurnGray;
    std::vector<Ref<SceneObject>> gameObjectsToDisableOncePurchased;

    void TurnToGrayscale() const;
    // A coloured word within a grey text would still shine.
    static std::string StripColorTags(const std::string& text);
};
