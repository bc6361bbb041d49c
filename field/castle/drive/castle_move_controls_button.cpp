#include "field/castle/drive/castle_move_controls_button.h"

#include "field/battle/battle_controller.h"
#include "field/castle/drive/castle_move_controls.h"

void MoveButton::Begin() {
    auto controls = CastleMoveControls::Instance();
    if (isDriving || !controls || !IsInteractable()) return;
    isDriving = true;
    if (direction < 0)
        controls->MoveLeft();
    else
        controls->MoveRight();
}

// Another button may have taken over meanwhile.
void MoveButton::End() {
    if (!isDriving) return;
    isDriving = isByKey = false;
    auto controls = CastleMoveControls::Instance();
    if (controls && controls->targetMoveDirection == direction) controls->StopMoving();
}

void MoveButton::OnPressed(const PointerTouch& touch) {
    Selectable::OnPressed(touch);
    Begin();
}

void MoveButton::OnReleased(const PointerTouch& touch) {
    Selectable::OnReleased(touch);
    End();
}

void MoveButton::OnFrame() {
    Selectable::OnFrame();
    if (Input::IsPressed(key) && !BattleController::IsCovered()) {
        Begin();
        isByKey = isDriving;
    }
    if (isByKey && !Input::IsHeld(key)) End();
}

// The way is closed, or the turn is over.
void MoveButton::OnDisabled() {
    Selectable::OnDisabled();
    End();
}
