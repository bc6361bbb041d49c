#include "home/retention/leaderboard/weekly_leaderboard_list.h"

#include <cmath>

#include "core/localization/words.h"
#include "engine/math/numbers.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/wlb_fake_player_item.h"
#include "home/retention/leaderboard/wlb_milestone_item.h"

void WeeklyLeaderboardList::PrepareItems() {
    auto week = WeeklyLeaderboardController::Instance();
    if (!week || !fakePlayerItems.empty()) return;
    Ref<SceneObject> content = contentRect->Object();
    for (int i = 0; i < week->numberOfOtherPlayers; ++i)
        fakePlayerItems.push_back(Instantiate(fakePlayerPrefab, content)->Get<WLBFakePlayerItem>());
    for (size_t i = 0; i < week->endOfWeekRewards.size(); ++i)
        milestoneItems.push_back(Instantiate(milestonePrefab, content)->Get<WLBMilestoneItem>());
}

void WeeklyLeaderboardList::ShowTimeLeft(const char* endsIn, const char* look) const {
    if (!isOpen) return;
    weekEndTimerField->SetText(Words(endsIn) + " " + look +
                               WeeklyLeaderboardController::Instance()->GetTimeLeftInWeek());
}

Vec2 WeeklyLeaderboardList::CalculateFocusedScrollPosition(Ref<UiRect> item, bool isInstant) const {
    if (isInstant) {
        float window = scrollRect->Get<UiRect>()->Size().y, hidden = HiddenHeight();
        float below = hidden > 0 ? (std::abs(item->AnchoredPosition().y) - window / 2) / hidden : 0;
        return {0, 1 - Clamp01(below)};
    }
    Vec3 middle = item->Place().ToWorld(item->Local().Min() + item->Size() / 2);
    return CalculateFocusedScrollPosition(contentRect->Place().ToLocal(middle).XY() - contentRect->Local().Min());
}

Vec2 WeeklyLeaderboardList::CalculateFocusedScrollPosition(Vec2 focusPoint) const {
    Vec2 position = scrollRect->NormalizedPosition();
    Vec2 window = scrollRect->Get<UiRect>()->Size(),
         content = contentRect->Size() * contentRect->Place().LocalScale().XY();
    Vec2 focus = focusPoint * contentRect->Place().LocalScale().XY();
    if (scrollRect->isHorizontal && content.x > window.x)
        position.x = Clamp01((focus.x - window.x / 2) / (content.x - window.x));
    if (scrollRect->isVertical && content.y > window.y)
        position.y = Clamp01((focus.y - window.y / 2) / (content.y - window.y));
    return position;
}

void WeeklyLeaderboardList::LayOut() const {
    if (auto layout = contentRect->Get<LayoutGroup>()) layout->LayOutNow();
}

void WeeklyLeaderboardList::JumpTo(Ref<UiRect> item) {
    LayOut();
    scrollRect->SetNormalizedPosition(CalculateFocusedScrollPosition(item, true));
}
