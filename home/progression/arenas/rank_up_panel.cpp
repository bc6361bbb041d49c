#include "home/progression/arenas/rank_up_panel.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"
#include "ui/impatience.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr float quiet = 0.6f, swing = 0.09f, angle = 9, grown = 1.25f;
constexpr int swings = 8;

}  // namespace

void RankUpPanel::Init() {
    Panel::Init();
    Object()->Add<Impatience>()->isOnlyShowing = [this] { return !isPresented; };
}

void RankUpPanel::SetData(const RankData& previous, const RankData& next) {
    previousRank = previous;
    newRank = next;
    Show(previousRank);
}

void RankUpPanel::Show(const RankData& rank) {
    rankNameField->SetText(rank.Title());
    rankPicture->SetSprite(rank.rankIcon);
}

void RankUpPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    isPresented = false;
    tapToContinue->SetActive(false);
    Start(Present());
}

Routine RankUpPanel::Present() {
    Ref<SceneObject> picture = rankPicture->Object();
    Tweens::Kill(picture);
    picture->transform.SetLocalAngle(0);
    picture->transform.SetLocalScale(Vec3::One());
    co_await Seconds(quiet);
    picture->transform.SetLocalAngle(-angle);
    auto tremble = Tweens::Turn(picture, angle, swing).Eased(Ease::InOutSine).Repeated(swings, Loop::ThereAndBack);
    Tweens::Scale(picture, Vec3::One() * grown, swing * swings).Eased(Ease::InCubic);
    co_await Seconds(swing * swings);
    tremble.Kill();
    picture->transform.SetLocalAngle(0);
    ChangeRank();
    Tweens::PunchScale(picture, Vec3::One() * 0.35f, 0.5f, 2, 1);
    co_await Seconds(0.6f);
    isPresented = true;
    tapToContinue->SetActive(true);
}

void RankUpPanel::ChangeRank() {
    SoundController::Play(SoundType::RankUp);
    VibrationsController::VibrateSoft();
    Show(newRank);
    if (confetti) confetti->Play();
}

// Not before the new rank was seen.
void RankUpPanel::ForceClose() {
    if (isPresented) PanelController::Instance()->CloseSinglePanel(this);
}
