#pragma once
#include <array>

#include "engine/motion/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/store/chain_offer/chain_offer_config_so.h"
#include "player/purse/currency_type.h"
#include "ui/button.h"
#include "ui/kit/background.h"

enum class ChainOfferStepState { Locked, Current, Claimed };

// One step of a chain offer: what it gives, the tokens that come with it, and the button that
// claims or buys it. Steps that are not yet reached hang behind a padlock.
class ChainOfferStepItem : public Component {
public:
    struct RewardSlot {
        Ref<ImageView> icon;
        Ref<Label> amountText;
    };

    // Set by the scene.
    Ref<UiRect> contentContainer;  // larger on the current step
    Ref<CanvasGroup> group;
    Ref<ImageView> backgroundImage;
    std::shared_ptr<const Sprite> freeBackgroundSprite, paidBackgroundSprite;
    Ref<Tessaro::Background> backgroundComponent;  // glows around the current step
    Ref<SceneObject> singleRewardContainer, doubleRewardContainer;
    RewardSlot singleReward;
    std::array<RewardSlot, 2> doubleRewards;
    Ref<CanvasGroup> tokenRewardContainer;  // right of the button
    Ref<ImageView> tokenRewardIcon;
    Ref<Label> tokenRewardAmountText;
    Ref<SceneObject> rewardParticleEffect;  // around what is sold
    Ref<Tessaro::Button> actionButton;
    Ref<Tessaro::Background> actionButtonPlate;
    Ref<Label> actionButtonText;
    Ref<UiRect> actionButtonContainer;
    Ref<SceneObject> checkmarkIcon, currentIndicator;
    Ref<ImageView> lockIcon;  // trembles in the middle of its place
    std::shared_ptr<const Sprite> lockedLockSprite, unlockedLockSprite;
    float actionButtonLeftOffset = 0;
    float actionButtonRightOffsetWithTokenReward = 75, actionButtonRightOffsetWithoutTokenReward = 8;
    float unclaimableIconAlpha = 0.5f;
    float lockShakeDuration = 0.3f, lockShakeStrength = 15;
    int lockShakeVibrato = 50;  // a second, which makes 15 in all
    float scaleAnimationDuration = 0.3f;

    Wiring<int> OnClaimPressed, OnPurchasePressed;  // the step

    void Initialize(int index, const ChainOffer::ChainOfferStepData& step);
    void SetTokenReward(int tokenAmount);
    void UpdateState(ChainOfferStepState state, bool isCurrent);
    ChainOfferStepState GetState() const { return currentState; }
    int GetStepIndex() const { return stepIndex; }

    // The picture of the first or second reward; none when there is no such reward.
    Ref<ImageView> RewardIcon(size_t slot) const;
    // What flies from there; none for a chest.
    std::optional<CurrencyType> RewardCurrency(size_t slot) const;

    // For the animator. The first also undoes whatever an interrupted movement has left behind.
    void PutPartsInPlace();
    void SetButtonOffsets(float left, float right);
    float TokenSpace() const;  // on the right of the button
    void ShowLock(bool isOpen);

    // All of its currencies at once, each to its counter.
    void PlayCurrencyParticlesForRewards(const std::string& animationId) const;

    void OnActionButtonPressed();
    void PlayLockShakeAnimation();

    void OnDisabled() override;

private:
    void SetRewardDisplay();
    void SetupRewardSlot(const RewardSlot& slot, const ChainOffer::ChainOfferRewardData& reward) const;
    void UpdateContainerScale(bool isCurrent);
    std::string ActionText() const;
    size_t ShownRewards() const { return std::min(stepData.rewards.size(), doubleRewards.size()); }

    int stepIndex = -1, tokens = 0;
    ChainOffer::ChainOfferStepData stepData;
    ChainOfferStepState currentState = ChainOfferStepState::Locked;
    Tween lockShake, scaling;
};
