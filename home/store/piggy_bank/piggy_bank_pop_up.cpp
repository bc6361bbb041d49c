#include "home/store/piggy_bank/piggy_bank_pop_up.h"

#include <algorithm>
#include <cstdlib>

#include "core/localization/words.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/shell/currency_particle_panel.h"
#include "home/shell/particle_image_controller.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/iap/ui_item.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/store/piggy_bank/piggy_picture.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/reports/analytics_controller.h"
#include "ui/button.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using Tessaro::Internal::IAP::IAPItemDataSO;

namespace {

constexpr double secondsBetweenTicks = 0.08;

Ref<TopBarPanel> TopBar() { return PanelController::Find<TopBarPanel>(); }

}  // namespace

void PiggyBankPopUp::OnWoken() {
    Instance = this;
    popUp->OnClosed.Add(this, &PiggyBankPopUp::OnClosed);
    iapUIItem->OnPurchaseCompleteEvent.Add(this, &PiggyBankPopUp::OnPurchaseComplete);
}

void PiggyBankPopUp::OnStarted() {
    if (auto bank = PiggyBankController::Instance()) bank->OnDataChanged.Add(this, &PiggyBankPopUp::OnDataChanged);
}

const PiggyBank::PiggyBankTierData& PiggyBankPopUp::CurrentTier() const {
    return *PiggyBankController::Instance()->CurrentTier();
}

bool PiggyBankPopUp::IsShownFull() const {
    return displayedGems >= CurrentTier().capacity && PiggyBankController::Instance()->StoredGems() > 0;
}

Ref<SceneObject> PiggyBankPopUp::PriceButton() const { return iapUIItem->purchaseButton->Object(); }

// Opened and closed.

void PiggyBankPopUp::Open() {
    auto bank = PiggyBankController::Instance();
    if (isOpen || !bank || !bank->CurrentTier()) return;
    const PiggyBank::PiggyBankData& data = bank->SaveData();
    const auto* previous = data.lastOpenedPopupTierIndex == data.currentTierIndex
                               ? nullptr
                               : bank->config->GetTier(data.lastOpenedPopupTierIndex);
    hasClaimed = false;
    displayedGems = std::min(data.lastDisplayedGems, data.storedGems);
    bank->SaveLastOpenedPopupTierIndex(data.currentTierIndex);
    popUp->Open();
    isOpen = true;
    ShowTier(CurrentTier());
    Refresh();
    if (!previous) return;
    const std::string now = std::exchange(sprite, previous->piggyBankSprite);
    picture->SetSprite(sprite);
    SwapSprite(now, newTierTransition);
}

void PiggyBankPopUp::Close() { popUp->Close(); }

void PiggyBankPopUp::OnClosed() {
    auto bank = PiggyBankController::Instance();
    isOpen = false;
    count.Stop();
    spriteChange.Complete();
    celebrationParticles->StopAndClear();
    for (Tween* tween : {&descriptionChange, &badgePop, &lockChange, &priceShrink}) tween->Kill();
    if (hasClaimed) displayedGems = 0, picture->SetFill(0);
    bank->SaveLastDisplayedGems(displayedGems);
    if (std::exchange(hasClaimed, false)) bank->FinalizeTierUpgrade();
}

// What stands there.

void PiggyBankPopUp::ShowTier(const Tier& tier) {
    spriteChange.Complete();
    const std::string name = Words(tier.tierNameLocalizationKey);
    titleText->SetText(name.empty() ? tier.tierName : name);
    claimedCheckmark->SetActive(false);
    PriceButton()->SetActive(true);
    PriceButton()->transform.SetLocalScale(Vec3::One());
    picture->SetBroken(false);
    sprite = tier.GetSpriteForFill(displayedGems);
    picture->SetSprite(sprite);

    const bool isFirstTime = !iapUIItem->itemDataSO;
    iapUIItem->itemDataSO = IAPItemDataSO::FindProduct(tier.productID);
    if (!iapUIItem->itemDataSO) return;
    if (isFirstTime) iapUIItem->SetData();
    iapUIItem->UpdateUIData();
}

