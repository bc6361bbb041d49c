#include "home/retention/leaderboard/global_leaderboard_panel.h"

#include <algorithm>

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/data/json.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "home/retention/leaderboard/global_leaderboard_cell_view.h"
#include "home/retention/leaderboard/global_leaderboard_player_entry.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/mv.h"

using namespace Mistvale;

namespace {

constexpr int secondsToWait = 10;

struct Standings {
    int rank = -1, total = 0;
    std::vector<GlobalLeaderboardEntry> top, around;

    static void Fields(auto& field) {
        using S = Standings;
        field("rank", &S::rank)("total", &S::total)("top", &S::top)("around", &S::around);
    }
};

struct Reply {
    int errCode = -1;
    Standings data;
    static void Fields(auto& field) { field("errCode", &Reply::errCode)("data", &Reply::data); }
};

std::string Question(int trophies) {
    return Json(Json::Object{{"openId", MV::Player().openId},
                             {"name", GameController::Instance()->GetPlayerName()},
                             {"avatar", ProfileInfoController::Instance()->GetEquippedIconData().id},
                             {"trophies", trophies}})
        .Text();
}

}  // namespace

void GlobalLeaderboardPanel::Init() {
    Panel::Init();
    for (const auto& list : {topScroller, aroundPlayerScroller})
        if (list) list->source = this;
}

void GlobalLeaderboardPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    if (playerEntry) playerEntry->ShowLeaderboardFromNav();
    OnRetryButtonClicked();
}

void GlobalLeaderboardPanel::OnRetryButtonClicked() {
    if (_isLoading) return;
    SetLoadingState(true);
    FetchAllLeaderboardData();
}

void GlobalLeaderboardPanel::ShowLists(bool top, bool around) {
    Show(topLeaderboardParent, top);
    Show(aroundPlayerParent, around);
    Show(playerEntry, around);
}

void GlobalLeaderboardPanel::SetLoadingState(bool isLoading) {
    _isLoading = isLoading;
    Show(loadingParent, isLoading);
    Show(errorParent, false);
    if (isLoading) ShowLists(false, false);
}

void GlobalLeaderboardPanel::ShowError() {
    SetLoadingState(false);
    ShowLists(false, false);
    Show(errorParent, true);
}

Task<> GlobalLeaderboardPanel::FetchAllLeaderboardData() {
    _playerTrophies = ArenaProgressionController::Instance()->GetCurrentTrophies();
    const std::string url = Endpoints::Base() + "/game/leaderboard/api/standings", body = Question(_playerTrophies);
    const Http::Options options{.timeout = secondsToWait};
    auto reply = co_await Http::Post<Reply>(url, Http::HeadersJson, body, options);
    const bool isAnswered = !reply.error && reply.data && reply.data->errCode == 0;
    const Standings now = isAnswered ? reply.data->data : Standings();
    _topData = now.top;
    _aroundPlayerData = now.around;
    _playerRank = now.rank;
    _totalPlayers = now.total;
    const auto player = std::ranges::find(_aroundPlayerData, true, &GlobalLeaderboardEntry::IsCurrentPlayer);
    _playerIndexInAroundData = player == _aroundPlayerData.end() ? -1 : int(player - _aroundPlayerData.begin());
    OnAllDataFetched(!isAnswered);
}

// Who is one of the best sees them around.
void GlobalLeaderboardPanel::OnAllDataFetched(bool anyError) {
    if (anyError && _topData.empty() && _aroundPlayerData.empty()) return ShowError();
    for (Entries* list : {&_topData, &_aroundPlayerData})
        for (GlobalLeaderboardEntry& entry : *list) entry.TotalPlayers = _totalPlayers;
    SetLoadingState(false);
    Write(totalPlayersField, Format(Quillon::Distribution::Localization::GetTranslation("globalLeaderboard_players"),
                                    GlobalLeaderboardEntry::FormatTotalPlayers(_totalPlayers)));
    const bool isAmongTheBest = _playerRank >= 1 && _playerRank <= TOP_LEADERBOARD_LIMIT;
    ShowLists(!isAmongTheBest, true);
    if (playerEntry) playerEntry->SetData(_playerRank, _playerTrophies, _totalPlayers);
    if (topScroller && !isAmongTheBest) topScroller->ReloadData();
    if (aroundPlayerScroller) aroundPlayerScroller->ReloadData();
    if (_playerIndexInAroundData >= 0 && IsActiveAndEnabled()) Start(ScrollSoon());
}

Routine GlobalLeaderboardPanel::ScrollSoon() {
    ScrollToPlayerInAroundView();
    co_await NextFrame();  // a list that has only just come up knows its height by then
    ScrollToPlayerInAroundView();
}

void GlobalLeaderboardPanel::ScrollToPlayerInAroundView() {
    if (_playerIndexInAroundData >= 0 && aroundPlayerScroller)
        aroundPlayerScroller->JumpToDataIndex(_playerIndexInAroundData);
}

const GlobalLeaderboardPanel::Entries& GlobalLeaderboardPanel::DataOf(const RecyclingList& scroller) const {
    static const Entries none;
    if (&scroller == topScroller.Get()) return _topData;
    return &scroller == aroundPlayerScroller.Get() ? _aroundPlayerData : none;
}

int GlobalLeaderboardPanel::GetNumberOfCells(const RecyclingList& scroller) const {
    return int(DataOf(scroller).size());
}

Ref<SceneObject> GlobalLeaderboardPanel::GetCellView(RecyclingList& scroller, int dataIndex, int) {
    auto cell = scroller.TakeCell(cellViewPrefab);
    const GlobalLeaderboardEntry& entry = DataOf(scroller).at(size_t(dataIndex));
    cell->name = "LeaderboardCell_" + std::to_string(entry.Rank);
    cell->Get<GlobalLeaderboardCellView>()->SetData(entry);
    return cell;
}
