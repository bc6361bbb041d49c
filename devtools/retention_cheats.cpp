#include "devtools/retention_cheats.h"

#include <algorithm>

#include "devtools/cheats_panel.h"
#include "devtools/written_number.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/wlb_players_names_debug_dump.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "player/career/game_controller.h"
#include "ui/panel_controller.h"

void RetentionCheats::SetWeekPoints() {
    if (const auto points = WrittenNumber<int>(weekPoints))
        WeeklyLeaderboardController::Instance()->UpdateLeaderboardPlayerPoints(std::max(*points, 0));
}

void RetentionCheats::EndWeek() {
    auto week = WeeklyLeaderboardController::Instance();
    week->UpdateLeaderboardStartDate(week->GetStartedDateTime() - TimeSpan::FromDays(7));
    GameController::Instance()->RestartScene();
}

void RetentionCheats::WriteRivalsNames() {
    auto dump = Get<WLBPlayersNamesDebugDump>();
    (dump ? dump : Object()->Add<WLBPlayersNamesDebugDump>())->DumpNames();
}

void RetentionCheats::NextDayOfStreak() {
    LoginStreakController::Instance()->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() -
                                                                TimeSpan::FromDays(1));
    GameController::Instance()->RestartScene();
}

// The menu counts it when it opens.
void RetentionCheats::StoreForgeExp() {
    constexpr int most = 1000;
    for (int left = std::min(WrittenNumber<int>(forgeExp).value_or(0), most); left > 0; --left)
        ForgeController::Instance()->StoreExp();
    GameController::Instance()->RestartScene();
}

void RetentionCheats::BeginItemLesson() {
    auto lessons = UtilitiesTutorialController::Instance();
    lessons->testType = UtilitiesTutorialType(std::clamp(WrittenNumber<int>(itemLesson).value_or(1), 1, 3) - 1);
    lessons->TestTutorial();
    PanelController::Instance()->CloseSinglePanel<CheatsPanel>();
}

void RetentionCheats::ShowForgeRow() {
    constexpr int most = 200, farthest = 100'000;  // points on one row, and before it
    const auto panels = PanelController::Instance();
    const auto row = panels->GetPanel<ForgePanel>();
    row->useDebug = true;
    row->debugAccumulatedExp = std::min(WrittenNumber<int>(forgeRowDone).value_or(0), farthest);
    row->debugStoredExp = std::min(WrittenNumber<int>(forgeRowStored).value_or(0), most);
    panels->CloseSinglePanel<CheatsPanel>();
    panels->CloseSinglePanel(row);
    panels->OpenSinglePanel(row);
}
