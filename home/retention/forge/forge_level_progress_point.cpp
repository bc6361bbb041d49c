#include "home/retention/forge/forge_level_progress_point.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/retention/forge/forge_controller.h"
#include "home/shell/particle_image_controller.h"
#include "home/shell/top_bar_panel.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

void Fly(const Ref<UiParticles>& burst, CurrencyType type) {
    const auto bar = PanelController::Find<TopBarPanel>();
    const auto flights = ParticleImageController::Instance();
    if (!bar || !flights) return;
    burst->target = bar->GetCurrencyIconRect(type);
    flights->PlayCurrency(burst, type, "Forge");
}

}  // namespace

void ForgeLevelProgressPoint::SetLevelNumber(int level) {
    levelLabel->SetText(std::to_string(level));
    rewardsRect->SetActive(level > 0);
    cachedRewardType = ForgeRewardType::None;
    if (level <= 0) return;
    const auto forge = ForgeController::Instance();
    cachedRewardType = forge->GetRewardTypeForLevel(level);
    rewardPicture->SetSprite(forge->GetRewardSpriteForLevel(level, false));
    const int amount = forge->GetRewardAmountForLevel(level, false);
    rewardAmountField->SetText(FormatNumber::Format(amount));
    rewardAmountField->Object()->SetActive(amount != 0);
}

void ForgeLevelProgressPoint::SetReached(int index, int accumulatedExp) {
    IProgressPoint::SetReached(index, accumulatedExp);
    for (const auto& mark : {collectedGO, levelReachedGO}) mark->SetActive(accumulatedExp >= index);
}

void ForgeLevelProgressPoint::CheckPoint() {
    SoundController::Play(SoundType::TheForgeRewardUpgrade);
    VibrationsController::VibrateMedium();
    for (const auto& mark : {collectedGO, levelReachedGO}) {
        mark->SetActive(true);
        Tweens::PunchScale(mark, Vec3::One() * 0.5f, 0.25f, 2, 1);
    }
    if (cachedRewardType == ForgeRewardType::Wood) Fly(woodPI, CurrencyType::Wood);
    if (cachedRewardType == ForgeRewardType::Coin) Fly(coinPI, CurrencyType::Coin);
}
