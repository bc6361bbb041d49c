#pragma once
#include "scenes/kit/ui.h"

// The screens of a battle, one by one.
void AddBattleHud(Ui canvas, Ref<SceneObject> controllers);
void AddSearchScreen(Ui canvas, Ref<SceneObject> controllers);
void AddResultScreen(Ui canvas);
void AddBattleMarkers(Ref<SceneObject> controllers);
void AddConnectionScreen(Ref<SceneObject> controllers);
