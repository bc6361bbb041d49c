#include "engine/ui/layout.h"
#include "home/retention/leaderboard/weekly_result_item.h"
#include "home/retention/profile/icon_selection_panel.h"
#include "home/retention/profile/icon_unlock_condition_display_handler.h"
#include "home/retention/profile/profile_icon_entry.h"
#include "home/retention/profile/profile_info_panel.h"
#include "player/career/game_controller.h"
#include "scenes/kit/window.h"
#include "scenes/retention/hub_screens.h"

using namespace HubPieces;

namespace {

Ref<Label> AddNumberBadge(Ui parent, Ref<SceneObject>& badge) {
    auto plate = parent.Panel("Badge", Look::Danger).Hang(1, 1).At(18, 18).Size(72, 72).Untouchable();
    badge = plate.Object();
    return plate.Text("", 42).Fill(4, 8, 4, 0);
}

void AddPerson(Ui body, const Ref<ProfileInfoPanel>& panel) {
    auto card = body.Panel("Person", Look::Card).Hang(0, 1).Size(580, 830).Untouchable();
    auto frame = card.Panel("Portrait", Look::TabOff).Hang(0.5f, 1).At(0, -36).Size(250, 250);
    frame.As<::Button>().OnClick(panel, &ProfileInfoPanel::OpenIconSelection);
    panel->profileIcon = frame.Add<ProfileIcon>();
    panel->profileIcon->icon = frame.Picture("profile/knight").Fill(14, 24, 14, 14).Untouchable();
    panel->newIconsField = AddNumberBadge(frame, panel->newIconsBadge);
    panel->playerNameField = card.Text("", 60).Hang(0.5f, 1).At(0, -304).Size(520, 84).Shrink(20);

    auto rank = card.Panel("Rank", Look::Inset).Hang(0.5f, 1).At(0, -404).Size(520, 130).Untouchable();
    auto picture = rank.Picture("icons/trophy").Hang(0, 0.5f).At(16, 0).Size(116, 116).Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    panel->rankImage = picture;
    panel->rankNameField = rank.Text("", 44).Hang(0, 1).At(146, -8).Size(356, 58).Align(0).Shrink(20);
    rank.Picture("icons/trophy").Hang(0, 0).At(146, 12).Size(48, 48).Untouchable();
    panel->trophiesField = rank.Text("", 42).Hang(0, 0).At(206, 8).Size(290, 56).Align(0).Shrink(20);

    auto id = card.Panel("Id", Look::Inset).Hang(0.5f, 1).At(0, -546).Size(520, 160);
    id.As<::Button>().OnClick(panel, &ProfileInfoPanel::CopyToClipboard);
    id.Text(Words("profileInfo_id"), 34).Hang(0, 1).At(24, -8).Size(470, 46).Align(0).Shrink(20);
    panel->playerIdField = id.Text("", 40).Hang(0, 0).At(24, 12).Size(400, 94).Align(0).Shrink(16);  // in two lines
    panel->copiedCheck = id.Picture("icons/tick").Hang(1, 0.5f).At(-12, 0).Size(72, 72).Untouchable().Object();

    auto best = card.Panel("BestUnit", Look::Inset).Hang(0.5f, 1).At(0, -716).Size(520, 100).Untouchable();
    panel->bestUnitStatGO = best.Object();
    auto unit = best.Picture("icons/star").Hang(0, 0.5f).At(16, 4).Size(96, 96).Untouchable();
    unit->SetAspect(ImageView::Aspect::Whole);
    panel->bestUnitImage = unit;
    panel->bestUnitField = best.Text("", 42).Fill(128, 0, 16, 0).Align(0).Shrink(20);
}

void AddRecord(Ui body, ProfileInfoPanel& panel) {
    auto card = body.Panel("Record", Look::Panel).Hang(0, 1).At(612, 0).Size(660, 830).Untouchable();
    card.Title(Words("profileInfo_battleRecord"));
    float y = -126;
    const auto line = [&](const char* icon, const char* key) {
        auto row = card.Panel(key, Look::Inset).Hang(0.5f, 1).At(0, y).Size(600, 74).Untouchable();
        row.Picture(icon).Hang(0, 0.5f).At(14, 0).Size(58, 58).Untouchable();
        row.Text(Words(key), 40).Hang(0, 0.5f).At(90, 0).Size(310, 60).Align(0).Shrink(20);
        y -= 84;
        return row.Text("", 44).Hang(1, 0.5f).At(-24, 0).Size(180, 60).Align(1).Shrink(20);
    };
    panel.totalBattlesField = line("icons/flag", "profileInfo_battles");
    panel.winsField = line("icons/sword", "profileInfo_wins");
    panel.lossesField = line("quests/tombstone", "profileInfo_losses");
    panel.winRateField = line("quests/target", "profileInfo_winRate");
    panel.winStreakField = line("icons/upgrade", "profileInfo_winStreak");
    panel.bestStreakField = line("quests/medal", "profileInfo_bestStreak");
    panel.highestTrophiesField = line("icons/trophy", "profileInfo_highestTrophies");
    panel.playtimeField = line("icons/clock", "profileInfo_playtime");
}

Ref<WeeklyResultItem> FillResult(Ui row, bool hasWeek) {
    auto item = row.Add<WeeklyResultItem>();
    const float x = hasWeek ? 220 : 24;
    if (hasWeek) item->weekField = row.Text("", 38).Hang(0, 0.5f).At(20, 0).Size(190, 54).Align(0).Shrink(20);
    item->rankField = row.Text("", 46).Hang(0, 0.5f).At(x, 0).Size(170, 60).Align(0).Shrink(20);
    row.Picture("icons/sword").Hang(1, 0.5f).At(-140, 0).Size(50, 50).Untouchable();
    item->pointsField = row.Text("", 44).Hang(1, 0.5f).At(-22, 0).Size(110, 60).Align(1).Shrink(20);
    return item;
}

void AddWeeks(Ui body, const Ref<ProfileInfoPanel>& panel) {
    auto card = body.Panel("Weeks", Look::Panel).Hang(1, 1).Size(760, 830).Untouchable();
    card.Title(Words("profileInfo_weeklyRanking"));
    card.Text(Words("profileInfo_weeklyRanking_current"), 40).Hang(0, 1).At(40, -120).Size(680, 54).Align(0).Shrink(20);
    panel->currentResultItem =
        FillResult(card.Panel("ThisWeek", Look::Inset).Hang(0.5f, 1).At(0, -176).Size(690, 80).Untouchable(), false);
    panel->bestStatName = card.Text("", 40).Hang(0, 1).At(40, -266).Size(680, 54).Align(0).Shrink(20);
    auto best = card.Panel("BestWeek", Look::Inset).Hang(0.5f, 1).At(0, -322).Size(690, 80).Untouchable();
    panel->bestResultItem = FillResult(best, false);
    panel->resultGO = best.Object();
    auto none = card.Panel("NoWeek", Look::Inset).Hang(0.5f, 1).At(0, -322).Size(690, 80).Untouchable();
    auto hint = none.Text(Words("profileInfo_weeklyRanking_none"), 36).Fill(20, 0, 20, 0).Shrink(20);
    hint->Change([](TextFormat& f) { f.wraps = false; });  // the plate is as low as a row
    panel->noResultGO = none.Object();

    auto header = card.Panel("History", Look::TabOff).Hang(0.5f, 1).At(0, -430).Size(690, 90);
    header.As<::Button>().OnClick(panel, &ProfileInfoPanel::ToggleDropdown);
    panel->numberOfEntriesField = header.Text("", 42).Fill(30, 12, 100, 4).Align(0).Shrink(20);
    auto arrow = header.Box("Arrow").Hang(1, 0.5f).At(-24, 4).Size(56, 56);
    arrow->SetPivot({0.5f, 0.5f});
    arrow->SetAnchoredPosition({-52, 4});
    arrow.Picture("icons/arrow_right").Size(56, 56).Untouchable()->Place().SetLocalAngle(-90);
    panel->arrowRect = arrow;

    auto window = card.Box("Dropdown").Hang(0.5f, 1).At(0, -526).Size(690, 0);
    window.Add<Mask>();
    panel->dropdownRect = window;
    panel->expandedHeight = 284;
    auto list = window.List({690, 280}).Hang(0.5f, 1);
    panel->dropdownGrid = list->content->Object();
    panel->noEntriesYetGO = list.Text(Words("profileInfo_noWeeks"), 38).Fill(20, 0, 20, 0).Object();
    auto row = SceneObject::CreateTemplate("Week");
    row->Add<UiRect>()->SetSize({640, 74});
    FillResult(Ui(row), true);
    panel->historyResultPrefab = row;
}

Ref<SceneObject> MakeFace() {
    auto cell = SceneObject::CreateTemplate("Face");
    cell->Add<UiRect>()->SetSize({210, 210});
    Ui ui(cell);
    auto entry = cell->Add<ProfileIconEntry>();
    entry->selectedObjects.push_back(ui.Panel("Chosen", Look::Glowing).Fill(-10, -10, -10, -10).Untouchable().Object());
    auto frame = ui.Panel("Frame", Look::TabOff).Fill();
    frame.As<::Button>().OnClick(entry, &ProfileIconEntry::OnSelected);
    auto picture = frame.Box("Picture").Fill(12, 20, 12, 12).Add<Tessaro::Icon>();
    picture->SetAspect(ImageView::Aspect::Whole);
    picture->catchesPointer = false;
    entry->icon = picture;
    entry->selectedObjects.push_back(
        ui.Picture("icons/tick").Hang(1, 0).At(14, -8).Size(80, 80).Untouchable().Object());
    entry->notifyDot = ui.Picture("icons/notice").Hang(1, 1).At(14, 14).Size(70, 70).Untouchable().Object();
    return cell;
}

void AddFaces(Ui windows) {
    auto [window, panel] = AddDialog<IconSelectionPanel>(windows, "Faces", {1180, 860});
    window.Title(Words("iconSelection_title"));
    auto box = window.Box("Faces").Hang(0.5f, 1).At(0, -150).Size(1080, 560);
    auto grid = box.Add<GridLayout>();
    grid->cell = {210, 210};
    grid->spacing = {46, 44};
    grid->columns = 4;
    grid->alignment = {0.5f, 0.5f};
    panel->gridTransform = box.Object();
    panel->iconPrefab = MakeFace();
    auto hint = window.Panel("Hint", Look::Inset).Hang(0.5f, 0).At(0, 40).Size(760, 84).Untouchable();
    hint.Picture("icons/lock").Hang(0, 0.5f).At(-14, 2).Size(90, 90).Untouchable();
    panel->iconUnlockConditionDisplayHandler = hint.Add<IconUnlockConditionDisplayHandler>();
    panel->iconUnlockConditionDisplayHandler->unlockConditionField = hint.Text("", 42).Fill(80, 0, 24, 0).Shrink(20);
    hint.Add<PopInOnEnable>()->animationDuration = 0.2f;
    hint.Hidden();
}

}  // namespace

void AddProfileScreens(Ui layer, Ui windows) {
    auto screen = AddScreen(layer, "Profile");
    auto panel = screen.Add<ProfileInfoPanel>();
    panel->canvasGroup = screen.Add<CanvasGroup>();
    auto body = screen.Box("Body").At(0, -72).Size(2064, 830);
    AddPerson(body, panel);
    AddRecord(body, *panel);
    AddWeeks(body, panel);
    AddFaces(windows);
}
