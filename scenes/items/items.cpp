#include "scenes/items/items.h"

#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/items/helper_items_controller.h"
#include "field/combat/shots/goo_splat_projectile.h"
#include "player/catalogue/projectile_data.h"
#include "scenes/items/figures.h"
#include "scenes/items/slot_plates.h"
#include "scenes/items/utilities_screen.h"
#include "scenes/kit/find.h"
#include "scenes/menu/layers.h"
#include "ui/panel_controller.h"

void AddItems(Ref<SceneObject> controllers) {
    auto items = Find<HelperItemsController>(controllers);
    for (const auto& data : HelperItemSO::All())
        items->helperItemEntries.push_back({data->ID, MakeHelperItem(data->ID)});
    items->emptySlotPrefab = MakeEmptySlot();
    if (auto goo = ProjectileData::Find("GooBall"); goo && goo->gObject)
        goo->gObject->Get<GooSplatProjectile>()->gooSplatGroupPrefab = MakeGooSplat();

    Ref<SceneObject> canvas = Find<PanelController>(controllers)->canvas;
    if (auto hud = Find<MainIngamePanel>(canvas)) AddSlotPlates(Ui(hud->Object()), *items);
    AddUtilitiesScreen(On(controllers, MenuLayer::Items));
}
