#include "home/retention/profile/icon_unlock_condition_display_handler.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "home/store/iap/mv_iap_controller.h"
#include "player/career/profile_icon.h"

using Quillon::Distribution::Localization;

void IconUnlockConditionDisplayHandler::SetData(const ProfileIconData& data) {
    if (data.unlockCondition == CosmeticUnlockCondition::IAP) {
        auto payments = MVIAPController::Instance();
        const ProductInfo* product = payments ? payments->GetProduct(data.bundleId) : nullptr;
        const std::string name = product ? Localization::GetTranslation(product->ProductName) : data.bundleId;
        unlockConditionField->SetText(Format(Localization::GetTranslation("iconSelection_unlock_iap"), name));
    }
    if (data.unlockCondition == CosmeticUnlockCondition::ArenaProgression)
        unlockConditionField->SetText(
            Format(Localization::GetTranslation("iconSelection_unlock_arenaProgression"), data.unlockAtArena + 1));
}

void IconUnlockConditionDisplayHandler::ToggleOn() {
    ToggleOff();
    Object()->SetActive(true);
}

void IconUnlockConditionDisplayHandler::ToggleOff() { Object()->SetActive(false); }
