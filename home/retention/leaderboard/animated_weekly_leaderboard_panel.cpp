#include "home/retention/leaderboard/animated_weekly_leaderboard_panel.h"

#include <algorithm>

#include "core/localization/words.h"
#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_utils.h"
#include "home/retention/leaderboard/wlb_fake_player_item.h"
#include "home/retention/leaderboard/wlb_milestone_item.h"
#include "home/retention/leaderboard/wlb_player_item.h"
#include "home/retention/leaderboard/wlb_player_item_rank_counter.h"
#include "home/retention/leaderboard/wlb_reward_info_item.h"
#include "ui/impatience.h"
#include "ui/panel_controller.h"

using Row = Ref<WLBPlayerItem>;

namespace {

// Nothing below a plate of no size at all could be measured.
constexpr float tiny = 0.01f;

void ShowRow(const Row& row, bool isShown) { row->Get<CanvasGroup>()->opacity = isShown ? 1 : 0; }

void MoveToEnd(SceneObject& row) { row.SetSiblingIndex(row.Parent()->ChildCount() - 1); }

Vec3 MiddleOf(const Ref<UiRect>& rect) {
    auto corners = rect->WorldCorners();
    return (corners[0] + corners[2]) / 2;
}

// Neighbouring stretches that touch become one.
struct Stretch {
    float low, high;
};
std::vector<Stretch> Joined(std::vector<Stretch> stretches) {
    std::ranges::sort(stretches, {}, &Stretch::low);
    std::vector<Stretch> joined;
    for (const Stretch& next : stretches) {
        if (!joined.empty() && next.low <= joined.back().high)
            joined.back().high = std::max(joined.back().high, next.high);
        else
            joined.push_back(next);
    }
    return joined;
}

}  // namespace

void AnimatedWeeklyLeaderboardPanel::Init() {
    Panel::Init();
    Object()->Add<Impatience>()->isOnlyShowing = [this] { return clickBlockerGO->IsActive(); };
}

void AnimatedWeeklyLeaderboardPanel::OnDemandInit() {
    PrepareItems();
    isInited = true;
}

void AnimatedWeeklyLeaderboardPanel::Open(float animTime, bool animateFade) {
    if (!isInited) OnDemandInit();
    ToggleBlocker(true);
    EnableScrollRect(false);
    Panel::Open(animTime, animateFade);
    ToggleBetweenCalculatingAndClose(true);
    oldPositionPlayerItem->Object()->SetActive(true);
    bool hasRisen = WeeklyLeaderboardController::Instance()->CheckForChangeInRanks();
    newPositionPlayerItem->Object()->SetActive(hasRisen);
    UpdateLeaderboardStandings();
    JumpTo(oldPositionPlayerItem->Get<UiRect>());
    if (hasRisen) return AnimatePlayerRankChange(oldPositionPlayerItem, newPositionPlayerItem);
    ToggleBetweenCalculatingAndClose(false);
    ShowPointsChange();
}

void AnimatedWeeklyLeaderboardPanel::ForceClose() {
    PanelController::Instance()->CloseSinglePanel(Ref<UIPanel::Panel>(this), 0.2f);
}

void AnimatedWeeklyLeaderboardPanel::ToggleBetweenCalculatingAndClose(bool isCalculating) {
    closeIcon->SetActive(!isCalculating);
    botPartField->SetText(Words(isCalculating ? "wlb_animated_calculating" : "generic_close"));
}

void AnimatedWeeklyLeaderboardPanel::UpdateLeaderboardStandings() {
    for (const auto& milestone : milestoneItems) MoveToEnd(*milestone->Object());
    MoveToEnd(*newPositionPlayerItem->Object());
    MoveToEnd(*oldPositionPlayerItem->Object());
    auto week = WeeklyLeaderboardController::Instance();
    const auto& rivals = week->GetWeeklyLeaderboardPlayersDataSorted();
    int newPoints = week->GetPlayerPoints(), oldPoints = newPoints - 1;
    int newRank = 0, oldRank = 0, rows = int(std::min(fakePlayerItems.size(), rivals.size()));
    for (int i = 0; i < rows; ++i) {
        const WeeklyLeaderboardPlayerEntry& rival = rivals[size_t(i)];
        const auto isBeatenWith = [&](int points) {
            return week->ComparePlayerRankWithFake(points, rival.points, rival.lastUpdated);
        };
        bool isBeaten = isBeatenWith(newPoints);
        if (isBeaten && !newRank) {
            newRank = i + 1;
            newPositionPlayerItem->Object()->SetSiblingIndex(i);
        }
        fakePlayerItems[size_t(i)]->SetData(rival, isBeaten ? i + 2 : i + 1);
        if (!oldRank && isBeatenWith(oldPoints)) {
            oldRank = i + 1;
            oldPositionPlayerItem->Object()->SetSiblingIndex(i + 1);
        }
    }
    if (!newRank) {
        newRank = rows + 1;
        MoveToEnd(*newPositionPlayerItem->Object());
    }
    if (!oldRank) {
        oldRank = rows + 1;
        MoveToEnd(*oldPositionPlayerItem->Object());
    }
    newPositionPlayerItem->SetData(newRank, newPoints);
    oldPositionPlayerItem->SetData(oldRank, oldPoints);
    animatedPlayerItem->SetData(oldRank, oldPoints);
    animatedPlayerItem->Get<WLBPlayerItemRankCounter>()->SetRankData(oldRank, newRank);

    for (size_t j = 0; j < std::min(milestoneItems.size(), week->endOfWeekRewards.size()); ++j) {
        const EndOfWeekReward& reward = week->endOfWeekRewards[j];
        bool isUnlocked = reward.minimalRank >= oldRank;
        milestoneItems[j]->SetData(isUnlocked, reward);
        milestoneItems[j]->Object()->SetSiblingIndex(reward.minimalRank + (isUnlocked ? 1 : 0));
    }
    SetRewardMilestones(oldRank);
}

