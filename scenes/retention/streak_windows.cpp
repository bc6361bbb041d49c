#include "engine/ui/layout.h"
#include "home/retention/streak/login_reward_item.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/retention/streak/login_streak_rewards_panel.h"
#include "scenes/kit/window.h"
#include "scenes/retention/hub_screens.h"
#include "ui/kit/icon.h"
#include "ui/motion/infinite_pulse.h"

using namespace HubPieces;

namespace {

void FillDay(Ui card, const Ref<LoginRewardItem>& item, float iconSize) {
    const auto plate = card.Panel("Plate", Look::Card).Fill().Untouchable();
    item->background = plate->Get<Tessaro::Background>();
    item->plainStyle = "card";
    item->glowingStyle = "glowing";
    auto icon = card.Box("Icon").At(0, 6).Size(iconSize, iconSize).Add<Tessaro::Icon>();
    icon->SetAspect(ImageView::Aspect::Whole);
    icon->catchesPointer = false;
    item->iconImage = icon;
    item->wildCard = card.Picture("icons/wildcard").At(0, 6).Size(iconSize, iconSize).Untouchable().Object();
    item->dayText = card.Text("", 40).Hang(0.5f, 1).At(0, -14).Size(200, 56).Shrink(20);
    item->highlightedDayText = card.Text("", 42).Hang(0.5f, 1).At(0, -14).Size(200, 56).Shrink(20);
    item->highlightedDayText->SetColor(Color::Hex(0xFFF2A0));
    item->amountText = card.Text("", 48).Hang(0.5f, 0).At(0, 20).Size(130, 64).Shrink(20);
    const auto mark = [&](const char* picture, Color colour = Color::White()) {
        return card.Picture(picture).Hang(1, 0).At(16, -14).Size(68, 68).Colour(colour).Untouchable().Object();
    };
    item->claimedImage = mark("icons/tick");
    item->unclaimedImage = mark("icons/close", Palette::Danger);
    item->frozenImage = mark("quests/snowflake");
    item->lockItem = mark("icons/lock");
}

Ref<SceneObject> MakeDay() {
    auto day = SceneObject::CreateTemplate("Day");
    day->Add<UiRect>()->SetSize({220, 300});
    FillDay(Ui(day), day->Add<LoginRewardItem>(), 140);
    return day;
}

// So many coins look like more than a few.
std::vector<std::shared_ptr<const Sprite>> RewardPictures() {
    std::vector<std::shared_ptr<const Sprite>> pictures;
    for (const char* name : {"coin_1", "coin_2", "coin_4", "wood_1", "wood_2", "wood_4", "gem_1", "gem_2", "gem_4"})
        pictures.push_back(Sprite::Find(std::string("currencies/") + name));
    pictures.push_back(Sprite::Find("icons/wildcard"));
    return pictures;
}

void AddCalendar(Ui canvas, const Ref<LoginStreakController>& streak) {
    auto [window, popUp] = AddPopUp(canvas, "Calendar", {1320, 800});
    streak->dailyLoginPopup = popUp;
    window.Title(Words("popups_dailyStreak_title"));
    auto flag = window.Panel("Streak", Look::Inset).Hang(0.5f, 1).At(0, -124).Size(480, 76).Untouchable();
    flag.Picture("quests/calendar").Hang(0, 0.5f).At(-22, 2).Size(92, 92).Untouchable();
    flag.Text(Words("popups_dailyStreak_streak"), 40).Fill(80, 0, 110, 0).Shrink(20);
    streak->dayText = flag.Text("1", 52).Hang(1, 0.5f).At(-14, 0).Size(90, 70).Colour(Palette::Coins);

    auto days = window.Box("Days").Hang(0, 0.5f).At(56, -6).Size(800, 360);
    auto row = days.Add<LineLayout>();
    row->spacing = 50;
    row->alignment = {0.5f, 0.5f};
    streak->gridParent = days.Object();
    streak->rewardItemsUIPrefab = MakeDay();
    // It grows on its day, and stays clear of the streak and of the button then.
    auto last = window.Box("LastDay").Hang(1, 0.5f).At(-58, -6).Size(280, 400);
    streak->specialRewardItem = last.Add<LoginRewardItem>();
    FillDay(last, streak->specialRewardItem, 230);
    // A unit has a white line around it already.
    streak->specialRewardItem->iconImage->Change([](auto& look) { look.enableOutline = false; });
    auto watch = last.IconButton("play", Look::Secondary).Hang(0, 0).At(-18, -18).Size(104, 104);
    watch.OnClick(streak, &LoginStreakController::PreviewFinalUnit);
    streak->previewButton = watch.Hidden().Object();

    auto claim = window.Button(Words("popups_dailyStreak_claim"), Look::Primary).Hang(0.5f, 0).At(0, 40);
    claim.Size(420, 130).OnClick<LoginStreakController, LoginStreakController>(streak,
                                                                               &LoginStreakController::ClaimReward);
    claim.Add<InfinitePulse>()->pulseScale = 1.05f;
    claim.LeadsOut();  // on a new day it is the only way
    streak->claimButton = claim.Object();
    streak->timeLeftText = window.Text("", 40).Hang(0, 0).At(46, 70).Size(370, 60).Align(0).Shrink(22);
}

void AddFreeze(Ui canvas, const Ref<LoginStreakController>& streak) {
    auto freeze = streak->Object()->Add<LoginStreakFreezeController>();
    auto [window, popUp] = AddPopUp(canvas, "SaveStreak", {1080, 860});
    freeze->saveYourStreakPopup = popUp;
    window.Title(Words("popups_saveStreak_title"));
    freeze->descriptionUpperText = window.Text("", 40).Hang(0.5f, 1).At(0, -122).Size(960, 110).Shrink(20);
    auto card = window.Panel("Reward", Look::Legendary).At(0, -8).Size(320, 316).Untouchable();
    freeze->dayAmountText = card.Text("", 44).Hang(0.5f, 1).At(0, -12).Size(280, 60);
    auto icon = card.Picture("icons/gift").At(0, -30).Size(220, 220).Untouchable();  // a unit stands on the edge
    icon->SetAspect(ImageView::Aspect::Whole);
    freeze->currentItemIcon = icon;
    freeze->wildCard = card.Picture("icons/wildcard").Size(190, 190).Untouchable().Object();
    freeze->currentItemAmountText = card.Text("", 50).Hang(0.5f, 0).At(0, 20).Size(280, 66);
    card.Picture("quests/snowflake").Hang(1, 1).At(50, 40).Size(130, 130).Untouchable();
    freeze->timeLeftText = window.Text("", 42).Hang(0.5f, 0).At(0, 196).Size(940, 60).Shrink(20).Ticking();

    auto pay = window.Button("", Look::Price).Hang(0.5f, 0).At(220, 44).Size(400, 136);
    pay.Picture("icons/gem").Hang(0, 0.5f).At(40, 6).Size(96, 96).Untouchable();
    freeze->gemCostText = pay.Text("", 58).Fill(130, 18, 40, 6);
    pay.OnClick(freeze, &LoginStreakFreezeController::OnFreezeWithGemsClicked);
    window.Button(Words("popups_saveStreak_reset"), Look::Off)
        .Hang(0.5f, 0)
        .At(-220, 44)
        .Size(400, 136)
        .OnClick(freeze, &LoginStreakFreezeController::OnResetClicked);
}

void AddReward(Ui canvas) {
    auto screen = canvas.Box("StreakReward").Fill();
    auto panel = screen.Add<LoginStreakRewardsPanel>();
    panel->canvasGroup = screen.Add<CanvasGroup>();
    screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.92f));
    auto rays = screen.Picture("battle/rays").Size(1500, 1500).Colour(Palette::Coins.WithAlpha(0.3f)).Untouchable();
    rays.Spin(20);
    screen.Text(Words("streak_reward_title"), 84).At(0, 340).Size(1400, 120);
    auto icon = screen.Picture("icons/gift").At(0, 20).Size(360, 360).Untouchable();
    icon->SetAspect(ImageView::Aspect::Whole);
    icon.Add<InfinitePulse>()->pulseScale = 1.06f;
    panel->icon = icon;
    panel->amountText = screen.Text("", 110).At(0, -240).Size(900, 150);
    screen.Text(Words("generic_tapToContinue"), 48).Hang(0.5f, 0).At(0, 60).Size(900, 70);
    auto sheet = screen.Picture("ui/white").Fill().Colour(Color::Clear());
    sheet.As<::Button>().OnClick(panel, &LoginStreakRewardsPanel::ClosePanel);
    panel->pressDetector = sheet.Object();
    sheet.LeadsOut();
}

}  // namespace

void AddStreakWindows(Ui windows, Ref<SceneObject> controllers) {
    auto streak = controllers->GetInChildren<LoginStreakController>(SceneObject::Inactive::Included);
    if (!streak) return;
    streak->rewardsIcons = RewardPictures();
    AddCalendar(windows, streak);
    AddFreeze(windows, streak);
    AddReward(windows);
}
