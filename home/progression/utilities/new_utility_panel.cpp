#include "home/progression/utilities/new_utility_panel.h"

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/ui/label.h"
#include "home/progression/cards/simple_reward_items.h"
#include "home/progression/menu_panel.h"
#include "player/catalogue/helper_item_so.h"
#include "player/catalogue/wheel_data.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

using Quillon::Distribution::Localization;

namespace {

// A tap that was meant for something else must not pass over it.
constexpr float secondsToLook = 0.5f;

}  // namespace

void NewUtilityPanel::SetDataAndDisplay(std::shared_ptr<LevelUpCache> levelUpCache) {
    if (auto menu = PanelController::Find<MenuPanel>()) menu->UpdateUtilitiesButton();
    holder->SetActive(false);
    for (const auto& item : {helperRewardItem, wheelRewardItem}) item->Object()->SetActive(false);
    Start(Reveal(levelUpCache));
}

Routine NewUtilityPanel::Reveal(std::shared_ptr<LevelUpCache> rewards) {
    for (const auto& helper : rewards->unlockedHelpers) {
        titleField->SetText(Localization::GetTranslation("newUtility_title_helpers"));
        co_await Show(helperRewardItem, helper->sprite, Localization::GetTranslation(helper->displayName_LOC));
    }
    for (const auto& wheel : rewards->unlockedWheels) {
        titleField->SetText(Localization::GetTranslation("newUtility_title_wheels"));
        co_await Show(wheelRewardItem, wheel->icon, Localization::GetTranslation(wheel->wheelName_LOC));
    }
    ForceClose();
}

Routine NewUtilityPanel::Show(Ref<SimpleMenuUtilityItem> item, std::shared_ptr<const Sprite> picture,
                              std::string name) {
    SoundController::Play(SoundType::ChestReward);
    VibrationsController::VibrateMedium();
    item->SetData(picture);
    item->Object()->SetActive(true);
    utilityNameField->SetText(name);
    holder->SetActive(true);
    co_await Seconds(secondsToLook);
    tapToContinue->SetActive(true);
    shouldContinue = false;
    co_await Until([this] { return shouldContinue; });
    tapToContinue->SetActive(false);
    holder->SetActive(false);
    item->Object()->SetActive(false);
}

void NewUtilityPanel::ForceClose() {
    auto panels = PanelController::Instance();
    if (auto menu = panels->GetPanel<MenuPanel>()) menu->UpdateNotifyingDots();
    panels->CloseSinglePanel(this);
}
