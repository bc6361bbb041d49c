#include "home/progression/utilities/menu_helper_item.h"

#include "field/battle/items/helper_items_controller.h"
#include "home/progression/utilities/helper_item_info_panel.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "player/career/game_controller.h"
#include "player/utilities/utilities_controller.h"
#include "ui/panel_controller.h"

void MenuHelperItem::SetData(std::shared_ptr<HelperItemSO> helper) {
    auto utilities = UtilitiesController::Instance();
    cachedData = std::move(helper);
    const auto& equipped = cachedData->itemType == HelperItemType::Offensive
                               ? utilities->GetEquippedOffensiveHelperItemId()
                               : utilities->GetEquippedDefensiveHelperItemId();
    const HelperItemSaveData* saved = utilities->GetHelperItemSaveData(*cachedData);
    Show({cachedData->sprite, saved && saved->discovered, saved && saved->unlocked, equipped == cachedData->ID,
          utilities->HelperItemUpgradeAvailable(cachedData->ID)});
}

void MenuHelperItem::ShowCardInfo() {
    GameController::Instance()->PlayClick();
    auto panels = PanelController::Instance();
    if (CanBeEquipped()) {
        HelperItemInfoPanel::Equip(*cachedData);
        panels->GetPanel<UtilitiesPanel>()->UpdateCurrentlyDisplayedCardData();
        if (auto items = HelperItemsController::Instance()) items->RebuildItems();
    }
    panels->OpenSinglePanel<HelperItemInfoPanel>();
    panels->GetPanel<HelperItemInfoPanel>()->SetData(cachedData);
    if (auto lesson = UtilitiesTutorialController::Instance()) lesson->ClickedOnItem();
}
