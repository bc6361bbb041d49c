#include "home/progression/cards/menu_unit_empty_slot.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"

void MenuUnitEmptySlot::SetData(const DeckSlotRequirement& dsr, bool locked) {
    using Quillon::Distribution::Localization;
    lockedContentGO->SetActive(locked);
    if (!locked) return;
    if (CurrentArena() < dsr.arenaIndexReq)
        return unlockConditionField->SetText(
            Format(Localization::GetTranslation("units_reachArena"), dsr.arenaIndexReq + 1));
    const int missing = dsr.castleChunkReq - CastleBuildingController::Instance()->GetCastleChunks();
    unlockConditionField->SetText(Format(Localization::GetTranslation("units_castleChunksNeeded"), missing));
}
