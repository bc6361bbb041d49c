#include "home/store/piggy_bank/piggy_bank_swing_animator.h"

#include <cmath>

#include "engine/math/angle.h"
#include "engine/math/random.h"
#include "engine/ui/ui_rect.h"
#include "home/result/conclusion_controller.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"

bool PiggyBankSwingAnimator::IsNotifying() {
    auto bank = PiggyBankController::Instance();
    return bank && bank->ShouldShowNotificationDot();
}

void PiggyBankSwingAnimator::OnEnabled() {
    if (!target) target = Get<UiRect>();
    wasNotifying = IsNotifying();
    if (auto bank = PiggyBankController::Instance()) {
        bank->OnDataChanged.Add(this, &PiggyBankSwingAnimator::Watch);
        bank->OnTierChanged.Add(this, &PiggyBankSwingAnimator::Watch);
    }
    idle = Start(SwingNowAndThen());
}

void PiggyBankSwingAnimator::OnDisabled() {
    if (auto bank = PiggyBankController::Instance()) {
        bank->OnDataChanged.Remove(this, &PiggyBankSwingAnimator::Watch);
        bank->OnTierChanged.Remove(this, &PiggyBankSwingAnimator::Watch);
    }
    Reset();
}

void PiggyBankSwingAnimator::Watch() {
    if (!swingOnNotificationAppear) return;
    const bool isNotifying = IsNotifying();
    if (isNotifying && !wasNotifying) {
        announcement.Stop();
        announcement = Start(SwingSoon());
    }
    wasNotifying = isNotifying;
}

Routine PiggyBankSwingAnimator::WaitUntilSafe() {
    co_await Until([] { return !ConclusionController::IsPayingOut(); });
    co_await Seconds(postBattleDelay);
}

Routine PiggyBankSwingAnimator::SwingNowAndThen() {
    co_await WaitUntilSafe();
    while (true) {
        const Vec2 pause = IsNotifying() ? notificationInterval : interval;
        co_await Seconds(Random::ForTheEye().Range(pause.x, pause.y));
        if (ConclusionController::IsPayingOut())
            co_await WaitUntilSafe();
        else
            co_await Swing();
    }
}

Routine PiggyBankSwingAnimator::SwingSoon() {
    co_await Seconds(notificationAppearDelay);
    if (ConclusionController::IsPayingOut()) co_await WaitUntilSafe();
    co_await Swing();
}

Routine PiggyBankSwingAnimator::Swing() {
    if (!target) co_return;
    HangOnRope();
    const float direction = Random::ForTheEye().Value() > 0.5f ? 1.f : -1.f;
    for (float t = 0; t < swingDuration;) {
        t += Time::Delta();
        const float swing = std::sin(2 * Pi * frequency * t) * std::exp(-damping * t);
        target->Place().SetLocalAngle(direction * maxAngle * swing);
        co_await NextFrame();
    }
    Reset();
}

void PiggyBankSwingAnimator::DebugTriggerSwing() {
    if (!Object()->IsActiveInHierarchy()) return;
    StopDebugSwing();
    tryOut = Start(Swing());
}

void PiggyBankSwingAnimator::StopDebugSwing() {
    tryOut.Stop();
    Reset();
}

// Turned about its upper edge, the picture stays where it is.
void PiggyBankSwingAnimator::HangOnRope() {
    if (std::exchange(isOnRope, true)) return;
    pivotBefore = target->Pivot();
    positionBefore = target->AnchoredPosition();
    target->SetPivot(ropePivot);
    target->SetAnchoredPosition(positionBefore + (ropePivot - pivotBefore) * target->Size());
}

void PiggyBankSwingAnimator::Reset() {
    if (!target || !std::exchange(isOnRope, false)) return;
    target->Place().SetLocalAngle(0);
    target->SetPivot(pivotBefore);
    target->SetAnchoredPosition(positionBefore);
}
