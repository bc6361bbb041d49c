#pragma once
#include "engine/ui/label.h"
#include "ui/motion/simple_popup_fade_in_out.h"

// A message that is made for one use, such as why something is locked.
class TextPopup : public SimplePopupFadeInOut {
public:
    Ref<Label> messageText;
    std::string lockedMessage = "Reach Arena 2 to unlock";

    void ShowLockedMessage() {
        if (!popupCanvasGroup) return;
        messageText->SetText(lockedMessage);
        popupCanvasGroup->Object()->SetActive(true);
        ShowPopup();
    }

    void OnEnabled() override {}
    void OnStarted() override { ShowLockedMessage(); }

protected:
    void HasFaded() override { Destroy(Ref<SceneObject>(Object())); }
};
