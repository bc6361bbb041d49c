#include "home/progression/utilities/menu_wheels_item.h"

#include "home/progression/utilities/utilities_panel.h"
#include "home/progression/utilities/wheel_info_panel.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/wheel_data.h"
#include "player/utilities/utilities_controller.h"
#include "ui/panel_controller.h"

void MenuWheelsItem::SetData(std::shared_ptr<WheelData> wheel) {
    auto utilities = UtilitiesController::Instance();
    cachedData = std::move(wheel);
    const WheelSaveData* saved = utilities->GetWheelSaveData(*cachedData);
    Show({cachedData->icon, saved && saved->discovered, saved && saved->unlocked,
          utilities->GetEquippedWheelId() == cachedData->ID, utilities->WheelUpgradeAvailable(cachedData->ID)});
}

void MenuWheelsItem::ShowCardInfo() {
    GameController::Instance()->PlayClick();
    auto panels = PanelController::Instance();
    if (CanBeEquipped()) {
        UtilitiesController::Instance()->SetEquippedWheelType(cachedData->ID);
        panels->GetPanel<UtilitiesPanel>()->UpdateCurrentlyDisplayedCardData();
    }
    UtilitiesPanel::ShowWheelOnCastle(cachedData);
    panels->OpenSinglePanel<WheelInfoPanel>();
    panels->GetPanel<WheelInfoPanel>()->SetData(cachedData);
    if (auto lesson = UtilitiesTutorialController::Instance()) lesson->ClickedOnItem();
}
