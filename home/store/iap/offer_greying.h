#pragma once
#include <functional>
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

using Undo = std::function<void()>;

// What of an offer loses its colours once it is owned, and what goes altogether. Some offers come again.
struct OfferGreying {
    std::vector<Ref<Tessaro::Icon>> imagesToTurnGrayscale;
    std::vector<Ref<Tessaro::Background>> backgroundsToTurnGrayscale;
    std::vector<Ref<PrizeDisplayElement>> prizesToTurnGrayscale;
    std::vector<Ref<Label>> textsToTurnGray;
    std::vector<Ref<SceneObject>> gameObjectsToDisableOncePurchased;

    void TurnToGrayscale();
    void GiveColoursBack();
    // A coloured word within a grey text would still shine.
    static std::string StripColorTags(std::string text);

    // Pictures and plates that belong together.
    static Undo TurnGrey(const std::vector<Ref<Tessaro::Icon>>& pictures,
                         const std::vector<Ref<Tessaro::Background>>& plates);

private:
    std::vector<Undo> waysBack;  // as long as it is grey
};
