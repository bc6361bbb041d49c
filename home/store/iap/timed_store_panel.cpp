#include "home/store/iap/timed_store_panel.h"

#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "ui/format_number.h"

void TimedStorePanel::SetActive(bool isRunning) {
    isActive = isRunning;
    if (nonActiveUI) nonActiveUI->SetActive(!isRunning);
    if (activeUI) activeUI->SetActive(isRunning);
    purchaseButton->isInteractable = !isRunning;
}

void TimedStorePanel::OnFrame() {
    if (isActive && countDownText) countDownText->SetText(FormatTimeLeft::FormatTimeLeftDHM(TimeLeft()));
}
