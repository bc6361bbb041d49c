#include "home/retention/leaderboard/weekly_leaderboard_panel.h"

#include "core/localization/words.h"
#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/wlb_fake_player_item.h"
#include "home/retention/leaderboard/wlb_milestone_item.h"
#include "home/retention/leaderboard/wlb_player_item.h"
#include "home/retention/leaderboard/wlb_reward_info_item.h"
#include "home/retention/profile/icon_selection_panel.h"
#include "home/shell/day_watch.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_icon.h"
#include "player/career/profile_info_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

namespace {

// The last rows must not lie behind the pinned one.
constexpr float roomBelow = 192, roomBelowTheLast = 64;
constexpr int firstOfTheLast = 95;

}  // namespace

void WeeklyLeaderboardPanel::Open(float animTime, bool animateFade) {
    PrepareItems();
    Panel::Open(animTime, animateFade);
    SetPlayerInfo();
    ShowWeek();
    previousVisibilityState = true;
    showcaseMove.Stop();
    ShowShowcaseAt(hiddenYPos);
    scrollRect->onMoved.Add(this, &WeeklyLeaderboardPanel::OnScrollChanged);
    DayWatch::onDayBegun.Add(this, &WeeklyLeaderboardPanel::ShowWeek);
    GameController::Instance()->OnNameChange.Add(this, &WeeklyLeaderboardPanel::UpdatePlayerName);
    ProfileInfoController::Instance()->OnProfileIconChanged.Add(this, &WeeklyLeaderboardPanel::UpdateProfileIcon);
}

void WeeklyLeaderboardPanel::Close(float animTime, bool animateFade) {
    scrollRect->onMoved.RemoveAllOf(this);
    DayWatch::onDayBegun.RemoveAllOf(this);
    if (auto game = GameController::Instance()) game->OnNameChange.RemoveAllOf(this);
    if (auto profile = ProfileInfoController::Instance()) profile->OnProfileIconChanged.RemoveAllOf(this);
    Panel::Close(animTime, animateFade);
}

// Which one it is, a midnight may change.
void WeeklyLeaderboardPanel::ShowWeek() {
    auto week = WeeklyLeaderboardController::Instance();
    weekNumberField->SetText(Format(Words("wlb_week"), week->GetWeekNumber(week->GetStartedDateTime())));
    UpdateLeaderboardStandings();
    JumpTo(playerItem->Get<UiRect>());
}

void WeeklyLeaderboardPanel::SetPlayerInfo() {
    auto game = GameController::Instance();
    playerNameField->SetText(game->GetPlayerName());
    profileIcon->SetData(ProfileInfoController::Instance()->GetEquippedIconData());
    trophiesField->SetText(FormatNumber::Format(ArenaProgressionController::Instance()->GetCurrentTrophies()));
    winsField->SetText(Format(Words("stats_wins"), FormatNumber::Format(game->GetWins())));
    bestStreakField->SetText(Format(Words("stats_bestStreak"), game->GetPlayerStats().winStreakBest));
}

void WeeklyLeaderboardPanel::UpdateLeaderboardStandings() {
    for (const auto& milestone : milestoneItems)
        milestone->Object()->SetSiblingIndex(contentRect->Object()->ChildCount() - 1);
    playerItem->Object()->SetSiblingIndex(contentRect->Object()->ChildCount() - 1);
    auto week = WeeklyLeaderboardController::Instance();
    const auto& rivals = week->GetWeeklyLeaderboardPlayersDataSorted();
    int points = week->GetPlayerPoints(), rank = 0, rows = int(std::min(fakePlayerItems.size(), rivals.size()));
    for (int i = 0; i < rows; ++i) {
        const WeeklyLeaderboardPlayerEntry& rival = rivals[size_t(i)];
        bool isBeaten = week->ComparePlayerRankWithFake(points, rival.points, rival.lastUpdated);
        if (isBeaten && !rank) ShowPlayerAt(i, rank = i + 1, points);
        fakePlayerItems[size_t(i)]->SetData(rival, isBeaten ? i + 2 : i + 1);
    }
    if (!rank) ShowPlayerAt(rows, rank = rows + 1, points);
    if (auto layout = contentRect->Get<LayoutGroup>())
        layout->margins.bottom = rank < firstOfTheLast ? roomBelow : roomBelowTheLast;

    for (size_t j = 0; j < std::min(milestoneItems.size(), week->endOfWeekRewards.size()); ++j) {
        const EndOfWeekReward& reward = week->endOfWeekRewards[j];
        milestoneItems[j]->SetData(reward.minimalRank >= rank, reward);
        milestoneItems[j]->Object()->SetSiblingIndex(reward.minimalRank);
    }
    SetRewardsInfo(rank);
}

