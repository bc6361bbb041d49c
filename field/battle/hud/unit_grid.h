#pragma once
#include <vector>

#include "engine/object/component.h"
#include "player/cards/card_controller.h"

class CanvasGroup;
class ImageView;
namespace Tessaro {
class Background;
}

// A small picture of a unit on the colours of its rarity.
class UnitTile : public Component {
public:
    // Set by the scene.
    Ref<ImageView> unitImage;
    Ref<Tessaro::Background> background;
    Ref<SceneObject> koedGO;  // lies over a unit that has fallen; not every tile has one
    Ref<CanvasGroup> group;

    std::string cachedId;

    void SetData(const CardData& card);
};

// A row of units that pop up one after another.
class UnitGrid : public Component {
public:
    std::vector<Ref<UnitTile>> unitItems;  // set by the scene
    bool popsWithSound = false;
    float centredStep = 0;  // above 0: they stand around the middle, this far apart; a row that lacks room is smaller

    void SetDataAndStartAnimation(const CardController::Cards& cards);
    void SetUnitKOed(const std::string& unitId);
    void Reset();

private:
    Routine PopIn(int count);

    RoutineHandle rowAnimation;
};
