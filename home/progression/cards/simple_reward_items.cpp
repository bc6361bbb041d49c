#include "home/progression/cards/simple_reward_items.h"

#include "core/localization/localization.h"
#include "engine/ui/label.h"
#include "home/progression/cards/card_look.h"
#include "home/progression/training/trainers_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"
#include "ui/format_number.h"

namespace {

void PaintFrame(const Ref<Tessaro::Background>& frame, int level) {
    const auto design = SOHolder::Instance()->GetRarityDesign(level - 1);
    CardLook::Paint(frame, design->bgColor, design->patternColor);
}

}  // namespace

void SimpleMenuUnitItem::SetData(const std::string& cardId) {
    const auto unit = UnitsHolder::Instance()->GetUnitDataById(cardId);
    unitImage->SetSprite(unit->unitIcon);
    CardLook::Paint(unitBackground, unit->rarityDesign->bgColor, unit->rarityDesign->patternColor);
    CardLook::Glow(rarityBg, *unit->rarityDesign, true);
    Write(unitNameField, Quillon::Distribution::Localization::GetTranslation(unit->unitName_LOC));
}

void SimpleWildCardRewardItem::SetData(int amount) {
    if (amountField) amountField->SetText("+" + FormatNumber::Format(amount));
}

void SimpleUIEngineerItem::SetData(const EngineerData& data) {
    if (const auto looks = EngineersController::Instance()->GetEngineerVisualData(data.engineerName))
        icon->SetSprite(looks->engineerIcon);
    PaintFrame(frame, data.level);
}

void SimpleUITrainerItem::SetData(const TrainerData& data) {
    if (const auto looks = TrainersController::Instance()->GetTrainerVisualData(data.trainerName))
        icon->SetSprite(looks->trainerIcon);
    PaintFrame(frame, data.level);
}
