#include "home/retention/leaderboard/wlb_player_item.h"

#include "engine/motion/transform_tweens.h"
#include "engine/ui/ui_particles.h"
#include "player/career/game_controller.h"
#include "player/career/profile_icon.h"
#include "player/career/profile_info_controller.h"
#include "ui/kit/background.h"

void WLBPlayerItem::SetData(int rank, int points) {
    SetRank(rank);
    UpdateProfileIcon();
    if (auto game = GameController::Instance()) UpdateName(game->GetPlayerName());
    pointsField->SetText(std::to_string(shownPoints = points));
    background->Change([&](auto& look) { look.glowColor = rank == 1 ? goldGlowColor : orangeGlowColor; });
}

void WLBPlayerItem::SetRank(int rank) {
    rankField->SetText(std::to_string(rank));
    rankField->SetColor(colors.Of(rank));
}

void WLBPlayerItem::UpdateName(const std::string& name) { playerNameField->SetText(name); }

void WLBPlayerItem::UpdateProfileIcon() {
    if (auto profile = ProfileInfoController::Instance()) profileIcon->SetData(profile->GetEquippedIconData());
}

void WLBPlayerItem::ChangePoints() {
    Ref<SceneObject> number = pointsField->Object();
    Tweens::Complete(number);
    Tweens::PunchScale(number, Vec3::One() * 1.25f, 1, 2, 1);
    pointsField->SetText(std::to_string(++shownPoints));
    if (arrowsPI) arrowsPI->Play();
}
