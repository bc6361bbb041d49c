#pragma once
#include <memory>

#include "engine/draw/sprite.h"
#include "engine/math/vector.h"
#include "player/purse/placement_type.h"
#include "player/purse/reward.h"

// Hands out all that can be won, and knows what it looks like. Whoever has it handed out marks it as paid in the same
// breath: what happens in one frame is saved together.
//
//     quest->isClaimed = true;
//     Cashier::Hand(reward, {PlacementType::Quest_Reward, "Quest"});
//     SaveQuests();
namespace Cashier {

struct Occasion {
    PlacementType placement = PlacementType::None;
    std::string flight;      // the counters wait for what flies there under this name
    bool isReported = true;  // to the makers
};

// The player owns it from now on. A chest waits to be seen being opened.
void Hand(const Reward& reward, const Occasion& occasion);
// A currency also flies from there to its counter.
void HandFrom(Vec3 place, const Reward& reward, const Occasion& occasion);

// What a player sees of it before: a closed chest, the unit whose pieces there are, a heap of coins.
std::shared_ptr<const Sprite> PictureOf(const Reward& reward);

}  // namespace Cashier
