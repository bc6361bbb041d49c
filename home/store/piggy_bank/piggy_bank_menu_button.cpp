#include "home/store/piggy_bank/piggy_bank_menu_button.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "home/result/conclusion_controller.h"
#include "home/shell/agenda.h"
#include "home/shell/currency_particle_panel.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/store/piggy_bank/piggy_bank_pop_up.h"
#include "home/store/piggy_bank/piggy_picture.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

// It listens while it is hidden too: the first gems bring it up.
void PiggyBankMenuButton::OnStarted() {
    if (auto bank = PiggyBankController::Instance()) {
        bank->OnDataChanged.Add(this, &PiggyBankMenuButton::RefreshState);
        bank->OnTierChanged.Add(this, &PiggyBankMenuButton::RefreshState);
    }
    RefreshState();
}

void PiggyBankMenuButton::RefreshState() {
    auto bank = PiggyBankController::Instance();
    const bool isShown = bank && bank->CurrentTier() && bank->IsUnlocked() && bank->SaveData().hasBeenIntroduced;
    Object()->SetActive(isShown);
    if (auto row = GetInParents<LineLayout>()) row->LayOutSoon();
    if (!isShown) return;
    // What is still to be seen flying is not in it yet.
    const int awaited = gemsInTheAir + (ConclusionController::IsPayingOut() ? bank->LastWinGemsAdded() : 0);
    const int gems = std::max(bank->StoredGems() - awaited, 0);
    const PiggyBank::PiggyBankTierData& tier = *bank->CurrentTier();
    const float fill = tier.FillShare(gems);
    if (picture) {
        picture->SetSprite(tier.menuButtonIcon.empty() ? tier.piggyBankSprite : tier.menuButtonIcon);
        picture->SetFill(fill);
    }
    if (fillSlider) fillSlider->SetQuietly(fill);
    if (gemsCountText) gemsCountText->SetText(FormatNumber::Format(gems));
    Show(fullIndicator, gems >= tier.capacity);
    Show(notificationDot, bank->ShouldShowNotificationDot());
}

void PiggyBankMenuButton::OnButtonClicked() {
    if (auto bank = PiggyBankController::Instance()) bank->MarkAsSeen();
    if (auto popUp = PiggyBankPopUp::Instance) popUp->Open();
}

Ref<UiRect> PiggyBankMenuButton::IconRect() const { return picture ? picture->Get<UiRect>() : Get<UiRect>(); }

void PiggyBankMenuButton::PlayWinGemParticles(Vec3 start) {
    auto sky = PanelController::Find<CurrencyParticlePanel>();
    auto bank = PiggyBankController::Instance();
    if (!sky || !bank) return;
    SoundController::Play(SoundType::TheForgeRewardUpgrade);
    gemsInTheAir = bank->LastWinGemsAdded();
    sky->PlayParticleToTarget(CurrencyType::Gems, start, IconRect(), "piggy_bank_win", [self = Ref(this)] {
        if (self) self->OnGemArrived();
    });
    if (!bank->IsFull()) return;
    autoOpen.Stop();
    autoOpen = Start(OpenWhenFree(sky->GetEstimatedParticleDuration(CurrencyType::Gems) + autoOpenDelay));
}

void PiggyBankMenuButton::OnGemArrived() {
    if (std::exchange(gemsInTheAir, 0)) RefreshState();
    if (!picture) return;
    picture->Grin();
    jolt.Kill();
    picture->Get<UiRect>()->SetAnchoredPosition({});
    jolt = Tweens::ShakePosition(picture->Object(), Vec2::One() * shakeStrength, shakeDuration, shakeVibrato);
}

// A full bank wants to be seen, but nothing else is interrupted for it.
Routine PiggyBankMenuButton::OpenWhenFree(float delay) {
    co_await Seconds(delay);
    const Agenda::Turn turn(Due::PiggyBank);
    co_await turn.Come();
    auto bank = PiggyBankController::Instance();
    auto popUp = PiggyBankPopUp::Instance;
    if (!bank->IsFull() || !popUp || popUp->IsOpen()) co_return;
    bank->MarkAsSeen();
    popUp->Open();
}
