#include "engine/ui/layout.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_info_message.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/menu_panel.h"
#include "player/career/game_controller.h"
#include "scenes/kit/find.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/motion/shake_rect_rotation_loop.h"

using namespace ProgressionPieces;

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

// What the chests are about, for whom taps on the "i".
void AddInfo(Ui strip, MenuDailyWinRewardsTracker& tracker) {
    auto bubble = strip.Panel("Info", Look::Bubble).Hang(0, 0).At(0, 270).Size(620, 150).Untouchable();
    bubble.Text(Words("dailyChests_info"), 34).Fill(26, 16, 26, 16).Shrink(18).Printed();
    bubble.Lift(Sheet::Lists);
    auto message = strip.Add<MenuDailyWinRewardsInfoMessage>();
    message->content = bubble.Object();
    tracker.infoMessage = message;
    strip.IconButton("info", Look::Secondary)
        .Hang(0, 1)
        .At(-18, 18)
        .Size(68, 68)
        .OnClick(message, &MenuDailyWinRewardsInfoMessage::OnClick);
}

}  // namespace

void AddDailyChests(Ref<MenuPanel> menu, const Ref<SceneObject>& controllers) {
    auto tracker = Find<MenuDailyWinRewardsTracker>(controllers);
    auto strip = Ui(menu->Object()).Panel("Chests of the day", Look::Inset).Hang(1, 0).At(-50, 272).Size(620, 196);
    tracker->glow = strip.Panel("Next round", Look::Glowing).Fill().Untouchable().Hidden().Object();
    strip.Panel("Plate", Look::Inset).Fill(6, 8, 6, 6).Untouchable();
    const auto line = [&](const std::string& words) {
        return strip.Text(words, 34).Hang(0.5f, 1).At(0, -18).Size(500, 44).Shrink(16);
    };
    tracker->headerText = line(Words("dailyChests_title")).At(0, -8).Object();  // a lesson's arrow hops below it
    tracker->descriptionField = line("");
    tracker->timer = strip.Picture("icons/clock").Hang(1, 1).At(-10, -14).Size(52, 52).Untouchable().Hidden().Object();
    auto row = strip.Box("Row").Hang(0.5f, 0).At(0, 12).Size(590, 118);
    auto chests = row.Add<LineLayout>();
    chests->spacing = 10;
    chests->alignment = {0.5f, 0.5f};
    tracker->row = row.Object();
    tracker->itemTemplate = MakeDailyChest();
    tracker->rvRefreshButton = strip.Button(Words("dailyChests_next"), Look::Primary)
                                   .Hang(0.5f, 1)
                                   .At(0, 54)
                                   .Size(470, 72)
                                   .OnClick(tracker, &MenuDailyWinRewardsTracker::OnRefreshDailiesClicked)
                                   .Hidden()
                                   .Object();
    AddInfo(strip, *tracker);
}

void AddChestReminder(Ui layer, const Ref<SceneObject>& controllers) {
    auto match = Find<MainMenuController>(controllers);
    auto game = Find<GameController>(controllers);
    auto [window, popUp] = AddPopUp(layer, "ChestReminder", {1180, 780});
    window.Title(Words("dailyChests_reminder_title")).Shrink(28);
    match->resetDailyPopUp = popUp;
    window.Picture("chests/gold_closed").At(-380, 60).Size(300, 300).Untouchable().Add<ShakeRectRotationLoop>();
    window.Picture("icons/lock").At(-300, -20).Size(130, 130).Untouchable();
    window.Text(Words("dailyChests_reminder"), 44).At(160, 90).Size(720, 270).Align(0).Shrink(24);
    auto again = window.Switch().At(-420, -150);
    again->onChanged.Add(game, [game](bool) { game->SaveResetDailyPopUpChoice(); });
    game->resetDailyPopupToggle = again;
    window.Text(Words("dailyChests_reminder_off"), 38).At(110, -150).Size(860, 60).Align(0).Shrink(20);

    window.Button(Words("menu_battle"), Look::Secondary)
        .Hang(0.5f, 0)
        .At(-340, 44)
        .Size(360, 136)
        .OnClick(popUp, &PopUp::Close)
        .OnClick(match, &MainMenuController::PlayGameFromPopUp);
    window.Button(Words("dailyChests_next"), Look::Primary)
        .Hang(0.5f, 0)
        .At(200, 44)
        .Size(640, 136)
        .OnClick(Find<MenuDailyWinRewardsTracker>(controllers), &MenuDailyWinRewardsTracker::OnRefreshDailiesClicked)
        .OnClick(popUp, &PopUp::Close);
}
