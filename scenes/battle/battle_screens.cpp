#include "scenes/battle/battle_screens.h"

#include "scenes/battle/screens.h"
#include "scenes/kit/find.h"
#include "ui/panel_controller.h"

void AddBattleScreens(Ref<SceneObject> controllers) {
    Ui canvas(Find<PanelController>(controllers)->canvas);
    AddBattleMarkers(controllers);
    AddBattleHud(canvas, controllers);
    AddSearchScreen(canvas, controllers);
    AddResultScreen(canvas);
    AddConnectionScreen(controllers);
}
