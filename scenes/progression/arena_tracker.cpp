#include "home/progression/arenas/menu_arena_progress_tracker.h"
#include "home/progression/menu_panel.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"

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
    point->rewardAmountField = reward.Text("", 36).Hang(0.5f, 0).At(0, -8).Size(bubble, 46).Shrink(20);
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
    card.As<::Button>().OnClick(tracker, &MenuArenaProgressTracker::OpenArenaProgressionPanelAtCurrentProgress);
    tracker->shownHiddenYPos = {36, -300};
    const auto emblem = [&](const char* picture, Vec2 size) {
        return card.Picture(picture).Hang(0, 0.5f).At(22, 4).Size(size.x, size.y).Untouchable().Object();
    };
    tracker->arenaPolygonGO = emblem("arenas/emblem", {124, 132});
    Ui(tracker->arenaPolygonGO).Picture("icons/trophy").At(0, 2).Size(70, 70).Untouchable();
    tracker->colosseumImageGO = emblem("arenas/colosseum", {130, 122});
    tracker->arenaNumberField = card.Text("", 46).Hang(0, 1).At(166, -16).Size(200, 64).Align(0).Shrink(22);
    auto trophies = card.Text("", 42).Hang(0, 1).At(366, -16).Size(230, 64).Align(1).Shrink(20);
    tracker->trophiesAmountField = trophies;
    tracker->infinityGO =
        card.Picture("icons/infinity").Hang(0, 1).At(598, -22).Size(60, 60).Untouchable().Hidden().Object();
    auto bar = card.Bar().Hang(0, 0).At(166, 32).Size(barWidth, 66);
    tracker->progressSlider = bar;
    auto track = bar.Box("Track").Fill(9, 0, 9, 0);
    tracker->trackRect = track;
    for (int i = 0; i <= mostRewards; ++i) tracker->progressPoints.push_back(AddPoint(track));

    // Nothing lies beyond the last arena.
    auto torches = card.Box("Torches").Hang(1, 0.5f).At(-12, 4).Size(130, 150);
    for (float x : {-32.f, 32.f}) torches.Picture("arenas/torch").At(x, 0).Size(70, 140).Untouchable();
    tracker->torchImageGO = torches.Hidden().Object();

    auto cloud = card.Panel("Next arena", Look::Legendary).Hang(1, 0.5f).At(-20, 4).Size(156, 150);
    cloud.As<Tessaro::Button>().OnClick(tracker, &MenuArenaProgressTracker::OpenArenaProgressionPanelAtNextBigReward);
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
