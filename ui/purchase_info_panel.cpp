/*
 * Puts two translated lines on show at full opacity, and fades them out over half a second when
 * told to hide.
 */
#include "ui/purchase_info_panel.h"

#include "core/localization/localization.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/label.h"

using Quillon::Distribution::Localization;

void PurchaseInfoPanel::ShowTip(const std::string& t, const std::string& i) {
    // A fade begun by Hide may still be running; left alive, it would dim the new text and then
    // switch the panel off.
    Tweens::Kill(group);
    group->opacity = 1;
    title->SetText(Localization::GetTranslation(t));
    info->SetText(Localization::GetTranslation(i));
    Object()->SetActive(true);
}

void PurchaseInfoPanel::Hide() {
    Tweens::To(group, &CanvasGroup::opacity, 0, 0.5f).InRealTime().OnComplete([panel = Ref(this)] {
        if (panel) panel->Object()->SetActive(false);
    });
}
