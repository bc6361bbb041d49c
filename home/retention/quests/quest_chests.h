#pragma once
#include <memory>

#include "player/cards/chest_type.h"

struct Sprite;

// The picture of a chest that is still closed.
std::shared_ptr<const Sprite> ClosedChest(Chests::ChestType type);
// Opens what was just earned, over the quests, if there is anything.
void ShowQueuedChests();