void PiggyBankPopUp::Refresh() {
    const int target = PiggyBankController::Instance()->StoredGems();
    count.Stop();
    lockChange.Kill();
    Describe();
    ShowGems();
    SetLocked(!IsShownFull());
    limitedOfferObject->SetActive(IsShownFull());
    limitedOfferObject->transform.SetLocalScale(Vec3::One());
    if (target != displayedGems) count = Start(CountTo(target));
}

void PiggyBankPopUp::ShowGems() {
    const int capacity = CurrentTier().capacity;
    const float fill = CurrentTier().FillShare(displayedGems);
    storedGemsText->SetText(Format("{0} / {1}", FormatNumber::Format(displayedGems), FormatNumber::Format(capacity)));
    fillSlider->SetQuietly(fill);
    picture->SetFill(fill);
}

void PiggyBankPopUp::Describe() {
    const auto& config = *PiggyBankController::Instance()->config;
    descriptionChange.Kill();
    descriptionText->SetAlpha(1);
    descriptionText->SetText(Words(displayedGems < CurrentTier().capacity ? config.descriptionLocalizationKey
                                                                          : config.fullBankDescriptionLocalizationKey));
}

void PiggyBankPopUp::SetLocked(bool isLocked) {
    iapUIItem->purchaseButton->isInteractable = !isLocked;
    lockIcon->SetSprite(lockedSprite);
    lockIcon->Get<UiRect>()->SetAnchoredPosition({});
    lockIcon->Object()->transform.SetLocalScale(Vec3::One());
    lockIcon->Object()->SetActive(isLocked);
}

void PiggyBankPopUp::OnDataChanged() {
    if (!isOpen || hasClaimed) return;
    const int stored = PiggyBankController::Instance()->StoredGems();
    if (stored < displayedGems) {
        displayedGems = stored;
        PiggyBankController::Instance()->SaveLastDisplayedGems(stored);
    }
    ShowTier(CurrentTier());  // the next one, if this was paid for earlier and has just been collected elsewhere
    Refresh();
}

// Gems are counted.

Routine PiggyBankPopUp::CountTo(int target) {
    const int way = target - displayedGems, gems = std::abs(way), direction = way < 0 ? -1 : 1;
    const int steps = progressCounterMaxSteps < 1 ? gems : std::min(gems, progressCounterMaxSteps);
    const Tier& tier = CurrentTier();
    for (int step = 0; step < steps; ++step) {
        displayedGems += direction * (gems / steps + (step < gems % steps ? 1 : 0));
        ShowGems();
        PlayTick();
        SwapSprite(tier.GetSpriteForFill(displayedGems), basicTransition);
        co_await Seconds(progressAnimationDuration / float(steps));
    }
    PiggyBankController::Instance()->SaveLastDisplayedGems(displayedGems);
    if (!IsShownFull()) co_return;
    CelebrateFull();
    co_await OpenLock();
}

void PiggyBankPopUp::PlayTick() {
    if (Time::UnscaledNow() - lastTick < secondsBetweenTicks) return;
    lastTick = Time::UnscaledNow();
    SoundController::Play(SoundType::TheForgeNormalUpgrade);
    picture->Grin();
}

void PiggyBankPopUp::CelebrateFull() {
    Sequence(this)
        .Append(Tweens::Scale(progressFillIcon, 1.15f, 0.125f).Eased(Ease::OutBack))
        .Append(Tweens::Scale(progressFillIcon, 1, 0.125f).Eased(Ease::InOutSine));
    const auto fade = [this](float to) {
        return Tweens::Between(descriptionText, 1 - to, to, 0.15f,
                               [this](float now) { descriptionText->SetAlpha(now); });
    };
    Sequence change(this);
    change.Append(fade(0)).Call([this] { Describe(); }).Append(fade(1));
    descriptionChange = change;
    limitedOfferObject->SetActive(true);
    limitedOfferObject->transform.SetLocalScale({});
    badgePop = Tweens::Scale(limitedOfferObject, 1, 0.35f).Eased(Ease::OutBack, 1.2f);
}

