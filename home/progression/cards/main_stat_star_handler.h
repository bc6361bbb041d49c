#pragma once
#include <vector>

#include "engine/object/component.h"

class ImageView;

// One star, filled from left to right.
class MainStatStarItem : public Component {
public:
    Ref<ImageView> starImageFill;

    void SetData(float fill);
};

// Shows a level as stars.
class MainStatStarHandler : public Component {
public:
    std::vector<Ref<MainStatStarItem>> starItems;

    void SetData(int level);
};
