#include "home/progression/utilities/utility_card.h"

#include "engine/ui/image_view.h"

void UtilityCard::Show(const State& state) {
    picture->SetSprite(state.sprite);
    equippedGO->SetActive(state.isEquipped);
    notifyDot->SetActive(state.canImprove);
    lockedGO->SetActive(!state.isUnlocked);
    lockGO->SetActive(!state.isDiscovered && !state.isUnlocked);
}
