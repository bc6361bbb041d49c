#include "home/progression/arenas/ap_arena_item.h"

#include <cmath>

#include "home/progression/arenas/arena_progression_panel.h"
#include "home/progression/arenas/menu_arena_progress_tracker.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/catalogue/so_holder.h"
#include "ui/motion/ui_path_slider.h"

void APArenaItem::Prepare(const Ref<SceneObject>& milestoneTemplate) {
    const auto add = [&](float progress) {
        auto point = Instantiate(milestoneTemplate, milestonePointsParent)->Get<ArenaMilestonePoint>();
        point->pathProgress = progress;
        milestonePoints.push_back(point);
    };
    if (showArenaUnlockReward) add(0);
    for (float progress : SOHolder::Instance()->GetArenaData(arenaIndex).GetAllRewardProgressPoints()) add(progress);
    if (showNextArenaUnlockReward) add(1);
}

void APArenaItem::SetData() {
    auto progress = ArenaProgressionController::Instance();
    const int current = progress->GetCurrentArenaIndex();
    const bool isHere = current == arenaIndex;
    arenaTitleRect->Place().SetLocalScale(Vec3::One() * (isHere ? 1.25f : 1));
    castleHandle->Object()->SetActive(isHere);
    pathSlider->SetValue(current > arenaIndex ? 1 : 0);
    if (isHere) ShowCastle(progress->GetCurrentTrophies());

    const auto& rewards = SOHolder::Instance()->GetArenaData(arenaIndex).GetRewards();
    const int received = progress->NumberOfReceivedRewardsInArena(arenaIndex);
    const size_t last = milestonePoints.size() - 1;
    size_t next = 0;
    for (size_t i = 0; i < milestonePoints.size(); ++i) {
        const auto& point = milestonePoints[i];
        if (i == 0 && showArenaUnlockReward) {
            point->SetUnlockReward(arenaIndex, current >= arenaIndex);
        } else if (i == last && showNextArenaUnlockReward) {
            point->SetUnlockReward(arenaIndex + 1, current > arenaIndex);
        } else if (next < rewards.size()) {
            point->SetArenaReward(rewards[next], int(next) < received);
            ++next;
        }
    }
}

void APArenaItem::ShowCastle(int trophies) {
    castleHandle->UpdateTrophyAmount(trophies);
    const float way = MenuArenaProgressTracker::ProgressOf(SOHolder::Instance()->GetArenaData(arenaIndex), trophies);
    pathSlider->SetValue(way);
    if (auto map = GetInParents<ArenaProgressionPanel>())
        map->SetActiveCastleHandle({castleHandle->Get<UiRect>(), arenaIndex, way});
}

void APArenaItem::UpdateMilestonePointsRewardPositions(const ActiveCastleHandleData& castle) {
    pathSlider->Rebuild();
    for (const auto& point : milestonePoints)
        point->SetRewardYPosition(castle.arenaIndex == arenaIndex &&
                                  std::abs(point->pathProgress - castle.pathProgress) <=
                                      pathProgressRewardTriggerDistance);
}
