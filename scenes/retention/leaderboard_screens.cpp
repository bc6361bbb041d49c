#include "scenes/retention/leaderboard_screens.h"

#include "engine/ui/layout.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/menu_panel.h"
#include "home/retention/leaderboard/animated_weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_ui_item.h"
#include "home/retention/leaderboard/weekly_leaderboard_button_handler.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/wlb_player_item.h"
#include "home/retention/leaderboard/wlb_player_item_rank_counter.h"
#include "home/retention/leaderboard/wlb_reward_info_item.h"
#include "player/career/profile_icon.h"
#include "scenes/retention/hub_screens.h"
#include "scenes/retention/leaderboard_rows.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/tap_beside.h"

using HubPieces::AddPanel;
using HubPieces::night;

namespace {

constexpr float listWidth = 850;

// A window onto the rows, between the top bar and the lower edge.
template <class P>
Made<ScrollView> AddList(Ui parent, const Ref<P>& panel) {
    auto list = parent.List({listWidth, 800});
    auto column = list->content->template Get<LineLayout>();
    column->spacing = 10;
    column->margins = {18, 18, 24, 24};
    panel->scrollRect = list;
    panel->contentRect = list->content;
    panel->fakePlayerPrefab = LeaderboardRows::MakeRival();
    panel->milestonePrefab = LeaderboardRows::MakeMilestone();
    return list;
}

std::vector<Ref<WLBRewardInfoItem>> AddRewardCards(Ui parent, size_t count, Vec2 size, bool isAnimated) {
    auto column = parent.Add<LineLayout>();
    column->direction = LineLayout::Direction::Column;
    column->spacing = 16;
    column->alignment = {0.5f, isAnimated ? 0.5f : 1};
    std::vector<Ref<WLBRewardInfoItem>> cards;
    for (size_t i = 0; i < count; ++i) cards.push_back(LeaderboardRows::AddRewardCard(parent, size, isAnimated));
    return cards;
}

// Who the player is, beside the race.
void AddSummary(Ui screen, const Ref<WeeklyLeaderboardPanel>& panel) {
    auto title = screen.Picture("ui/ribbon").Hang(0, 1).At(40, -176).Size(600, 150).Untouchable();
    title->SetMode(ImageView::Mode::Sliced);
    title.Text(Words("wlb_title"), 60).Fill(90, 40, 90, 12).Shrink(20);
    panel->weekNumberField = screen.Text("", 46).Hang(0, 1).At(40, -332).Size(600, 60);

    auto clock = screen.Panel("Clock", Look::Inset).Hang(0, 1).At(90, -402).Size(500, 84).Untouchable();
    clock.Picture("icons/clock").Hang(0, 0.5f).At(-20, 2).Size(92, 92).Untouchable();
    panel->weekEndTimerField = clock.Text("", 40).Fill(78, 16, 24, 16).Shrink(20);

    auto card = screen.Panel("Player", Look::Card).Hang(0, 1).At(40, -520).Size(600, 380).Untouchable();
    auto frame = card.Panel("Portrait", Look::TabOff).Hang(0, 1).At(28, -28).Size(150, 150);
    frame.As<::Button>().OnClick(panel, &WeeklyLeaderboardPanel::OpenIconSelectionPanel);
    panel->profileIcon = frame.Add<ProfileIcon>();
    panel->profileIcon->icon = frame.Picture("profile/knight").Fill(10, 16, 10, 10).Untouchable();
    panel->playerNameField = card.Text("", 50).Hang(0, 1).At(200, -34).Size(370, 70).Align(0).Shrink(20);
    card.Picture("icons/trophy").Hang(0, 1).At(198, -108).Size(68, 68).Untouchable();
    panel->trophiesField = card.Text("", 44).Hang(0, 1).At(278, -110).Size(280, 62).Align(0).Shrink(20);
    const auto line = [&](const char* icon, float y) {
        auto row = card.Panel("Line", Look::Inset).Hang(0.5f, 1).At(0, y).Size(540, 72).Untouchable();
        row.Picture(icon).Hang(0, 0.5f).At(14, 0).Size(56, 56).Untouchable();
        Ref<Label> text = row.Text("", 38).Fill(88, 0, 16, 0).Align(0).Shrink(20);
        return text;
    };
    panel->winsField = line("icons/sword", -194);
    panel->bestStreakField = line("icons/star", -278);
}

void AddWeek(Ui canvas, size_t rewards) {
    auto screen = HubPieces::AddScreen(canvas, "WeeklyLeaderboard");
    auto panel = AddPanel<WeeklyLeaderboardPanel>(screen);
    const auto middle = HubPieces::AddMiddle(screen);
    AddSummary(middle, panel);

    auto race = middle.Box("Race");
    race->SetAnchors({0.5f, 0}, {0.5f, 1});
    race->SetOffsets({-listWidth / 2 + 40, 30}, {listWidth / 2 + 40, -176});
    auto list = AddList(race, panel).Fill();
    panel->playerItem = LeaderboardRows::AddPlayer(Ui(list->content->Object()), "Player");

    // Slides in over the lower edge of the list, and out of it behind the mask.
    auto window = race.Box("Window").Fill(0, 0, 0, 0);
    window.Add<Mask>()->inset = 12;
    auto strip = window.Box("PinnedPlayer").Hang(0.5f, 0).Size(LeaderboardRows::size.x, LeaderboardRows::size.y);
    strip.Add<CanvasGroup>()->blocksInput = false;
    LeaderboardRows::AddPlayer(strip, "Player");
    panel->playerShowcaseRect = strip;
    panel->hiddenYPos = -140;
    panel->shownYPos = 24;

    auto cards = middle.Box("Rewards").Hang(1, 1).At(-40, -176).Size(560, 860);
    panel->rewardInfoItems = AddRewardCards(cards, rewards, {560, 200}, false);
}

void AddAfterBattle(Ui canvas, size_t rewards) {
    auto screen = canvas.Box("AnimatedLeaderboard").Fill();
    auto panel = AddPanel<AnimatedWeeklyLeaderboardPanel>(screen);
    auto anywhere = screen.Add<TapBeside>();
    screen.Dim(0.75f);
    auto plate = screen.Panel("Plate", Look::Panel).Size(1560, 990);
    panel->background = plate->Get<UiRect>();
    plate.Title(Words("wlb_title"));
    panel->weekEndTimerField = plate.Text("", 38).Hang(0.5f, 1).At(0, -112).Size(800, 56);

    auto list = AddList(plate, panel).Size(listWidth, 660).Hang(0, 0.5f).At(44, 0);
    Ui content(list->content->Object());
    panel->newPositionPlayerItem = LeaderboardRows::AddPlayer(content, "NewPlace");
    panel->oldPositionPlayerItem = LeaderboardRows::AddPlayer(content, "OldPlace");
    auto sky = plate.Box("Sky").Hang(0, 0.5f).At(44, 0).Size(listWidth, 660);
    sky.Add<CanvasGroup>()->blocksInput = false;
    panel->animatedPlayerItem = LeaderboardRows::AddPlayer(sky, "FlyingPlace");
    panel->animatedPlayerItem->Object()->Add<WLBPlayerItemRankCounter>()->rankField =
        panel->animatedPlayerItem->rankField;

    auto cards = plate.Box("Rewards").Hang(1, 0.5f).At(-44, 0).Size(580, 660);
    panel->rewardInfoItems = AddRewardCards(cards, rewards, {560, 150}, true);

    auto close = plate.Button("", Look::Primary).Hang(0.5f, 0).At(0, 26).Size(460, 124);
    close.OnClick(panel, &AnimatedWeeklyLeaderboardPanel::ForceClose);
    close.LeadsOut();
    anywhere->cross = close;
    panel->closeIcon = close.Picture("icons/tick").Hang(0, 0.5f).At(26, 6).Size(76, 76).Untouchable().Object();
    panel->botPartField = close.Text("", 46).Fill(100, 18, 30, 6).Shrink(20);
    panel->clickBlockerGO = screen.Picture("ui/white").Fill().Colour(Color::Clear()).As<::Button>().Object();
}

Ref<SceneObject> MakeRewardRow() {
    auto row = SceneObject::CreateTemplate("Reward");
    row->Add<UiRect>()->SetSize({820, 122});
    auto wish = row->Add<LayoutElement>();
    wish->preferredWidth = 820;
    wish->preferredHeight = 122;
    auto item = row->Add<EndOfWeekRewardUIItem>();
    auto plate = Ui(row).Panel("Plate", Look::Legendary).Fill().Untouchable();
    item->milestoneRankField = plate.Text("", 46).Hang(0, 0.5f).At(30, 3).Size(240, 70).Align(0).Shrink(20);
    const auto amount = [&](float x, Ref<ImageView>& picture, Ref<Label>& number) {
        picture = plate.Picture("icons/coin").Hang(0, 0.5f).At(x, 3).Size(92, 92).Untouchable();
        picture->SetAspect(ImageView::Aspect::Whole);
        number = plate.Text("", 46).Hang(0, 0.5f).At(x + 104, 3).Size(150, 70).Align(0).Shrink(20);
    };
    amount(290, item->coinsRewardPicture, item->coinsRewardAmountField);
    amount(560, item->woodRewardPicture, item->woodRewardAmountField);
    return row;
}

void AddEndOfWeek(Ui canvas) {
    auto screen = canvas.Box("EndOfWeek").Fill();
    auto panel = AddPanel<EndOfWeekRewardPanel>(screen);
    auto sheet = screen.Picture("ui/white").Fill().Colour(night);
    panel->claimBtn = sheet.Add<::Button>();
    sheet.LeadsOut();
    Made<::Button>(panel->claimBtn).OnClick(panel, &EndOfWeekRewardPanel::ForceClose);
    panel->claimBtn->tints.disabled = Color::White();
    auto rays = screen.Picture("battle/rays").Size(2600, 2600).Colour(Palette::Coins.WithAlpha(0.16f)).Untouchable();
    rays.Spin(12);
    screen.Picture("leaderboard/pennants").Hang(0.5f, 1).At(0, 10).Size(1400, 190).Untouchable();
    panel->titleField = screen.Text(Words("wlb_rewards_title"), 92).At(0, 340).Size(1500, 130);
    panel->finalRankField = screen.Text("", 58).At(0, 244).Size(1500, 84).Colour(Palette::Coins);
    auto rows = screen.Box("Rows").At(0, -80).Size(900, 560);
    auto column = rows.Add<LineLayout>();
    column->direction = LineLayout::Direction::Column;
    column->spacing = 16;
    column->alignment = {0.5f, 0.5f};
    panel->rewardsRect = rows;
    panel->rewardPrefab = MakeRewardRow();
    auto hint = screen.Box("Hint").Hang(0.5f, 0).At(0, 56).Size(900, 90);
    panel->tapToClaimCG = hint.Add<CanvasGroup>();
    hint.Text(Words("wlb_claim"), 56).Fill().Object()->Add<InfinitePulse>();
}

}  // namespace

