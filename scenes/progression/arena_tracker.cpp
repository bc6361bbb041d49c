#include "engine/ui/layout.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/arenas/menu_arena_progress_tracker.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/menu_panel.h"
#include "scenes/kit/find.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "ui/motion/infinite_pulse.h"

using namespace ProgressionPieces;

namespace {

constexpr int mostRewards = 5;
constexpr float barWidth = 430, bubble = 96;

Ref<ArenaProgressPoint> AddPoint(Ui track) {
    auto stretch = track.Box("Stretch").Size(80, bubble);
    stretch->SetPivot({0, 0.5f});
    stretch->SetAnchors({0, 0.5f}, {0, 0.5f});
    auto point = stretch.Add<ArenaProgressPoint>();
    auto line = stretch.Picture("ui/white").Hang(1, 0.5f).At(3, 0).Size(6, 40).Untouchable();
    point->visualLineGO = line.Colour(Palette::Ink.WithAlpha(0.6f)).Object();
    auto reward = stretch.Panel("Reward", Look::Glowing).Size(bubble, bubble).Untouchable();
    reward->Get<UiRect>()->SetAnchors({1, 0.5f}, {1, 0.5f});
    reward.At(0, 2);
    point->rewardImage = reward.Picture("icons/star").Fill(12, 18, 12, 10).Untouchable();
    point->rewardImage->SetAspect(ImageView::Aspect::Whole);
    point->rewardAmountField = reward.Text("", 36).Hang(0.5f, 0).At(0, -8).Size(bubble, 46);
    point->checkGO = reward.Picture("icons/tick").Size(76, 76).Untouchable().Hidden().Object();
    point->rewardGO = reward.Object();
    point->gemPI = AddFlight(reward, "icons/gem");
    point->woodPI = AddFlight(reward, "icons/wood");
    return point;
}

}  // namespace

// How far up the player has got, with the next rewards on the way. It leads to the map.
void AddArenaTracker(Ref<MenuPanel> menu) {
    auto card = Ui(menu->Object()).Panel("Way through the arena", Look::Card).Hang(0, 0).At(36, 36).Size(800, 190);
    auto tracker = card.Add<MenuArenaProgressTracker>();
    menu->menuArenaProgressTracker = tracker;
    Made<::Button>(card.Add<::Button>())
        .OnClick(tracker, &MenuArenaProgressTracker::OpenArenaProgressionPanelAtCurrentProgress);
    tracker->shownHiddenYPos = {36, -300};
    const auto emblem = [&](const char* picture, Vec2 size) {
        return card.Picture(picture).Hang(0, 0.5f).At(22, 4).Size(size.x, size.y).Untouchable().Object();
    };
    tracker->arenaPolygonGO = emblem("arenas/emblem", {124, 132});
    Ui(tracker->arenaPolygonGO).Picture("icons/trophy").At(0, 2).Size(70, 70).Untouchable();
    tracker->colosseumImageGO = emblem("arenas/colosseum", {130, 122});
    tracker->arenaNumberField = card.Text("", 46).Hang(0, 1).At(166, -16).Size(220, 64).Align(0).Shrink(22);
    auto trophies = card.Text("", 42).Hang(0, 1).At(390, -16).Size(206, 64).Align(1).Shrink(20);
    tracker->trophiesAmountField = trophies;
    tracker->infinityGO =
        card.Picture("icons/infinity").Hang(0, 1).At(602, -22).Size(60, 60).Untouchable().Hidden().Object();
    auto bar = card.Bar().Hang(0, 0).At(166, 32).Size(barWidth, 66).Untouchable();
    tracker->progressSlider = bar;
    auto track = bar.Box("Track").Fill(9, 0, 9, 0);
    tracker->trackRect = track;
    for (int i = 0; i <= mostRewards; ++i) tracker->progressPoints.push_back(AddPoint(track));

    // Nothing lies beyond the last arena.
    auto torches = card.Box("Torches").Hang(1, 0.5f).At(-24, 4).Size(130, 150);
    for (float x : {-36.f, 36.f}) torches.Picture("arenas/torch").At(x, 0).Size(70, 140).Untouchable();
    tracker->torchImageGO = torches.Hidden().Object();

    auto cloud = card.Panel("Next arena", Look::Legendary).Hang(1, 0.5f).At(-20, 4).Size(156, 150);
    Made<::Button>(cloud.Add<Tessaro::Button>())
        .OnClick(tracker, &MenuArenaProgressTracker::OpenArenaProgressionPanelAtNextBigReward);
    tracker->finalRewardCloudRect = cloud->Get<UiRect>();
    tracker->finalReward = AddUnlockDisplay(cloud, 136);
    tracker->finalReward->Get<UiRect>()->SetAnchoredPosition({0, 6});
    tracker->finalRewardCollectedGO = cloud.Picture("icons/tick").Size(110, 110).Untouchable().Hidden().Object();
    tracker->wildCardsPI = AddFlight(card, "icons/wildcard");

    auto confetti = AddFlight(Ui(menu->Object()), "effects/star", 70);
    confetti->duration = 0.5f;
    confetti->burst = {300, 1200};
    confetti->size = {40, 100};
    confetti->sizeAtEnd = 0;
    confetti->SetColor(Palette::Coins);
    menu->confettiParticle = confetti;
}

