#include "home/store/chain_offer/chain_offer_token_bar.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/motion/sequence.h"
#include "home/shell/currency_particle_panel.h"
#include "home/shell/particle_image_controller.h"
#include "home/store/chain_offer/chain_offer_animator.h"
#include "home/store/chain_offer/chain_offer_claims.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

using namespace ChainOffer;

namespace {

constexpr double ProgressFillSfxMinIntervalSeconds = 0.08;

const ChainOfferConfigSO& Config() { return *ChainOfferController::Instance()->GetActiveConfig(); }

}  // namespace

ChainOfferTokenBar::Progress ChainOfferTokenBar::Target() {
    auto chain = ChainOfferController::Instance();
    return {chain->GetTokenTierIndex(), std::min(chain->GetEventTokens(), chain->GetMaxEventTokens())};
}

int ChainOfferTokenBar::Required() const { return Config().GetTokensRequiredForTier(shown.tier); }

void ChainOfferTokenBar::Use(Ref<ChainOfferBannerDisplay> banner) {
    Stop();
    display = Config().useEventTokens ? banner : nullptr;
    shown = Target();
    isWaitingForFlight = false;
}

// What it looks like.

void ChainOfferTokenBar::ApplyProgressState() {
    const int required = Required();
    display->progressSlider->SetQuietly(required < 1 ? 1 : float(shown.tokens) / float(required));
    display->progressText->SetText(FormatNumber::Share(shown.tokens, required));

    const auto* reward = Config().GetTokenRewardForTier(shown.tier);
    display->progressRewardIcon->Object()->SetActive(reward);
    const bool hasAmount = reward && reward->type != ChainOfferRewardType::Chest && reward->amount > 0;
    display->progressRewardAmountText->Object()->SetActive(hasAmount);
    if (reward) display->progressRewardIcon->SetSprite(Sprite::Find(Config().GetRewardIcon(*reward)));
    if (hasAmount) display->progressRewardAmountText->SetText(FormatNumber::Format(reward->GetScaledAmount(false)));

    auto chain = ChainOfferController::Instance();
    const bool isLastTier = shown.tier + 1 >= Config().GetTokenTierCount();
    display->progressRewardCheckmark->SetActive(isLastTier && shown.tokens >= required &&
                                                chain->SaveData().tokenTierRewardClaimed &&
                                                !chain->HasPendingTokenRewards());
}

void ChainOfferTokenBar::UpdateProgressBar() {
    if (!display || isWaitingForFlight) return;
    if (Target() < shown) shown = Target();
    ApplyProgressState();
    const bool hasWork = shown != Target() || ChainOfferController::Instance()->HasPendingTokenRewards();
    if (hasWork && !IsBusy() && Get<ChainOfferPopUp>()->IsOpen()) routine = Start(CatchUp());
}

// Counting.

Routine ChainOfferTokenBar::CatchUp() {
    isGranting = false;
    co_await Until([this] { return Time::UnscaledNow() >= landing; });
    while (shown < Target()) {
        const bool fillsTier = shown.tier < Target().tier;
        co_await CountTo(fillsTier ? Required() : Target().tokens);
        if (shown.tokens < Required()) continue;
        SoundController::Play(SoundType::TheForgeRewardUpgrade);
        co_await PayMilestone(SoundType::Click);
        if (shown.tier >= Target().tier) continue;
        shown = {shown.tier + 1, 0};
        ApplyProgressState();
        co_await NextFrame();
    }
    // What was left over when the window was closed.
    while (ChainOfferController::Instance()->HasPendingTokenRewards())
        co_await PayMilestone(SoundType::MilestoneUnlock);
}

Routine ChainOfferTokenBar::CountTo(int tokens) {
    const int missing = std::max(tokens - shown.tokens, 0), steps = std::min(missing, progressCounterMaxSteps);
    for (int i = 0; i < steps; ++i) {
        shown.tokens += missing / steps + (i < missing % steps);
        ApplyProgressState();
        PlayFillSound();
        co_await Seconds(progressAnimationDuration / float(steps));
    }
}

void ChainOfferTokenBar::PlayFillSound() {
    if (Time::UnscaledNow() - lastProgressFillSfxTime < ProgressFillSfxMinIntervalSeconds) return;
    lastProgressFillSfxTime = Time::UnscaledNow();
    SoundController::Play(SoundType::TheForgeNormalUpgrade);
}

// Milestones.

Routine ChainOfferTokenBar::PayMilestone(SoundType sound) {
    auto chain = ChainOfferController::Instance();
    auto window = Get<ChainOfferPopUp>();
    if (!chain->HasPendingTokenRewards()) co_return;
    // Not behind a payment, nor while the chest of a step is opened: a second one would cut that short.
    co_await Until(
        [this] { return !Get<ChainOfferClaims>()->IsRunning() || Get<ChainOfferAnimator>()->IsAnimating(); });
    isGranting = true;
    co_await Seconds(progressRewardGrantDelay);
    PlayProgressRewardBounce();
    PointOutReward();
    co_await Seconds(progressRewardBounceDuration);

    const auto reward = chain->TryGrantNextPendingTokenReward();
    SoundController::Play(sound);
    if (reward == ChainOfferRewardType::Chest) {
        window->HideForChestOpening();
        co_await Until([window] { return !window->IsHiddenForChestOpening(); });
    } else if (auto flights = PanelController::Find<CurrencyParticlePanel>(); flights && reward) {
        flights->PlayParticle(ChainOfferRewardData::ChainOfferRewardTypeToCurrencyType(*reward),
                              display->progressRewardIcon->Place().Position(), "ChainOfferMilestone");
    }
    ApplyProgressState();
    isGranting = false;
}

void ChainOfferTokenBar::PointOutReward() const {
    if (display) display->progressRewardParticles->Play();
}

void ChainOfferTokenBar::PlayProgressRewardBounce() const {
    const Ref<SceneObject> icon = display->progressRewardIcon->Object();
    Tweens::Kill(icon);
    Sequence(icon)
        .Append(Tweens::Scale(icon, progressRewardBounceScale, progressRewardBounceDuration / 2).Eased(Ease::OutBack))
        .Append(Tweens::Scale(icon, 1, progressRewardBounceDuration / 2).Eased(Ease::InOutSine));
}

// The flight of the tokens.

void ChainOfferTokenBar::PlayEventTokenParticles(Vec3 startPosition, int tokenAmount) {
    if (!display) return;
    const Ref<UiParticles> tokens = display->eventTokenParticles;
    tokens->Place().SetPosition(startPosition);
    tokens->target = display->progressTokenIcon;
    tokens->duration = eventTokenParticleDuration;
    tokens->count = std::min(tokenAmount, maxVisibleEventTokenParticles);
    landing = Time::UnscaledNow() + tokens->delay + tokens->life.low;
    ParticleImageController::Instance()->PlayCustomCallback(tokens, {});
    StopWaiting();
}

void ChainOfferTokenBar::StopWaiting() {
    isWaitingForFlight = false;
    UpdateProgressBar();
}

float ChainOfferTokenBar::GetEventTokenTotalSequenceSeconds() const {
    return display ? eventTokenParticleDuration + display->eventTokenParticles->life.high : 0;
}