// It springs open, trembles and is gone.
Routine PiggyBankPopUp::OpenLock() {
    Ref<SceneObject> lock = lockIcon->Object();
    co_await Seconds(0.06f);
    lockIcon->SetSprite(unlockedSprite);
    SoundController::Play(SoundType::Click);
    Sequence opening(this);
    opening.Append(Tweens::Scale(lock, 1.18f, 0.08f).Eased(Ease::OutBack))
        .Join(Tweens::ShakePosition(lock, Vec2::One() * 10, 0.12f, 150).Eased(Ease::Linear))
        .Append(Tweens::Scale(lock, 0, 0.08f).Eased(Ease::InBack))
        .Call([this] { SetLocked(false); });
    lockChange = opening;
    const auto isOver = [opening] { return !opening.IsRunning(); };
    co_await Until(isOver);
}

void PiggyBankPopUp::SwapSprite(const std::string& next, const SpriteTransitionSettings& how) {
    if (next.empty() || next == sprite) return;
    spriteChange.Complete();
    sprite = next;
    Ref<SceneObject> pig = picture->Object();
    const float s = std::max(how.squashScale, 1.01f);
    const auto flash = [&](float from, float to, float seconds, Ease ease) {
        return Tweens::Between(spriteFlashOverlay, from, to, seconds,
                               [overlay = spriteFlashOverlay](float now) { overlay->SetAlpha(now); })
            .Eased(ease);
    };
    Sequence change(this);
    change.Append(Tweens::Scale(pig, {s, 2 - s, 1}, how.squashTime).Eased(Ease::InOutSine));
    change.Append(Tweens::Scale(pig, {2 - s, s, 1}, how.squashTime).Eased(Ease::InQuad));
    for (int i = 1; i <= how.flashCount; ++i) {
        change.Append(flash(0, how.flashAlpha, how.flashTime, Ease::OutQuad));
        if (i == how.flashCount)
            change.Call([=, this] {
                picture->SetBroken(hasClaimed);
                picture->SetSprite(next);
            });
        change.Append(flash(how.flashAlpha, 0, how.flashTime * 1.5f, Ease::InQuad));
    }
    change.Join(Tweens::Scale(pig, 1, how.settleTime).Eased(Ease::OutBack, how.settleOvershoot));
    spriteChange = change;
}

// The bank is broken.

void PiggyBankPopUp::OnPurchaseComplete(bool success) {
    auto bank = PiggyBankController::Instance();
    if (!success || hasClaimed || !bank) return;
    const int gems = bank->StoredGems();
    if (!bank->ClaimPurchase()) return;
    hasClaimed = true;
    const Tier& tier = CurrentTier();
    if (auto reports = AnalyticsController::Instance())
        reports->TrackPiggyBankIAPPurchase(bank->SaveData().currentTierIndex, tier.tierName, tier.productID,
                                           CurrentArena(), tier.FillShare(gems), Format("{0} gems", gems));
    if (!isOpen) return OnClosed();  // nobody is there to see the shards
    SoundController::Play(SoundType::TheForgeRewardUpgrade);
    PayOut(tier);
    iapUIItem->purchaseButton->isInteractable = false;
    limitedOfferObject->SetActive(false);
    priceShrink = Tweens::Scale(PriceButton(), 0, 0.3f).Eased(Ease::InBack).OnComplete([this] {
        PriceButton()->SetActive(false);
    });
    claimedCheckmark->SetActive(true);
    if (bank->config->showClaimedArt) SwapSprite(tier.claimedSprite, basicTransition);
    celebrationParticles->Play();
}

void PiggyBankPopUp::PlayGemDepositParticles(Vec3 start) {
    CurrencyParticlePanel::Fly(CurrencyType::Gems, start, "piggy_bank_deposit");
}

void PiggyBankPopUp::PayOut(const Tier& tier) {
    auto bar = TopBar();
    auto flights = ParticleImageController::Instance();
    if (!bar || !flights) return;
    claimGemsPI->Place().SetPosition(picture->Place().Position());
    claimGemsPI->count = RoundToInt(tier.claimParticleRate * claimGemsPI->duration);
    claimGemsPI->target = bar->GetCurrencyIconRect(CurrencyType::Gems);
    flights->PlayCurrency(claimGemsPI, CurrencyType::Gems, "piggy_bank_claim");
}
