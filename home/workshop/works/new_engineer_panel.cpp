#include "home/workshop/works/new_engineer_panel.h"

#include "core/sound_players/sound_controller.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/workshop/works/engineer_card.h"
#include "home/workshop/works/engineers_controller.h"
#include "ui/vibrations_controller.h"

void NewEngineerPanel::SetData(const EngineerVisualData& engiVisualData) {
    SoundController::Play(SoundType::ChestReward);
    VibrationsController::VibrateMedium();
    const auto engineer = EngineersController::Instance()->GetEngineerData(engiVisualData.engineerName);
    if (engineer && engineerNameText) engineerNameText->SetText(engineer->engineerNameCN);
    if (engineerIcon) engineerIcon->SetSprite(engiVisualData.engineerIcon);
    EngineerCard::Tint(engineerBg, 0);
}
