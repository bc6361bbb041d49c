#include "home/retention/quests/quest_chests.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "home/progression/cards/chest_controller.h"
#include "home/result/chest_opening_panel.h"
#include "ui/panel_controller.h"

std::shared_ptr<const Sprite> ClosedChest(Chests::ChestType type) {
    auto chests = ChestController::Instance();
    const bool isKnown = chests && std::ranges::count(chests->chestsData, type, &ChestData::chestType);
    return isKnown ? chests->GetChestData(type)->chestClosed : Sprite::Find("icons/chest");
}

void ShowQueuedChests() {
    auto chests = ChestController::Instance();
    if (!chests || !chests->HasQueuedChests()) return;
    chests->ShowChestOpening();
    if (auto screen = PanelController::Find<ChestOpeningPanel>()) screen->SetShouldOpenShopAfterClose(false);
}
