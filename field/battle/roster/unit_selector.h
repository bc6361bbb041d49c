#pragma once
#include "engine/object/component.h"
#include "player/catalogue/unit_data.h"

class ImageView;
class Label;
namespace Tessaro {
class Background;
}

// The button by which the player chooses one of his units.
class UnitSelector : public Component {
public:
    Ref<UnitData> cachedUnitData;

    // Set by the template.
    Ref<SceneObject> selector;  // the frame around the chosen one
    Ref<Tessaro::Background> background;
    Ref<ImageView> unitImage;
    Ref<SceneObject> shotsHolder, unitUnavaiableHolder;
    Ref<Label> shotsText, levelText;
    Ref<SceneObject> shotsGainedGO;
    Ref<Label> shotsGainedText;

    void Init(Ref<UnitData> unitData);
    void SetShots(int shots);
    void ShowGainedShots(int amount);
    void CloseShotsGained();
    void TriggeredSelect(bool selected);
};