namespace {

Ref<SceneObject> MakeDailyChest() {
    auto chest = SceneObject::CreateTemplate("Daily chest");
    chest->Add<UiRect>()->SetSize({80, 116});
    Ui ui(chest);
    auto item = chest->Add<DailyWinRewardItem>();
    item->layoutElement = chest->Add<LayoutElement>();
    auto plate = ui.Panel("Plate", Look::TabOff).Fill().Untouchable();
    item->backgroundRect = plate->Get<UiRect>();
    auto glow = plate.Panel("Next", Look::Glowing).Fill().Untouchable();
    auto breath = glow.Add<InfinitePulse>();
    breath->pulseScale = 1.05f;
    breath->pulseDuration = 0.7f;
    item->activeGlow = glow.Hidden().Object();
    item->rewardImage = plate.Picture("chests/bronze_closed").Fill(6, 16, 6, 8).Untouchable();
    item->rewardImage->SetAspect(ImageView::Aspect::Whole);
    item->lockedOverlay = plate.Picture("icons/lock").Size(54, 54).Untouchable().Hidden().Object();
    item->collectedCheck = plate.Picture("icons/tick").Hang(1, 0).At(4, 4).Size(52, 52).Untouchable().Hidden().Object();
    return chest;
}

}  // namespace

void AddDailyChests(Ref<MenuPanel> menu, const Ref<SceneObject>& controllers) {
    auto tracker = Find<MenuDailyWinRewardsTracker>(controllers);
    auto strip = Ui(menu->Object()).Panel("Chests of the day", Look::Inset).Hang(1, 0).At(-50, 284).Size(620, 184);
    auto title = strip.Text(Words("dailyChests_title"), 34).Hang(0.5f, 1).At(0, -4).Size(590, 48).Shrink(18);
    tracker->headerText = title.Object();
    auto left = strip.Text("", 32).Hang(0.5f, 1).At(0, -4).Size(590, 48).Shrink(16);
    tracker->descriptionField = left;
    auto row = strip.Box("Row").Hang(0.5f, 0).At(0, 12).Size(590, 118);
    auto line = row.Add<LineLayout>();
    line->spacing = 10;
    line->alignment = {0.5f, 0.5f};
    tracker->row = row.Object();
    tracker->itemTemplate = MakeDailyChest();
    auto again = strip.IconButton("retry", Look::Primary).Hang(1, 0).At(24, -10).Size(104, 104);
    tracker->rvRefreshButton =
        again.OnClick(tracker, &MenuDailyWinRewardsTracker::OnRefreshDailiesClicked).Hidden().Object();
}
