#include "home/progression/utilities/wheel_info_panel.h"

#include <algorithm>

#include "core/localization/localization.h"
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/utilities/helper_item_info_panel.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "player/catalogue/wheel_data.h"
#include "player/utilities/utilities_controller.h"
#include "ui/format_number.h"
#include "ui/motion/ui_upgrade_flash.h"
#include "ui/panel_controller.h"

using Quillon::Distribution::Localization;

namespace {

Ref<UtilitiesPanel> Screen() { return PanelController::Find<UtilitiesPanel>(); }

}  // namespace

void WheelInfoPanel::Open(float animTime, bool) {
    UtilityInfoPanel::Open(animTime, false);
    PanelController::Instance()->CloseSinglePanel<HelperItemInfoPanel>();
}

void WheelInfoPanel::Close(float animTime, bool) { UtilityInfoPanel::Close(animTime, false); }

void WheelInfoPanel::SetData(std::shared_ptr<WheelData> wheel) {
    auto utilities = UtilitiesController::Instance();
    cachedData = std::move(wheel);
    nameField->SetText(Localization::GetTranslation(cachedData->wheelName_LOC));
    descriptionField->SetText(Localization::GetTranslation(cachedData->wheelDescription_LOC));
    picture->SetSprite(cachedData->icon);
    const WheelSaveData* saved = utilities->GetWheelSaveData(*cachedData);
    const int level = saved ? saved->level : 0;
    CalculateStats(*cachedData, level);
    const auto price = cachedData->GetPricesForLevel(level + 1);
    ShowStep({level, saved && saved->discovered, utilities->AnyLevelsAvailableForWheel(cachedData->ID),
              cachedData->unlocksAtForgeLevel, price.coins, price.wood, price.gems});
    if (auto screen = Screen()) screen->ToggleSelectedBorderOnCards(cachedData);
}

void WheelInfoPanel::CalculateStats(const WheelData& wheel, int level) {
    const int shown = std::max(level, 1);
    const bool canGrow = level < UtilitiesController::Instance()->wheelMaxLevel;
    const auto tell = [canGrow](const Ref<Label>& field, float value, float increase) {
        const std::string gain = canGrow ? "<color=green> +" + FormatNumber::Decimal(increase, "F2") : "";
        field->SetText(FormatNumber::Decimal(value, "F2") + gain);
    };
    tell(speedField, wheel.GetSpeedFactorAtLevel(shown), wheel.speedFactorIncrease);
    tell(fuelField, wheel.GetFuelFactor(shown), wheel.fuelFactorIncrease);
    tell(powerField, wheel.GetPowerFactorAtLevel(shown), wheel.powerFactorIncrease);
}

void WheelInfoPanel::Unlock() {
    auto utilities = UtilitiesController::Instance();
    if (!PayUnlock(PlacementType::Wheel_Unlock, "实用工具-移动-解锁")) return;
    utilities->UnlockWheel(cachedData->ID, cachedData->wheelName);
    utilities->SetEquippedWheelType(cachedData->ID);
    if (auto screen = Screen()) screen->UpdateCurrentlyDisplayedCardData();
    SetData(cachedData);
    ForgeExpParticlePanel::Reward(levelUpButton->Object());
}

void WheelInfoPanel::LevelUp() {
    if (!PayLevelUp(PlacementType::Wheel_Upgrade, "实用工具-移动-升级")) return;
    UtilitiesController::Instance()->UpgradeWheel(cachedData->ID, cachedData->wheelName);
    if (auto screen = Screen()) screen->UpdateCurrentlyDisplayedCardData();
    SetData(cachedData);
    if (_uiUpgradeFlash) _uiUpgradeFlash->Flash();
    ForgeExpParticlePanel::Reward(levelUpButtonGems->Object());
}