void AddWeeklyLeaderboard(Ui layer, Ref<SceneObject> controllers) {
    auto week = controllers->GetInChildren<WeeklyLeaderboardController>(SceneObject::Inactive::Included);
    if (!week) return;
    week->ReadConfig();
    AddWeek(layer, week->endOfWeekRewards.size());
}

void AddLeaderboardScreens(Ui canvas, Ref<SceneObject> controllers) {
    auto week = controllers->GetInChildren<WeeklyLeaderboardController>(SceneObject::Inactive::Included);
    if (!week) return;
    week->ReadConfig();
    AddAfterBattle(canvas, week->endOfWeekRewards.size());
    AddEndOfWeek(canvas);
}

void AddLeaderboardButton(Ui menu, Ref<SceneObject> controllers) {
    auto week = controllers->GetInChildren<WeeklyLeaderboardController>(SceneObject::Inactive::Included);
    if (!week) return;
    auto button = menu.Panel("WeeklyLeaderboard", Look::TabOff).Hang(1, 1).At(-36, -186).Size(150, 150);
    button.Picture("leaderboard/podium").Hang(0.5f, 1).At(0, -4).Size(90, 90).Untouchable();
    button.Text(Words("menu_race"), 34).Hang(0.5f, 0).At(0, 14).Size(134, 46).Shrink(20);
    auto handler = button.Add<WeeklyLeaderboardButtonHandler>();
    button.As<::Button>().OnClick(handler, &WeeklyLeaderboardButtonHandler::OpenLeaderboard);
    const auto flight = [&](const char* picture) {
        auto burst = button.Box(picture).Size(10, 10).Add<UiParticles>();
        burst->sprite = Sprite::Find(picture);
        burst->count = 12;
        return burst;
    };
    handler->coinsPI = flight("icons/coin");
    handler->woodPI = flight("icons/wood");
    week->wlbButtonHandler = handler;
}
