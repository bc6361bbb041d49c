#pragma once
#include <functional>

#include "engine/motion/sequence.h"
#include "home/store/chain_offer/chain_offer_step_item.h"

class ChainOfferPopUp;

// Moves the steps of a chain offer. When one was taken, its button collapses into a tick, the
// step fades, the others glide on by one place, a new one appears at the end, and the padlock
// of the next step springs open. It only changes how things look, and runs in real time.
class ChainOfferAnimator : public Component {
public:
    struct Advance {
        int claimedStepIndex = 0;
        bool playUnlockAnimation = true;
        float holdBeforeConsume = 0;  // seconds in which the tokens of the step fly
        std::function<void()> onTokenSquishStart, onClaimVisualsComplete, onComplete;
    };

    Ref<CanvasGroup> arrows;  // between the steps; they make way for what moves

    // Seconds and sizes, set by the scene if they differ.
    float claimTokenFadeDuration = 0.08f, claimBottomExpandDuration = 0.12f;
    float claimBottomHorizontalPaddingPercent = 0.05f;  // of the step's width
    float claimBottomOvershootScale = 1.06f, claimBottomOvershootReturnDuration = 0.08f;
    float claimBottomShrinkDuration = 0.12f;
    float claimCheckmarkInDuration = 0.12f, claimCheckmarkBounceScale = 1.12f, claimCheckmarkBounceDuration = 0.1f;
    float unlockLockHoldDuration = 0.06f, unlockLockPopScale = 1.18f, unlockLockPopDuration = 0.08f;
    float unlockLockShakeDuration = 0.12f, unlockLockShakeStrength = 10;
    int unlockLockShakeVibrato = 150;  // a second: fewer would be one jolt
    float unlockLockDisappearDuration = 0.08f;
    float consumeFadeDuration = 0.18f, consumeShrinkScale = 0.85f;
    float shiftDuration = 0.25f, shiftStagger = 0.03f;
    float spawnFadeDuration = 0.18f, spawnPopScale = 1.06f, spawnPopDuration = 0.12f;

    // The items stand in their places now.
    void Setup(Ref<ChainOfferPopUp> window, const std::vector<Ref<ChainOfferStepItem>>& items);
    // Shows every step as it is, without any movement.
    void SnapToState();
    void CancelAndSnapToState();
    bool IsAnimating() const { return running.IsRunning(); }

    // After the controller has gone on to the next step. False: something else moves.
    bool TryPlayAdvanceSequence(const Advance& advance);
    // Opens the padlock of the current step, if that was put off.
    bool TryPlayUnlockSequence();
    float GetEstimatedClaimSecondsFromTokenSquishToConsumeStart() const;

private:
    using Item = Ref<ChainOfferStepItem>;

    int FirstShown(int currentStep) const;
    void Bind(const Item& item, int step) const;
    bool CanBegin() const;
    void Finish(const std::function<void()>& onComplete);

    // The parts of the advance.
    void CollapseButton(Sequence& moves, const Item& item, const std::function<void()>& onTokenSquishStart) const;
    void PopCheckmark(Sequence& moves, const Item& item) const;
    void GlideOn(Sequence& moves, size_t place, int newLastStep);
    void OpenLock(Sequence& moves, const Item& item) const;

    Ref<ChainOfferPopUp> popUp;
    std::vector<Item> slots;  // in the order of their steps
    std::vector<Vec2> slotPositions;
    Tween running;
};
