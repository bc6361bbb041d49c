#include "home/store/chain_offer/chain_offer_step_item.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "home/shell/currency_particle_panel.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/iap/mv_iap_controller.h"
#include "ui/format_number.h"
#include "ui/kit/background_style.h"

using namespace ChainOffer;

namespace {

constexpr float currentScale = 1.025f, waitingScale = 0.95f;

void PutInPlace(const Ref<SceneObject>& part) {
    Tweens::Kill(part);
    part->transform.SetLocalScale(Vec3::One());
    part->transform.SetLocalAngle(0);
}

}  // namespace

void ChainOfferStepItem::Initialize(int index, const ChainOfferStepData& step) {
    stepIndex = index;
    stepData = step;
    PutPartsInPlace();
    backgroundImage->SetSprite(step.IsFree() ? freeBackgroundSprite : paidBackgroundSprite);
    SetRewardDisplay();
    SetTokenReward(0);
    rewardParticleEffect->SetActive(step.IsPaid());
    actionButtonText->SetText(ActionText());
    actionButtonPlate->SetStyle(Tessaro::BackgroundStyle::Find(step.IsFree() ? "primary" : "price"));
}

void ChainOfferStepItem::PutPartsInPlace() {
    for (const Ref<SceneObject>& part :
         {Ref<SceneObject>(actionButtonContainer->Object()), Ref<SceneObject>(tokenRewardContainer->Object()),
          Ref<SceneObject>(lockIcon->Object()), checkmarkIcon})
        PutInPlace(part);
    Tweens::Kill(tokenRewardContainer);
    tokenRewardContainer->opacity = 1;
    lockIcon->SetSprite(lockedLockSprite);
    lockIcon->Get<UiRect>()->SetAnchoredPosition({});
    SetButtonOffsets(actionButtonLeftOffset, TokenSpace());
}

// Rewards.

void ChainOfferStepItem::SetRewardDisplay() {
    const size_t count = ShownRewards();
    singleRewardContainer->SetActive(count == 1);
    doubleRewardContainer->SetActive(count == 2);
    if (count == 1) return SetupRewardSlot(singleReward, stepData.rewards[0]);
    for (size_t i = 0; i < count; ++i) SetupRewardSlot(doubleRewards[i], stepData.rewards[i]);
}

void ChainOfferStepItem::SetupRewardSlot(const RewardSlot& slot, const ChainOfferRewardData& reward) const {
    auto chain = ChainOfferController::Instance();
    if (chain && chain->GetActiveConfig())
        slot.icon->SetSprite(Sprite::Find(chain->GetActiveConfig()->GetRewardIcon(reward)));
    slot.amountText->Object()->SetActive(reward.type != ChainOfferRewardType::Chest);
    slot.amountText->SetText(FormatNumber::Format(reward.GetScaledAmount(stepData.IsFree())));
}

Ref<ImageView> ChainOfferStepItem::RewardIcon(size_t slot) const {
    if (slot >= ShownRewards()) return nullptr;
    return ShownRewards() == 1 ? singleReward.icon : doubleRewards[slot].icon;
}

std::optional<CurrencyType> ChainOfferStepItem::RewardCurrency(size_t slot) const {
    if (slot >= ShownRewards() || stepData.rewards[slot].type == ChainOfferRewardType::Chest) return {};
    return ChainOfferRewardData::ChainOfferRewardTypeToCurrencyType(stepData.rewards[slot].type);
}

void ChainOfferStepItem::PlayCurrencyParticlesForRewards(const std::string& animationId) const {
    for (size_t slot = 0; slot < ShownRewards(); ++slot)
        if (const auto currency = RewardCurrency(slot))
            CurrencyParticlePanel::Fly(*currency, RewardIcon(slot)->Place().Position(), animationId);
}

void ChainOfferStepItem::SetTokenReward(int tokenAmount) {
    tokens = tokenAmount;
    tokenRewardContainer->Object()->SetActive(tokens > 0);
    tokenRewardAmountText->SetText(Format("+{0}", tokens));
    SetButtonOffsets(actionButtonLeftOffset, TokenSpace());
}

// The button.

float ChainOfferStepItem::TokenSpace() const {
    return tokens > 0 ? actionButtonRightOffsetWithTokenReward : actionButtonRightOffsetWithoutTokenReward;
}

void ChainOfferStepItem::SetButtonOffsets(float left, float right) {
    actionButtonContainer->SetOffsets({left, actionButtonContainer->OffsetMin().y},
                                      {-right, actionButtonContainer->OffsetMax().y});
}

std::string ChainOfferStepItem::ActionText() const {
    if (stepData.IsFree()) return Quillon::Distribution::Localization::GetTranslation("shop_offers_noAds_free");
    auto payments = MVIAPController::Instance();
    if (!payments || !stepData.iapItemData || stepData.iapItemData->productID.empty()) return "UNAVAILABLE";
    return payments->GetProductPrice(stepData.iapItemData->productID);
}

void ChainOfferStepItem::OnActionButtonPressed() {
    if (currentState != ChainOfferStepState::Current) return;
    (stepData.IsFree() ? OnClaimPressed : OnPurchasePressed)(stepIndex);
}

// State.

void ChainOfferStepItem::UpdateState(ChainOfferStepState state, bool isCurrent) {
    using enum ChainOfferStepState;
    currentState = state;
    const bool isTurn = isCurrent && state == Current;
    checkmarkIcon->SetActive(state == Claimed);
    lockIcon->Object()->SetActive(state == Locked);
    currentIndicator->SetActive(isCurrent);
    if (backgroundComponent->Wish().enableGlow != isTurn)
        backgroundComponent->Change([=](Tessaro::BackgroundLook& look) { look.enableGlow = isTurn; });
    UpdateContainerScale(isTurn);
    for (const auto& icon : {singleReward.icon, doubleRewards[0].icon, doubleRewards[1].icon, tokenRewardIcon})
        icon->SetAlpha(state == Locked ? unclaimableIconAlpha : 1);
    actionButton->isInteractable = state == Current;
    actionButtonContainer->Object()->SetActive(state != Claimed);
    if (state == Claimed) SetTokenReward(0);
}

void ChainOfferStepItem::UpdateContainerScale(bool isCurrent) {
    scaling.Kill();
    scaling = Tweens::Scale(contentContainer->Object(), isCurrent ? currentScale : waitingScale, scaleAnimationDuration)
                  .Eased(Ease::OutBack);
}

void ChainOfferStepItem::ShowLock(bool isOpen) {
    lockIcon->SetSprite(isOpen ? unlockedLockSprite : lockedLockSprite);
    lockIcon->Object()->SetActive(true);
}

void ChainOfferStepItem::PlayLockShakeAnimation() {
    if (!lockIcon->Object()->IsActive()) return;
    lockShake.Kill();
    lockIcon->Place().SetLocalAngle(0);
    lockShake =
        Tweens::ShakeRotation(lockIcon->Object(), lockShakeStrength, lockShakeDuration, lockShakeVibrato).InRealTime();
}

void ChainOfferStepItem::OnDisabled() {
    lockShake.Kill();
    scaling.Kill();
}
