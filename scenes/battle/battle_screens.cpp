/*
 * Calls the builders of a battle's screens in turn, giving each the controllers, a menu layer
 * taken from them, or both.
 */
#include "scenes/battle/battle_screens.h"

#include "scenes/battle/screens.h"
#include "scenes/menu/layers.h"

void AddBattleScreens(Ref<SceneObject> controllers) {
    AddBattleMarkers(controllers);
    AddBattleHud(On(controllers, MenuLayer::Battle), controllers);
    AddSearchScreen(On(controllers, MenuLayer::Search), controllers);
    AddResultScreen(On(controllers, MenuLayer::Result));
    AddConnectionScreen(controllers);
}
