#include "field/battle/hud/rounds_over_panel.h"

#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "field/castle/damage/castle_health_controller.h"

void RoundsOverPanel::StartShowingHealth() {
    auto castles = CastleHealthController::Instance();
    if (!castles || healthShowSpeed <= 0) return;
    player.Stop();
    enemy.Stop();
    player = Start(ShowHealth({playerHealthPoint, playerHealthPercentage, playerIconFill, playerTopBottomPoints},
                              castles->playerHealthFactor));
    enemy = Start(ShowHealth({enemyHealthPoint, enemyHealthPercentage, enemyIconFill, enemyTopBottomPoints},
                             castles->enemyHealthFactor));
}

Routine RoundsOverPanel::ShowHealth(Side side, float health) {
    side.Show(1);
    co_await Seconds(2);
    for (float time = 0; time < healthShowSpeed;) {
        time += Time::Delta();
        side.Show(LerpUnclamped(1, health, std::min(time / healthShowSpeed, 1.f)));
        co_await NextFrame();
    }
}

void RoundsOverPanel::Side::Show(float health) const {
    Vec3 empty = ends[0]->transform.LocalPosition(), full = ends[1]->transform.LocalPosition();
    marker->transform.SetLocalPosition(Lerp(empty, full, health));
    percentage->SetText(Format("{0}%", RoundToInt(double(health) * 100)));
    fill->SetFill(health);
}
