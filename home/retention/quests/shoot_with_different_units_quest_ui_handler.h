#pragma once
#include <string>
#include <vector>

#include "engine/object/component.h"

class ImageView;

// Small pictures of the units that count already, and question marks for those still missing.
class ShootWithDifferentUnitsQuestUIHandler : public Component {
public:
    // Set by the scene. Filled from the last one on; the first child of each is its mark.
    std::vector<Ref<ImageView>> unitIcons;
    std::string unknownUnitSprite;

    void PopulateIcons(int goal, const std::vector<std::string>& usedUnits);
    void SetGridLayoutProperties(int goal);
};