void AnimatedWeeklyLeaderboardPanel::SetRewardMilestones(int playersRankBefore) {
    const auto& rewards = WeeklyLeaderboardController::Instance()->endOfWeekRewards;
    for (size_t j = 0; j < std::min(rewardInfoItems.size(), rewards.size()); ++j)
        rewardInfoItems[j]->SetData(rewards[j], playersRankBefore);
}

// Up to a new rank.

void AnimatedWeeklyLeaderboardPanel::AnimatePlayerRankChange(Row playerItemOld, Row playerItemNew) {
    auto room = playerItemOld->Get<LayoutElement>();
    if (!room) room = playerItemOld->Object()->Add<LayoutElement>();
    room->preferredHeight = oldPlayerItemExpandedHeight;
    ShowRow(playerItemOld, false);
    ShowRow(playerItemNew, false);
    LayOut();
    animatedPlayerItem->Object()->SetActive(true);
    animatedPlayerItem->Place().SetLocalScale(Vec3::One());
    animatedPlayerItem->Place().SetPosition(MiddleOf(playerItemOld->Get<UiRect>()));
    Start(FlyToNewRank(playerItemOld, playerItemNew));
}

Routine AnimatedWeeklyLeaderboardPanel::FlyToNewRank(Row playerItemOld, Row playerItemNew) {
    Ref<SceneObject> flying = animatedPlayerItem->Object(), plate = background->Object();
    Ref<UiRect> place = animatedPlayerItem->Get<UiRect>(), goal = playerItemNew->Get<UiRect>();
    float way = std::abs((MiddleOf(playerItemOld->Get<UiRect>()) - MiddleOf(goal)).y);
    float scrollDuration = 1 + std::min(way / scrollDistanceThreshold, 1.f);

    plate->transform.SetLocalScale(Vec3::One() * tiny);
    Tweens::Scale(plate, 1, 1).Eased(debugEase);
    co_await Seconds(1.25f);

    SoundController::Play(SoundType::PopOut);
    Tweens::Scale(flying, 1.1f, 0.1f).Eased(Ease::OutBack);
    co_await Seconds(0.3f);

    Tweens::To(place, &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition, Vec2(), 0.3f).Eased(Ease::InOutSine);
    EnableScrollRect(true);
    SoundController::Play(SoundType::Ascend);
    watched.clear();
    for (const auto& milestone : GetMilestonesBetween(playerItemOld->Get<UiRect>(), goal)) {
        watched.push_back({milestone, GetCenteredNormalizedY(milestone)});
        if (WeeklyLeaderboardUtils::AreAlike(watched.back().position, ScrollY())) TriggerMilestoneCenter(milestone);
    }
    previousScroll = ScrollY();
    movesUp = previousScroll < GetCenteredNormalizedY(goal);
    Tween scroll = CreateMilestoneAwareScrollTween(playerItemOld, playerItemNew, scrollDuration, Ease::InOutSine);
    auto counter = animatedPlayerItem->Get<WLBPlayerItemRankCounter>();
    counter->SetDurationData(scrollDuration);
    counter->PlayAnimation();
    animatedPlayerItem->ChangePoints();
    do {
        co_await NextFrame();
        WatchMilestones();
    } while (scroll.IsRunning());

    bool isNear = GetWorldRect(place).Overlaps(GetWorldRect(goal));
    Tweens::Move(flying, MiddleOf(goal), isNear ? 0.2f : 0.3f).Eased(Ease::InOutSine);
    co_await Seconds(isNear ? 0.2f : 0.5f);

    SoundController::Play(SoundType::PopIn);
    Tweens::Scale(flying, 1, 0.2f).Eased(Ease::InBack);
    co_await Seconds(0.2f);
    ShowRow(playerItemNew, true);
    flying->SetActive(false);
    ShrinkOldPlayerItem(playerItemOld);
    ToggleBetweenCalculatingAndClose(false);
    ToggleBlocker(false);
}

