/*
 * Tells how a profile icon is unlocked: SetData chooses the text, and the toggles show or hide the
 * object.
 */
#include "retention/profile/icon_unlock_condition_display_handler.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "retention/profile/profile_icon.h"

using Quillon::Distribution::Localization;

void IconUnlockConditionDisplayHandler::SetData(const ProfileIconData& data) {
    if (data.unlockCondition == CosmeticUnlockCondition::IAP)
        unlockConditionField->SetText(Format(Localization::GetTranslation("iconSelection_unlock_iap"), data.bundleId));
    // Arenas count from 0 but players read from 1, so index 2 is shown as 3. Conditions other than
    // these two leave the text untouched.
    if (data.unlockCondition == CosmeticUnlockCondition::ArenaProgression)
        unlockConditionField->SetText(
            Format(Localization::GetTranslation("iconSelection_unlock_arenaProgression"), data.unlockAtArena + 1));
}

void IconUnlockConditionDisplayHandler::ToggleOn() {
    // Switching off first makes an object that is already showing become active anew.
    ToggleOff();
    Object()->SetActive(true);
}

void IconUnlockConditionDisplayHandler::ToggleOff() { Object()->SetActive(false); }
