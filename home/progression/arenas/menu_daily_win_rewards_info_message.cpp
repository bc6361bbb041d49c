#include "home/progression/arenas/menu_daily_win_rewards_info_message.h"

#include "engine/motion/transform_tweens.h"
#include "engine/ui/reach.h"

namespace {

constexpr double secondsToRead = 3;

}  // namespace

void MenuDailyWinRewardsInfoMessage::Show() {
    shown = true;
    ScaleTo(1, 0.2f);
    hiding.Stop();
    hiding = Start(HideLater());
}

void MenuDailyWinRewardsInfoMessage::Hide() {
    shown = false;
    hiding.Stop();
    ScaleTo(0, 0.1f);
}

void MenuDailyWinRewardsInfoMessage::ForceHide() {
    shown = false;
    hiding.Stop();
    if (!content) return;
    Tweens::Kill(content);
    content->transform.SetLocalScale(Vec3::Zero());
}

void MenuDailyWinRewardsInfoMessage::ScaleTo(float scale, float seconds) {
    Tweens::Kill(content);
    Tweens::Scale(content, scale, seconds);
}

Routine MenuDailyWinRewardsInfoMessage::HideLater() {
    // A window that comes up meanwhile has more to say.
    const double end = Time::Now() + secondsToRead;
    const auto isOver = [this, end] { return Time::Now() >= end || IsCovered(*Object()); };
    co_await Until(isOver);
    shown = false;
    ScaleTo(0, 0.1f);
}