void WeeklyLeaderboardPanel::ShowPlayerAt(int childIndex, int rank, int points) {
    playerItem->Object()->SetSiblingIndex(childIndex);
    playerItem->SetData(rank, points);
    Showcase()->SetData(rank, points);
}

void WeeklyLeaderboardPanel::SetRewardsInfo(int playersRank) {
    const auto& rewards = WeeklyLeaderboardController::Instance()->endOfWeekRewards;
    for (size_t j = 0; j < std::min(rewardInfoItems.size(), rewards.size()); ++j)
        rewardInfoItems[j]->SetData(rewards[j], playersRank);
}

void WeeklyLeaderboardPanel::UpdatePlayerName(std::string newName) {
    playerNameField->SetText(newName);
    playerItem->UpdateName(newName);
    Showcase()->UpdateName(newName);
}

void WeeklyLeaderboardPanel::UpdateProfileIcon() {
    profileIcon->SetData(ProfileInfoController::Instance()->GetEquippedIconData());
    playerItem->UpdateProfileIcon();
    Showcase()->UpdateProfileIcon();
}

void WeeklyLeaderboardPanel::OpenIconSelectionPanel() {
    PanelController::Instance()->OpenSinglePanel<IconSelectionPanel>();
}

// The pinned row.

Ref<WLBPlayerItem> WeeklyLeaderboardPanel::Showcase() const {
    return playerShowcaseRect->Object()->GetInChildren<WLBPlayerItem>(SceneObject::Inactive::Included);
}

void WeeklyLeaderboardPanel::OnScrollChanged() {
    bool isVisible = IsItemVisible(playerItem->Get<UiRect>());
    if (isVisible == previousVisibilityState) return;
    previousVisibilityState = isVisible;
    StartShowcaseMove(isVisible ? hiddenYPos : shownYPos);
}

bool WeeklyLeaderboardPanel::IsItemVisible(Ref<UiRect> item) const {
    if (!scrollRect || !item) return false;
    auto row = item->WorldCorners(), window = scrollRect->Get<UiRect>()->WorldCorners();
    return row[0].x < window[2].x && row[2].x > window[0].x && row[0].y < window[2].y && row[2].y > window[0].y;
}

void WeeklyLeaderboardPanel::StartShowcaseMove(float targetY) {
    showcaseMove.Stop();
    showcaseMove = Start(MovePlayerShowcaseTo(targetY));
}

Routine WeeklyLeaderboardPanel::MovePlayerShowcaseTo(float targetY) {
    float start = playerShowcaseRect->AnchoredPosition().y;
    for (float elapsed = 0; elapsed < showcaseTransitionDuration;) {
        co_await NextFrame();
        elapsed += Time::Delta();
        ShowShowcaseAt(Lerp(start, targetY, elapsed / showcaseTransitionDuration));
    }
    ShowShowcaseAt(targetY);
}

void WeeklyLeaderboardPanel::ShowShowcaseAt(float y) {
    playerShowcaseRect->SetAnchoredPosition({playerShowcaseRect->AnchoredPosition().x, y});
}
