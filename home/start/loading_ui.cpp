#include "home/start/loading_ui.h"

#include <algorithm>
#include <utility>

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"

using Quillon::Distribution::Localization;

namespace {

constexpr float realShare = 0.4f;  // of the bar

}  // namespace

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

void LoadingUI::ShowLoginSuccessful() {
    HideText();
    if (!statusTxt) return;
    statusTxt->Object()->SetActive(true);
    statusTxt->SetText(Localization::GetTranslation("bootstrap_login_successful"));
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
    fakeFinish.Stop();
    ShowProgress(Clamp01(share));
}

void LoadingUI::UpdateRealProgress01(float share) { UpdateProgress01(Clamp01(share) * realShare); }

void LoadingUI::StartFakeFinish() {
    if (!std::exchange(hasFakeFinishStarted, true)) fakeFinish = Start(FinishByItself());
}

Routine LoadingUI::FinishByItself() {
    const float start = castleFill ? std::clamp(castleFill->Value(), realShare, 1.f) : realShare;
    for (float elapsed = 0; elapsed < fakeFinishDuration; elapsed += Time::UnscaledDelta()) {
        ShowProgress(Lerp(start, 1.f, elapsed / fakeFinishDuration));
        RandomSource& luck = Random::ForTheEye();
        if (luck.Value() < Time::UnscaledDelta() * pauseChancePerSecond)
            co_await RealSeconds(luck.Range(randomPauseRange.x, randomPauseRange.y));
        else
            co_await NextFrame();
    }
    ShowProgress(1);
}

void LoadingUI::ShowProgress(float share) {
    if (castleFill) castleFill->SetQuietly(share);
    if (percentTxt) percentTxt->SetText(Format("{0}%", RoundToInt(share * 100)));
}
