#include "home/store/chain_offer/chain_offer_animator.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"

namespace {

void PlayClick() { SoundController::Play(SoundType::Click); }

Tween Fade(const Ref<CanvasGroup>& group, float opacity, float seconds) {
    return Tweens::To(group, &CanvasGroup::opacity, opacity, seconds);
}

}  // namespace

void ChainOfferAnimator::Setup(Ref<ChainOfferPopUp> window, const std::vector<Item>& items) {
    popUp = window;
    slots = items;
    slotPositions.clear();
    for (const Item& item : slots) slotPositions.push_back(item->Get<UiRect>()->AnchoredPosition());
}

// The last steps stay where they are: no place is ever left empty.
int ChainOfferAnimator::FirstShown(int currentStep) const {
    const int lastFirst = std::max(0, ChainOfferController::Instance()->GetTotalSteps() - int(slots.size()));
    return std::min(currentStep, lastFirst);
}

void ChainOfferAnimator::Bind(const Item& item, int step) const {
    auto chain = ChainOfferController::Instance();
    const auto* data = chain->GetStep(step);
    item->Object()->SetActive(data);
    if (!data) return;
    const int current = chain->GetCurrentStepIndex();
    item->Initialize(step, *data);
    item->SetTokenReward(chain->GetActiveConfig()->useEventTokens ? data->tokenRewardAmount : 0);
    item->UpdateState(popUp->GetStepStateForIndex(step, current), step == current);
}

void ChainOfferAnimator::SnapToState() {
    auto chain = ChainOfferController::Instance();
    if (!popUp || !chain || !chain->GetActiveConfig()) return;
    arrows->opacity = 1;
    const int first = FirstShown(chain->GetCurrentStepIndex());
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Get<UiRect>()->SetAnchoredPosition(slotPositions[i]);
        slots[i]->Place().SetLocalScale(Vec3::One());
        slots[i]->group->opacity = 1;
        Bind(slots[i], first + int(i));
    }
}

void ChainOfferAnimator::CancelAndSnapToState() {
    running.Kill();
    SnapToState();
}

bool ChainOfferAnimator::CanBegin() const {
    auto chain = ChainOfferController::Instance();
    return !IsAnimating() && popUp && chain && chain->GetActiveConfig() && !slots.empty();
}

void ChainOfferAnimator::Finish(const std::function<void()>& onComplete) {
    running = {};
    SnapToState();
    if (onComplete) onComplete();
}

bool ChainOfferAnimator::TryPlayAdvanceSequence(const Advance& advance) {
    if (!CanBegin()) return false;
    auto chain = ChainOfferController::Instance();
    const int current = chain->GetCurrentStepIndex();
    const int first = FirstShown(current), formerFirst = FirstShown(advance.claimedStepIndex);
    const size_t place = size_t(std::clamp(advance.claimedStepIndex - formerFirst, 0, int(slots.size()) - 1));
    const Item claimed = slots[place];

    Sequence moves(this);
    CollapseButton(moves, claimed, advance.onTokenSquishStart);
    PopCheckmark(moves, claimed);
    if (advance.onClaimVisualsComplete) moves.Call(advance.onClaimVisualsComplete);
    if (advance.holdBeforeConsume > 0) moves.Wait(advance.holdBeforeConsume);
    // Whose turn it is next. It may be about to glide to another place.
    size_t next = size_t(current - first);
    if (first > formerFirst) {
        GlideOn(moves, place, first + int(slots.size()) - 1);
        next += next >= place;
    } else {
        moves.Call([claimed] { claimed->UpdateState(ChainOfferStepState::Claimed, false); });
    }
    if (advance.playUnlockAnimation && chain->GetStep(current) && next < slots.size()) OpenLock(moves, slots[next]);
    running = moves.InRealTime().OnComplete([this, then = advance.onComplete] { Finish(then); });
    return true;
}

bool ChainOfferAnimator::TryPlayUnlockSequence() {
    auto chain = ChainOfferController::Instance();
    if (!CanBegin() || !chain->GetStep(chain->GetCurrentStepIndex())) return false;
    const int current = chain->GetCurrentStepIndex();
    Sequence moves(this);
    OpenLock(moves, slots[size_t(current - FirstShown(current))]);
    running = moves.InRealTime().OnComplete([this] { Finish({}); });
    return true;
}

