#include "home/progression/utilities/helper_item_info_panel.h"

#include "core/localization/localization.h"
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "field/battle/items/helper_items_controller.h"
#include "home/progression/cards/main_stat_star_handler.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/progression/utilities/wheel_info_panel.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "player/utilities/utilities_controller.h"
#include "ui/motion/ui_upgrade_flash.h"
#include "ui/panel_controller.h"

using Quillon::Distribution::Localization;

namespace {

// The names that the reports know.
std::string ReportName(const HelperItemSO& helper) {
    return helper.itemType == HelperItemType::Offensive ? "实用工具-进攻-" : "实用工具-防御-";
}

Ref<UtilitiesPanel> Screen() { return PanelController::Find<UtilitiesPanel>(); }

}  // namespace

void HelperItemInfoPanel::Open(float animTime, bool) {
    constexpr float beyondTheEdge = 1800;
    UtilityInfoPanel::Open(animTime, false);
    windowRect->SetAnchoredPosition({beyondTheEdge, windowRect->AnchoredPosition().y});
    Tweens::Kill(windowRect);
    Tweens::To(windowRect, &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition,
               Vec2(0, windowRect->AnchoredPosition().y), 0.5f)
        .Eased(Ease::OutFlash)
        .InRealTime();
    PanelController::Instance()->CloseSinglePanel<WheelInfoPanel>();
}

void HelperItemInfoPanel::Close(float animTime, bool) { UtilityInfoPanel::Close(animTime, false); }

void HelperItemInfoPanel::SetData(std::shared_ptr<HelperItemSO> helper) {
    auto utilities = UtilitiesController::Instance();
    cachedData = std::move(helper);
    const HelperItemSO& item = *cachedData;
    mainStatTitle->SetText(Localization::GetTranslation(item.statName_LOC));
    nameField->SetText(Localization::GetTranslation(item.displayName_LOC));
    descriptionField->SetText(Localization::GetTranslation(item.description_LOC));
    picture->SetSprite(item.sprite);
    ammoField->SetText(std::to_string(item.baseAmmo));
    cooldownField->SetText(std::to_string(item.baseTurnCooldown) + " " +
                           Localization::GetTranslation(item.baseTurnCooldown > 1 ? "generic_turns" : "generic_turn"));
    const HelperItemSaveData* saved = utilities->GetHelperItemSaveData(item);
    const int level = saved ? saved->level : 0;
    mainStatStarHandler->SetData(level);
    const auto price = item.GetPricesForLevel(level + 1);
    ShowStep({level, saved && saved->discovered, utilities->AnyLevelsAvailableForHelperItem(item.ID),
              item.unlocksAtForgeLevel, price.coins, price.wood, price.gems});
    if (auto screen = Screen()) screen->ToggleSelectedBorderOnCards(cachedData);
}

void HelperItemInfoPanel::Equip(const HelperItemSO& helper) {
    auto utilities = UtilitiesController::Instance();
    if (helper.itemType == HelperItemType::Offensive)
        utilities->SetEquippedOffensiveHelperItem(helper.ID);
    else
        utilities->SetEquippedDefensiveHelperItem(helper.ID);
}

void HelperItemInfoPanel::Unlock() {
    const std::string report = ReportName(*cachedData);
    if (!PayUnlock(PlacementType::Helper_Unlock, report + "解锁")) return;
    UtilitiesController::Instance()->UnlockHelperItem(cachedData->ID, report, cachedData->displayName);
    Equip(*cachedData);
    if (auto screen = Screen()) screen->UpdateCurrentlyDisplayedCardData();
    if (auto items = HelperItemsController::Instance()) items->RebuildItems();
    SetData(cachedData);
    ForgeExpParticlePanel::Reward(levelUpButton->Object());
}

void HelperItemInfoPanel::LevelUp() {
    const std::string report = ReportName(*cachedData);
    if (!PayLevelUp(PlacementType::Helper_Upgrade, report + "升级")) return;
    if (_uiUpgradeFlash) _uiUpgradeFlash->Flash();
    UtilitiesController::Instance()->UpgradeHelperItem(cachedData->ID, report, cachedData->displayName);
    if (auto screen = Screen()) screen->UpdateCurrentlyDisplayedCardData();
    SetData(cachedData);
    ForgeExpParticlePanel::Reward(levelUpButtonGems->Object());
}