void AnimatedWeeklyLeaderboardPanel::WatchMilestones() {
    float now = ScrollY();
    for (Passed& passed : watched) {
        bool isCrossed = movesUp ? previousScroll < passed.position && passed.position <= now
                                 : previousScroll > passed.position && passed.position >= now;
        if (passed.isPassed || !isCrossed) continue;
        passed.isPassed = true;
        TriggerMilestoneCenter(passed.milestone);
    }
    previousScroll = now;
}

void AnimatedWeeklyLeaderboardPanel::ShrinkOldPlayerItem(Row playerItemOld) {
    auto room = playerItemOld->Get<LayoutElement>();
    if (!room) room = playerItemOld->Object()->Add<LayoutElement>();
    Tweens::Kill(room);
    Tweens::Between(room, room->preferredHeight.value_or(0), 0, oldPlayerItemShrinkDuration,
                    [this, room](float height) {
                        room->preferredHeight = height;
                        LayOut();
                    })
        .Eased(Ease::InOutSine)
        .OnComplete([this, playerItemOld] {
            playerItemOld->Object()->SetActive(false);
            LayOut();
        });
}

// The same rank as before.

void AnimatedWeeklyLeaderboardPanel::ShowPointsChange() {
    ShowRow(oldPositionPlayerItem, true);
    animatedPlayerItem->Object()->SetActive(false);
    Start(BumpPoints());
}

Routine AnimatedWeeklyLeaderboardPanel::BumpPoints() {
    Ref<SceneObject> plate = background->Object();
    plate->transform.SetLocalScale(Vec3::One() * tiny);
    Tweens::Scale(plate, 1, 1).Eased(debugEase);
    co_await Seconds(1.25f);
    SoundController::Play(SoundType::PopOut);
    oldPositionPlayerItem->ChangePoints();
    co_await Seconds(0.5f);
    EnableScrollRect(true);
    ToggleBlocker(false);
}

// The rewards on the way.

void AnimatedWeeklyLeaderboardPanel::TriggerMilestoneCenter(Ref<UiRect> milestoneRT) {
    auto milestone = milestoneRT->Get<WLBMilestoneItem>();
    if (!milestone) return;
    milestone->Unlock();
    const auto reward = size_t(std::ranges::find(milestoneItems, milestone) - milestoneItems.begin());
    if (reward < rewardInfoItems.size()) rewardInfoItems[reward]->AnimateRewardUnlock();
    SoundController::Play(SoundType::MilestoneUnlock);
}

std::vector<Ref<UiRect>> AnimatedWeeklyLeaderboardPanel::GetMilestonesBetween(Ref<UiRect> from, Ref<UiRect> to) const {
    auto [low, high] = std::minmax({from->Object()->SiblingIndex(), to->Object()->SiblingIndex()});
    std::vector<Ref<UiRect>> between;
    for (int i = low + 1; i < high; ++i) {
        auto child = contentRect->Object()->Child(i);
        if (child->Get<WLBMilestoneItem>()) between.push_back(child->Get<UiRect>());
    }
    return between;
}

Sequence AnimatedWeeklyLeaderboardPanel::CreateMilestoneAwareScrollTween(Row playerItemOld, Row playerItemNew,
                                                                         float baseDuration, Ease defaultEase) {
    Sequence scroll(this);
    float start = ScrollY(), end = GetCenteredNormalizedY(playerItemNew->Get<UiRect>());
    if (WeeklyLeaderboardUtils::AreAlike(start, end)) return scroll;
    auto [low, high] = std::minmax(start, end);
    float zone = HiddenHeight() > 0 ? milestoneZonePixels / HiddenHeight() : 0;
    std::vector<Stretch> slow;
    for (const auto& rt : GetMilestonesBetween(playerItemOld->Get<UiRect>(), playerItemNew->Get<UiRect>())) {
        float middle = GetCenteredNormalizedY(rt);
        Stretch stretch{std::clamp(Clamp01(middle - zone), low, high), std::clamp(Clamp01(middle + zone), low, high)};
        if (stretch.high > stretch.low) slow.push_back(stretch);
    }
    slow = Joined(std::move(slow));

    std::vector<float> stops{start, end};
    for (const Stretch& stretch : slow) stops.insert(stops.end(), {stretch.low, stretch.high});
    std::ranges::sort(stops);
    if (start > end) std::ranges::reverse(stops);
    for (size_t i = 1; i < stops.size(); ++i) {
        float from = stops[i - 1], to = stops[i], middle = (from + to) / 2;
        if (std::abs(to - from) <= 1e-6f) continue;
        bool isSlow = std::ranges::any_of(slow, [&](Stretch s) { return s.low <= middle && middle <= s.high; });
        float seconds = isSlow ? 1 : std::abs(to - from) / (high - low) * baseDuration;
        scroll.Append(Tweens::Between(this, from, to, seconds, [this](float y) { ScrollTo(y); }).Eased(defaultEase));
    }
    return scroll;
}

Rect AnimatedWeeklyLeaderboardPanel::GetWorldRect(Ref<UiRect> rt) {
    auto corners = rt->WorldCorners();
    return Rect::FromCorners(corners[0].XY(), corners[2].XY());
}
