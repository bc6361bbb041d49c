#include "home/progression/arenas/arena_progress_point.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/arenas/menu_arena_progress_tracker.h"
#include "home/progression/cashier.h"
#include "home/shell/particle_image_controller.h"
#include "home/shell/top_bar_panel.h"
#include "player/arenas/arena_data.h"
#include "player/purse/currency_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

void ArenaProgressPoint::SetData(const ArenaReward& reward) {
    cachedArenaReward = &reward;
    const Reward won = reward.In(0);
    rewardAmountField->Object()->SetActive(won.type != RewardType::Chest);
    rewardAmountField->SetText(FormatNumber::Format(won.amount));
    rewardImage->SetSprite(Cashier::PictureOf(won));
}

void ArenaProgressPoint::ToggleReward(bool on) {
    rewardGO->SetActive(on);
    rewardGO->transform.SetLocalScale(Vec3::One());
    checkGO->SetActive(false);
}

void ArenaProgressPoint::TriggerClaimAnimation() {
    if (!rewardGO->IsActive()) return;
    SoundController::Play(SoundType::PopPositiveOne);
    Tweens::Kill(rewardGO);
    rewardGO->transform.SetLocalScale(Vec3::One());
    const auto appear = [this] {
        FlyReward();
        checkGO->SetActive(true);
        checkGO->transform.SetLocalScale(Vec3::One());
        Tweens::PunchScale(checkGO, Vec3::One(), 0.375f, 2, 1);
    };
    Sequence(this)
        .Append(Tweens::PunchScale(rewardGO, Vec3::One(), 0.5f, 2, 1))
        .Call(appear)
        .Wait(0.875)
        .Append(Tweens::Scale(rewardGO, 0, 0.5f).Eased(Ease::InBack))
        .Call([this] {
            ToggleReward(false);
            if (auto tracker = GetInParents<MenuArenaProgressTracker>()) tracker->ShowNextReward(cachedArenaReward);
        });
}

void ArenaProgressPoint::FlyReward() {
    const bool isWood = cachedArenaReward->rewardType == RewardType::Wood;
    if (!isWood && cachedArenaReward->rewardType != RewardType::Gem) return;
    const CurrencyType type = isWood ? CurrencyType::Wood : CurrencyType::Gems;
    const auto& flight = isWood ? woodPI : gemPI;
    auto flights = ParticleImageController::Instance();
    if (!flight || !flights) return CurrencyController::Instance()->UpdateShown(type, "ArenaReward");
    if (auto bar = PanelController::Find<TopBarPanel>()) flight->target = bar->GetCurrencyIconRect(type);
    flights->PlayCurrency(flight, type, "ArenaReward");
}

void ArenaProgressPoint::ShowRewardAnimation() {
    ToggleReward(true);
    rewardGO->transform.SetLocalScale(Vec3::Zero());
    Tweens::Scale(rewardGO, 1, 0.5f).Eased(Ease::OutBack);
}
