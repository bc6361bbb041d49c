#include "home/start/loading_ui.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/math/numbers.h"

using Quillon::Distribution::Localization;

void LoadingUI::ShowStatus(const char* key) {
    dots.Stop();
    if (!statusTxt) return;
    statusTxt->Object()->SetActive(true);
    dots = Start(AnimateDots(Localization::GetTranslation(key)));
}

Routine LoadingUI::AnimateDots(std::string status) {
    for (int count = 1;; count = count % dotMax + 1) {
        statusTxt->SetText(status + std::string(size_t(count), '.'));
        co_await RealSeconds(dotStep);
    }
}

void LoadingUI::ShowReconnect() {
    HideText();
    if (failureTxt) failureTxt->SetText(Localization::GetTranslation("<color=#F85D53> 连接服务器失败，请重试！"));
}

void LoadingUI::HideText() {
    dots.Stop();
    if (statusTxt) statusTxt->Object()->SetActive(false);
}

void LoadingUI::UpdateProgress01(float share) {
    share = Clamp01(share);
    if (castleFill) castleFill->SetQuietly(share);
    if (percentTxt) percentTxt->SetText(Format("{0}%", RoundToInt(share * 100)));
}
