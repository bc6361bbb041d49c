#include "home/progression/cards/chest_opening_item.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/cards/chest_controller.h"
#include "ui/vibrations_controller.h"

void ChestOpeningItem::SetData(Chests::ChestType type) {
    const auto data = ChestController::Instance()->GetChestData(type);
    closedChestImage->SetSprite(data->chestClosed);
    openedChestImage->SetSprite(data->chestOpen);
    closedChestImage->Object()->SetActive(true);
    openedChestImage->Object()->SetActive(false);
    if (rays) rays->SetActive(false);
    // It falls into its place.
    Ref<SceneObject> chest = closedChestImage->Object();
    const float ground = chest->transform.LocalPosition().y;
    chest->transform.SetLocalPosition({chest->transform.LocalPosition().x, ground + 700});
    Tweens::MoveY(chest, ground, 0.45f).Eased(Ease::OutBack).OnComplete([] {
        SoundController::Play(SoundType::ChestFall);
    });
}

void ChestOpeningItem::OpenChest() { Start(BurstOpen()); }

Routine ChestOpeningItem::BurstOpen() {
    Ref<SceneObject> closed = closedChestImage->Object(), open = openedChestImage->Object();
    Tweens::Complete(closed);
    // Something wants to get out.
    Tweens::ShakeRotation(closed, 9, 0.55f, 14, 90, false);
    Tweens::Scale(closed, {1.14f, 0.86f, 1}, 0.5f).Eased(Ease::InQuad);
    co_await Seconds(0.55f);
    closed->SetActive(false);
    open->SetActive(true);
    open->transform.SetLocalScale({0.8f, 1.3f, 1});
    Tweens::Scale(open, 1, 0.45f).Eased(Ease::OutBack, 4);
    const Vec3 ground = open->transform.LocalPosition();
    Tweens::MoveY(open, ground.y + 70, 0.14f).Eased(Ease::OutQuad).OnComplete([open, ground] {
        Tweens::MoveY(open, ground.y, 0.2f).Eased(Ease::OutBack);
    });
    if (rays) {
        rays->SetActive(true);
        rays->transform.SetLocalScale(Vec3::Zero());
        Tweens::Scale(rays, 1, 0.4f).Eased(Ease::OutBack);
    }
    for (const auto& burst : sparks) burst->Play();
    SoundController::Play(SoundType::ChestOpening);
    VibrationsController::VibrateMedium();
    co_await Seconds(0.75f);
    OnAnimationFinished();
}
