#pragma once
#include "scenes/kit/ui.h"

// The best players of the world.
void AddGlobalLeaderboard(Ui layer);
// The week's race.
void AddWeeklyLeaderboard(Ui layer, Ref<SceneObject> controllers);
// What a battle has changed in it, and the reward at its end.
void AddLeaderboardScreens(Ui canvas, Ref<SceneObject> controllers);
// The way there on the menu, out of which the week's reward flies.
void AddLeaderboardButton(Ui menu, Ref<SceneObject> controllers);
