/*
 * Builds two message plates over the battle screen and hands their parts to the components that
 * drive them. Both hang at the same spot, so they would overlap if shown together.
 */
#include "scenes/shots/hints.h"

#include "engine/ui/canvas_group.h"
#include "field/combat/shots/laser_man_timer.h"
#include "field/combat/shots/spike_trigger_show_panel.h"

namespace {

void AddTapHint(Ui screen) {
    auto layer = screen.Box("Tap hint").Fill();
    auto hint = layer.Add<SpikeTriggerShowPanel>();
    hint->canvasGroup = layer.Add<CanvasGroup>();
    // The layer fills the whole screen, so without this its group would take the very taps it asks
    // for.
    hint->canvasGroup->blocksInput = false;
    auto plate = layer.Panel("Plate", Look::Card).Hang(0.5f, 0).At(0, 70).Size(560, 130).Untouchable();
    plate.Picture("projectiles/aim_finger").Hang(0, 0.5f).At(26, 0).Size(84, 84).Untouchable();
    plate.Text(Words("shot_tap_to_trigger"), 50).Fill(116, 10, 24, 10).Untouchable().Shrink(28);
    hint->holder = plate.Object();
}

void AddDroneClock(Ui screen) {
    auto layer = screen.Box("Drone clock").Fill();
    auto clock = layer.Add<LaserManTimer>();
    auto plate = layer.Panel("Plate", Look::Card).Hang(0.5f, 0).At(0, 70).Size(620, 150).Untouchable();
    plate.Text(Words("shot_tap_for_laser"), 42).Fill(30, 62, 120, 8).Untouchable().Shrink(26);
    clock->slider = plate.Bar().Hang(0.5f, 0).At(-44, 24).Size(470, 38);
    clock->timerText = plate.Text("4", 60).Hang(1, 0.5f).At(-18, 0).Size(100, 90).Untouchable();
    clock->panel = plate.Object();
    // Hidden only after the clock has been given the plate, which it needs to show it again.
    plate.Hidden();
}

}  // namespace

void AddShotHints(Ui layer) {
    AddTapHint(layer);
    AddDroneClock(layer);
}
