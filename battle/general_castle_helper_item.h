#pragma once
#include "core/global_events.h"
#include "engine/object/component.h"

class HelperSlotUI;

// What stands in an item slot of a castle and helps its side.
class General_CastleHelperItem : public Component {
public:
    PlayingSide playingSide = PlayingSide::None;
    Ref<HelperSlotUI> helperSlotUI;
    int level = 1;

    void Init(PlayingSide side, Ref<HelperSlotUI> slot, int itemLevel) {
        playingSide = side;
        helperSlotUI = slot;
        level = itemLevel;
    }
};
