#include "field/combat/shots/tap_projectile.h"

#include "engine/input/input.h"
#include "field/battle/battle_controller.h"
#include "field/combat/shots/spike_trigger_show_panel.h"
#include "ui/panel_controller.h"

// Whoever taps on a window means that.
bool TapProjectile::IsTapped() { return Input::IsPressed() && !BattleController::IsCovered(); }

void TapProjectile::ShowTapHint(bool isShown) const {
    auto hint = playingSide == PlayingSide::Player ? PanelController::Find<SpikeTriggerShowPanel>() : nullptr;
    if (!hint) return;
    if (isShown && WaitsForTap())
        hint->Open(0.2f);
    else if (hint->isOpen)
        hint->Close(0.2f);
}

void TapProjectile::PlayEndEffects(bool isPortal) {
    ShowTapHint(false);
    Projectile::PlayEndEffects(isPortal);
}
