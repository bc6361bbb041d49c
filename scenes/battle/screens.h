#pragma once
#include "scenes/kit/ui.h"

// The screens of a battle, one by one.
void AddBattleHud(Ui root, Ref<SceneObject> controllers);
void AddSearchScreen(Ui layer, Ref<SceneObject> controllers);
void AddResultScreen(Ui layer);
void AddBattleMarkers(Ref<SceneObject> controllers);
void AddConnectionScreen(Ref<SceneObject> controllers);
