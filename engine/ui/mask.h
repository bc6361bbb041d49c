#pragma once
#include "engine/object/component.h"

// Hides whatever lies below this object and outside its rectangle: the window of a list.
class Mask : public Component {
public:
    float inset = 0;  // how far within the rectangle it begins to hide
};
