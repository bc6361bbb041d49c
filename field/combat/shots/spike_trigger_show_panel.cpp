#include "field/combat/shots/spike_trigger_show_panel.h"

#include "engine/motion/transform_tweens.h"

void SpikeTriggerShowPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    holder->transform.SetLocalScale(Vec3::Zero());
    Tweens::Scale(holder, 1, 0.5f).Eased(Ease::OutBack);
}
