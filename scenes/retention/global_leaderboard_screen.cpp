#include "home/retention/leaderboard/global_leaderboard_cell_view.h"
#include "home/retention/leaderboard/global_leaderboard_panel.h"
#include "home/retention/leaderboard/global_leaderboard_player_entry.h"
#include "player/career/profile_icon.h"
#include "scenes/retention/hub_screens.h"
#include "scenes/retention/leaderboard_screens.h"
#include "ui/kit/background_style.h"

namespace {

constexpr float listWidth = 740;
constexpr Vec2 rowSize{700, 92};

Ref<ProfileIcon> AddPortrait(Ui plate, Vec2 at, float size) {
    auto frame = plate.Panel("Portrait", Look::TabOff).Hang(0, 0.5f).At(at.x, at.y).Size(size, size).Untouchable();
    auto face = frame.Add<ProfileIcon>();
    face->icon = frame.Picture("profile/knight").Fill(5, 9, 5, 5).Untouchable();
    return face;
}

Ref<SceneObject> MakeCell() {
    using Tessaro::BackgroundStyle;
    auto cell = SceneObject::CreateTemplate("Cell");
    cell->Add<UiRect>()->SetSize(rowSize);
    auto row = cell->Add<GlobalLeaderboardCellView>();
    auto plate = Ui(cell).Panel("Plate", Look::TabOff).Fill(0, 5, 0, 5).Untouchable();
    row->background = plate->Get<Tessaro::Background>();
    row->normalStyle = &BackgroundStyle::Find("rowStandard");
    row->playerStyle = &BackgroundStyle::Find("rowPlayer");
    row->rank1Style = &BackgroundStyle::Find("rowGold");
    row->rank2Style = &BackgroundStyle::Find("rowSilver");
    row->rank3Style = &BackgroundStyle::Find("rowBronze");
    row->rankField = plate.Text("", 42).Hang(0, 0.5f).At(12, 3).Size(118, 60).Shrink(18);
    row->profileIcon = AddPortrait(plate, {144, 3}, 68);
    row->playerNameField = plate.Text("", 38).Hang(0, 0.5f).At(222, 3).Size(270, 56).Align(0).Shrink(20);
    plate.Picture("icons/trophy").Hang(1, 0.5f).At(-136, 3).Size(52, 52).Untouchable();
    row->trophiesField = plate.Text("", 40).Hang(1, 0.5f).At(-16, 3).Size(114, 56).Shrink(20);
    return cell;
}

// From the right, one beside the other.
Ref<RecyclingList> AddList(Ui middle, const char* title, float right, Ref<SceneObject>& parent) {
    auto column = middle.Box(title);
    column->SetAnchors({1, 0}, {1, 1});
    column->SetOffsets({-right - listWidth, 30}, {-right, -176});
    column.Text(Words(title), 48).Hang(0.5f, 1).At(0, 0).Size(listWidth, 64).Shrink(24);
    auto frame = column.Panel("List", Look::Inset).Fill(0, 0, 0, 72);
    auto window = frame.Picture("ui/white").Fill(8, 16, 8, 14).Colour(Color::Clear());  // for fingers between the rows
    window.Add<Mask>();
    auto content = window.Box("Content");
    content->SetPivot({0.5f, 1});
    content->SetAnchors({0, 1}, {1, 1});
    content->SetSizeDelta({0, 0});
    content->SetAnchoredPosition({0, 0});
    auto list = window.Add<RecyclingList>();
    list->view = window.Add<ScrollView>();
    list->view->content = content;
    parent = column.Hidden().Object();
    return list;
}

// Who the player is, beside the lists.
void AddSummary(Ui screen, GlobalLeaderboardPanel& panel) {
    auto title = screen.Picture("ui/ribbon").Hang(0, 1).At(30, -176).Size(560, 150).Untouchable();
    title->SetMode(ImageView::Mode::Sliced);
    title.Text(Words("globalLeaderboard_title"), 56).Fill(90, 40, 90, 12).Shrink(20);
    auto card = screen.Panel("Player", Look::Card).Hang(0, 1).At(30, -350).Size(560, 420).Untouchable().Hidden();
    auto player = card.Add<GlobalLeaderboardPlayerEntry>();
    panel.playerEntry = player;
    player->profileIcon = AddPortrait(card, {28, 100}, 150);
    player->playerNameField = card.Text("", 50).Hang(0, 0.5f).At(200, 136).Size(330, 70).Align(0).Shrink(20);
    player->rankIconImg = card.Picture("ranks/recruit").Hang(0, 0.5f).At(196, 62).Size(72, 72).Untouchable();
    player->rankNameText = card.Text("", 42).Hang(0, 0.5f).At(280, 62).Size(250, 60).Align(0).Shrink(20);
    const auto line = [&](const char* icon, float y) {
        auto row = card.Panel("Line", Look::Inset).Hang(0.5f, 1).At(0, y).Size(500, 88).Untouchable();
        row.Picture(icon).Hang(0, 0.5f).At(14, 0).Size(66, 66).Untouchable();
        return row.Text("", 48).Fill(100, 0, 16, 0).Align(0).Shrink(20);
    };
    player->rankField = line("leaderboard/podium", -202);
    player->trophiesField = line("icons/trophy", -302);
    panel.totalPlayersField = screen.Text("", 46).Hang(0, 1).At(30, -790).Size(560, 64).Shrink(22);
}

}  // namespace

void AddGlobalLeaderboard(Ui layer) {
    auto screen = HubPieces::AddScreen(layer, "GlobalLeaderboard");
    auto panel = HubPieces::AddPanel<GlobalLeaderboardPanel>(screen);
    const auto middle = HubPieces::AddMiddle(screen);
    AddSummary(middle, *panel);
    // Seen by the best, who need no second list.
    middle.Picture("leaderboard/podium").Hang(1, 0.5f).At(-190, -70).Size(420, 420).Untouchable();
    panel->cellViewPrefab = MakeCell();
    panel->cellHeight = rowSize.y;
    panel->aroundPlayerScroller =
        AddList(middle, "globalLeaderboard_around", 30 + listWidth + 24, panel->aroundPlayerParent);
    panel->topScroller = AddList(middle, "globalLeaderboard_top", 30, panel->topLeaderboardParent);

    auto waiting = screen.Box("Waiting").At(0, -60).Size(800, 400);
    waiting.Picture("icons/retry").At(0, 60).Size(180, 180).Untouchable().Spin(-360);
    waiting.Text(Words("generic_loading"), 52).At(0, -100).Size(800, 80);
    panel->loadingParent = waiting.Hidden().Object();
    auto trouble = screen.Box("Trouble").At(0, -60).Size(1100, 400);
    trouble.Text(Words("redeem_offline"), 52).At(0, 90).Size(1100, 160).Shrink(24);
    trouble.Button(Words("bootstrap_retry"), Look::Primary)
        .At(0, -90)
        .Size(440, 130)
        .OnClick(panel, &GlobalLeaderboardPanel::OnRetryButtonClicked);
    panel->errorParent = trouble.Hidden().Object();
}
