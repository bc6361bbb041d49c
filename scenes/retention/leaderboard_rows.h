#pragma once
#include "scenes/kit/ui.h"

class WLBPlayerItem;
class WLBRewardInfoItem;

// The rows of the weekly leaderboard, which both of its lists are made of.
namespace LeaderboardRows {

constexpr Vec2 size{790, 100};

Ref<SceneObject> MakeRival();
Ref<SceneObject> MakeMilestone();
Ref<WLBPlayerItem> AddPlayer(Ui parent, const char* name);
// A card that shows what a milestone earns.
Ref<WLBRewardInfoItem> AddRewardCard(Ui parent, Vec2 size, bool isAnimated);

}  // namespace LeaderboardRows
