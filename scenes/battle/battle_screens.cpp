#include "scenes/battle/battle_screens.h"

#include "scenes/battle/pieces.h"
#include "scenes/battle/screens.h"
#include "ui/panel_controller.h"

void AddBattleScreens(Ref<SceneObject> controllers) {
    Ui canvas(BattlePieces::Find<PanelController>(controllers)->canvas);
    AddBattleMarkers(controllers);
    AddBattleHud(canvas, controllers);
    AddSearchScreen(canvas, controllers);
    AddResultScreen(canvas);
}
