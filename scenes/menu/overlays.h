#pragma once
#include "engine/object/scene_object.h"

// What may come up over every screen: the turning wheel while the game waits for somebody else,
// short news of two lines, and the places for pop-ups that are built when they are needed.
void AddOverlays(Ref<SceneObject> controllers);
// The wheel that turns while the SDK waits for one of its services.
void AddSdkOverlay();
// The banner before a battle, among the battle's own controls.
void AddBattleBanner(Ref<SceneObject> controllers);
