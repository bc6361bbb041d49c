#pragma once
#include "engine/object/task.h"
#include "home/retention/leaderboard/global_leaderboard_entry.h"
#include "ui/panel.h"
#include "ui/recycling_list.h"

class GlobalLeaderboardPlayerEntry;
class Label;

// The best players of the world, and those around the player.
class GlobalLeaderboardPanel : public UIPanel::Panel, public RecyclingList::Source {
public:
    static constexpr int TOP_LEADERBOARD_LIMIT = 100, AROUND_PLAYER_LIMIT = 100;

    // Set by the scene.
    Ref<RecyclingList> topScroller, aroundPlayerScroller;
    Ref<SceneObject> cellViewPrefab;
    float cellHeight = 100;
    Ref<SceneObject> topLeaderboardParent, aroundPlayerParent, loadingParent, errorParent;
    Ref<Label> totalPlayersField;
    Ref<GlobalLeaderboardPlayerEntry> playerEntry;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;

    void SetLoadingState(bool isLoading);
    void ShowError();
    // Tells the service how the player stands, and asks it for everybody else.
    Task<> FetchAllLeaderboardData();
    void OnRetryButtonClicked();
    void OnAllDataFetched(bool anyError);
    void ScrollToPlayerInAroundView();

    int GetNumberOfCells(const RecyclingList& scroller) const override;
    float GetCellViewSize(const RecyclingList&, int) const override { return cellHeight; }
    Ref<SceneObject> GetCellView(RecyclingList& scroller, int dataIndex, int cellIndex) override;

private:
    using Entries = std::vector<GlobalLeaderboardEntry>;

    const Entries& DataOf(const RecyclingList& scroller) const;
    void ShowLists(bool top, bool around);
    Routine ScrollSoon();

    Entries _topData, _aroundPlayerData;
    int _playerRank = -1, _playerTrophies = 0, _totalPlayers = 0, _playerIndexInAroundData = -1;
    bool _isLoading = false;
};
