#include "home/retention/streak/login_streak_rewards_panel.h"

#include "core/sound_players/sound_controller.h"
#include "engine/draw/camera.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "field/battlefield/camera_controller.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/store/iap/store_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

void LoginStreakRewardsPanel::Init() {
    Panel::Init();
    Instance = this;
}

void LoginStreakRewardsPanel::SetData(const LoginStreakRewardData& rewardData, std::shared_ptr<const Sprite> sprite) {
    icon->SetSprite(std::move(sprite));
    amountText->SetText(FormatNumber::Format(rewardData.amount));
}

void LoginStreakRewardsPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    pressDetector->SetActive(false);
    After(0.5, [this] { pressDetector->SetActive(true); });
    if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCamera(false);
    SoundController::Play(SoundType::GiftOpen);
}

void LoginStreakRewardsPanel::SetPositionAndPlay(Vec3 position) {
    auto camera = Camera::Main();
    auto flights = PanelController::Find<ForgeExpParticlePanel>();
    if (camera && flights) flights->PlayExpParticles(camera->WorldToScreen(position.XY()), 1);
}

void LoginStreakRewardsPanel::ClosePanel() {
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    if (store && store->blocker) store->blocker->SetActive(false);
    PanelController::Instance()->CloseSinglePanel(this);
}
