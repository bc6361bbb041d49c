/*
 * Fills in the plate of a helper item and keeps its ammo, cooldown and destroyed state on show.
 * Init must come first, since it stores the maxAmmo that later ammo texts use.
 */
#include "field/battle/items/helper_slot_ui.h"

#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "player/catalogue/helper_item_so.h"

void HelperSlotUI::Init(const HelperItemSO& helperItemSo, int helperItemLevel, int _maxAmmo) {
    helperItemID = helperItemSo.ID;
    icon->SetSprite(helperItemSo.sprite);
    maxAmmo = _maxAmmo;
    ChangeAmmoText(maxAmmo);
    SetCooldownSteps(helperItemSo.GetCooldown(helperItemLevel));
    ChangeCooldownProgress(0);
    ToggleHelperDestroyed(false);
    // Has to follow ToggleHelperDestroyed(false), which switches the shading on.
    ToggleCooldownShading(false);
    icon->Object()->SetActive(true);
    ammoText->Object()->SetActive(true);
    Object()->SetActive(true);
}

void HelperSlotUI::ChangeAmmoText(int currentAmmo) {
    ammoText->SetText(std::to_string(currentAmmo) + "/" + std::to_string(maxAmmo));
}

void HelperSlotUI::SetCooldownSteps(int cooldown) {
    // Shows one object fewer than the cooldown: 3 gives two, 1 or 0 gives none.
    for (int i = 0; i < int(cooldownSteps.size()); ++i) cooldownSteps[size_t(i)]->SetActive(i + 1 < cooldown);
}

// A progress of 0.25 leaves 0.75 of the image filled.
void HelperSlotUI::ChangeCooldownProgress(float progress) { coolDownFillImage->SetFill(1 - progress); }

void HelperSlotUI::ToggleCooldownShading(bool val) { coolDownShading->SetActive(val); }

void HelperSlotUI::ToggleHelperDestroyed(bool status) {
    cooldownHolder->SetActive(!status);
    coolDownShading->SetActive(!status);
    destroyedGraphics->SetActive(status);
}
