#pragma once
#include "core/global_events.h"
#include "engine/object/component.h"

// A cluster of ice that lies over a castle until it is set off.
class HexaArray : public Component {
public:
    PlayingSide playingSide = PlayingSide::None;  // who has laid it
};