// The tokens are squeezed out by the button, which grows over the whole width and then vanishes.
void ChainOfferAnimator::CollapseButton(Sequence& moves, const Item& item,
                                        const std::function<void()>& onTokenSquishStart) const {
    const Ref<SceneObject> button = item->actionButtonContainer->Object();
    const Ref<SceneObject> tokens = item->tokenRewardContainer->Object();
    const float left = item->actionButtonLeftOffset, right = item->TokenSpace();
    const float margin = claimBottomHorizontalPaddingPercent * item->Get<UiRect>()->Size().x;

    moves.Append(Fade(item->tokenRewardContainer, 0, claimTokenFadeDuration).Eased(Ease::Linear));
    if (onTokenSquishStart) moves.Call(onTokenSquishStart);
    moves.Append(Tweens::Between(item, 0.f, 1, claimBottomExpandDuration, [=](float share) {
                     item->SetButtonOffsets(Lerp(left, margin, share), Lerp(right, margin, share));
                 }).Eased(Ease::OutCubic));
    moves.Join(Tweens::Scale(button, claimBottomOvershootScale, claimBottomExpandDuration).Eased(Ease::OutBack));
    moves.Join(Tweens::Scale(tokens, {0, 1, 1}, claimBottomExpandDuration).Eased(Ease::InBack));
    moves.Append(Tweens::Scale(button, 1, claimBottomOvershootReturnDuration).Eased(Ease::InOutSine));
    moves.Append(Tweens::Scale(button, 0, claimBottomShrinkDuration).Eased(Ease::InBack));
}

void ChainOfferAnimator::PopCheckmark(Sequence& moves, const Item& item) const {
    const Ref<SceneObject> tick = item->checkmarkIcon;
    moves.Call([tick] {
        tick->transform.SetLocalScale({0, 0, 1});
        tick->SetActive(true);
        PlayClick();
    });
    const auto grow = [&](float size, float seconds, Ease ease) {
        moves.Append(Tweens::Scale(tick, size, seconds).Eased(ease));
    };
    grow(claimCheckmarkBounceScale, claimCheckmarkInDuration, Ease::OutBack);
    grow(1, claimCheckmarkInDuration, Ease::InOutSine);
    grow(claimCheckmarkBounceScale * 0.98f, claimCheckmarkBounceDuration, Ease::OutSine);
    grow(1, claimCheckmarkBounceDuration, Ease::InSine);
}

// The claimed step fades, all behind it take the place before theirs, and it returns at the end
// as the next step that comes into view.
void ChainOfferAnimator::GlideOn(Sequence& moves, size_t place, int newLastStep) {
    const Item item = slots[place];
    const Ref<SceneObject> object = item->Object();
    moves.Append(Tweens::Scale(object, consumeShrinkScale, consumeFadeDuration).Eased(Ease::InBack));
    moves.Join(Fade(item->group, 0, consumeFadeDuration).Eased(Ease::Linear));
    moves.Join(Fade(arrows, 0, consumeFadeDuration));
    moves.Call([object] { object->SetActive(false); });
    for (size_t i = place + 1; i < slots.size(); ++i)
        moves.Join(Tweens::To(slots[i]->Get<UiRect>(), &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition,
                              slotPositions[i - 1], shiftDuration)
                       .Eased(Ease::InOutSine)
                       .Delayed(float(i - place - 1) * shiftStagger));
    moves.Call([=, this] {
        std::rotate(slots.begin() + long(place), slots.begin() + long(place) + 1, slots.end());
        item->Get<UiRect>()->SetAnchoredPosition(slotPositions.back());
        object->transform.SetLocalScale(Vec3::One());
        Bind(item, newLastStep);
    });
    moves.Append(Fade(item->group, 1, spawnFadeDuration));
    moves.Join(Fade(arrows, 1, spawnFadeDuration));
    moves.Join(Tweens::Scale(object, spawnPopScale, spawnPopDuration).Eased(Ease::OutBack));
    moves.Append(Tweens::Scale(object, 1, spawnPopDuration).Eased(Ease::InOutSine));
}

void ChainOfferAnimator::OpenLock(Sequence& moves, const Item& item) const {
    const Ref<SceneObject> lock = item->lockIcon->Object();
    moves.Call([item] { item->ShowLock(false); });
    moves.Wait(unlockLockHoldDuration);
    moves.Call([item] {
        item->ShowLock(true);
        PlayClick();
    });
    moves.Append(Tweens::Scale(lock, unlockLockPopScale, unlockLockPopDuration).Eased(Ease::OutBack));
    moves.Join(Tweens::ShakePosition(lock, Vec2::One() * unlockLockShakeStrength, unlockLockShakeDuration,
                                     unlockLockShakeVibrato));
    moves.Append(Tweens::Scale(lock, 0, unlockLockDisappearDuration).Eased(Ease::InBack));
}

float ChainOfferAnimator::GetEstimatedClaimSecondsFromTokenSquishToConsumeStart() const {
    return claimBottomExpandDuration + claimBottomOvershootReturnDuration + claimBottomShrinkDuration +
           2 * claimCheckmarkInDuration + 2 * claimCheckmarkBounceDuration;
}
