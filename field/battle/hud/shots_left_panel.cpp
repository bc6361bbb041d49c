#include "field/battle/hud/shots_left_panel.h"

#include "engine/math/numbers.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"
#include "field/battle/battle_controller.h"

void ShotsLeftPanel::OnWoken() {
    BattleController::onDecided.Add(this, [this](bool) { Object()->SetActive(false); });
}

void ShotsLeftPanel::SetShots(int value) {
    shotsLeftText->SetText(std::to_string(value));
    shotsLeftText->SetColor(value != 0 ? Color::White() : Color{1, 0, 0, 1});
    float share = Clamp01(float(value) / 3);
    shotsLeftCircle->SetColor(shotsLeftColors.At(share));
    shotsLeftCircle->SetFill(share);
}

void ShotsLeftPanel::GainShot(int amount) {
    gainShotsGO->SetActive(false);
    gainShotsGO->SetActive(true);
    gainedShotsText->SetText("+" + std::to_string(amount));
    if (gainShotsParticle) gainShotsParticle->Play();
}
