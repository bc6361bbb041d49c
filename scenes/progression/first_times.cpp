#include "home/match/main_menu_controller.h"
#include "home/progression/arenas/menu_rank_handler.h"
#include "home/progression/arenas/rank_screen.h"
#include "home/progression/arenas/rank_up_panel.h"
#include "home/progression/cards/simple_reward_items.h"
#include "home/progression/cards/wild_cards_onboarding_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/utilities/new_utility_panel.h"
#include "scenes/kit/find.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "ui/motion/infinite_pulse.h"

using namespace ProgressionPieces;

namespace {

Ref<SceneObject> AddTapHint(Ui sheet) {
    return sheet.Text(Words("generic_tapToContinue"), 50).Hang(0.5f, 0).At(0, 40).Size(1000, 70).Hidden().Object();
}

Ref<SimpleMenuUtilityItem> AddUtilityPicture(Ui holder) {
    auto place = holder.Box("Picture").Fill(50, 60, 50, 44);
    auto item = place.Add<SimpleMenuUtilityItem>();
    auto picture = place.Picture("items/cannon").Fill().Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    item->utilityImage = picture;
    return item;
}

// A present in its own frame.
Ref<Label> AddGift(Ui card, const char* picture, float y, Ref<UiRect>& place) {
    auto frame = card.Panel("Gift", Look::Legendary).At(250, y).Size(380, 176).Untouchable();
    auto image = frame.Picture(picture).Hang(0, 0.5f).At(22, 6).Size(132, 132).Untouchable();
    image->SetAspect(ImageView::Aspect::Whole);
    place = image->Get<UiRect>();
    return frame.Text("", 76).Fill(160, 20, 20, 8).Shrink(36);
}

}  // namespace

// Below the player's name: the rank, and how far it is to the next.
void AddRankBadge(Ref<MenuPanel> menu, const Ref<SceneObject>& controllers) {
    auto badge = Find<MainMenuController>(controllers)->Object()->Add<MenuRankHandler>();
    menu->nameField->Change([](TextFormat& f) { f.size = 44; });
    auto name = menu->nameField->Get<UiRect>();
    name->SetSize({380, 60});
    name->SetAnchoredPosition({156, 36});
    auto bar = Ui(menu->nameField->Object()->Parent()).Bar().Hang(0, 0.5f).At(186, -28).Size(350, 50);
    badge->progressFill = bar;
    badge->rankNameField = bar.Text("", 32).Fill(56, 0, 100, 3).Align(0).Shrink(15);
    badge->trophiesField = bar.Text("", 32).Fill(250, 0, 12, 3).Align(1).Shrink(15);
    badge->rankPicture = bar.Picture("ranks/recruit").Hang(0, 0.5f).At(-32, 0).Size(78, 78).Untouchable();
}

void AddRankUp(Ui layer) {
    auto sheet = layer.Box("RankUp").Fill();
    auto panel = sheet.Add<RankUpPanel>();
    sheet.Add<CanvasGroup>();
    AddLight(sheet, Words("rankUp_title")).OnClick(panel, &RankUpPanel::ForceClose);
    panel->confetti = AddConfetti(sheet);
    panel->rankPicture = sheet.Picture("ranks/recruit").At(0, 30).Size(460, 460).Untouchable();
    panel->rankNameField = AddRevealedName(sheet);
    panel->tapToContinue = AddTapHint(sheet);
}

void AddRankScreen(Ui layer) {
    auto place = layer.Box("RankChange").Fill();
    auto screen = place.Add<RankScreen>();
    auto sheet = place.Box("Sheet").Fill();
    AddLight(sheet, Words("rankUp_title")).OnClick(screen, &RankScreen::CloseRankUp);
    auto picture = sheet.Picture("ranks/recruit").At(0, 60).Size(440, 440).Untouchable();
    picture.Add<RankUpAnimEvent>();
    screen->rankUpIconImg = picture;
    screen->rankUpNameText = sheet.Text("", 84).At(0, -240).Size(1400, 120).Colour(Palette::Coins);
    auto bar = sheet.Bar().At(0, -380).Size(760, 72);
    screen->rankFill = bar;
    screen->rankInfoText = bar.Text("", 44).Fill(80, 0, 200, 3).Align(0).Shrink(20);
    screen->menuRankTrophiesText = bar.Text("", 44).Fill(560, 0, 20, 3).Align(1).Shrink(20);
    screen->rankIcon = bar.Picture("ranks/recruit").Hang(0, 0.5f).At(-50, 0).Size(110, 110).Untouchable();
    screen->rankUpScreen = sheet.Hidden().Object();
}

void AddNewUtility(Ui layer, Ref<MenuPanel> menu) {
    auto sheet = layer.Box("NewUtility").Fill();
    auto panel = sheet.Add<NewUtilityPanel>();
    sheet.Add<CanvasGroup>();
    AddLight(sheet, "", &panel->titleField).OnClick(panel, &NewUtilityPanel::Continue);
    auto holder = sheet.Box("Holder").Fill();
    auto frame = holder.Panel("Frame", Look::Rare).At(0, 20).Size(520, 470).Untouchable();
    frame.Add<PopInOnEnable>();
    panel->helperRewardItem = AddUtilityPicture(frame);
    panel->wheelRewardItem = AddUtilityPicture(frame);
    panel->utilityNameField = AddRevealedName(holder);
    panel->holder = holder.Hidden().Object();
    panel->tapToContinue = AddTapHint(sheet);

    menu->utilitiesLock = Ui(menu->utilitiesButton).Picture("icons/lock").At(0, 14).Size(84, 84).Untouchable().Object();
}

void AddWildCardsGift(Ui layer) {
    auto sheet = layer.Box("WildCardsGift").Fill();
    sheet.Dim(0.62f);
    auto panel = sheet.Add<WildCardsOnboardingPanel>();
    sheet.Add<CanvasGroup>();
    auto card = sheet.Panel("Card").At(0, -30).Size(1160, 860);
    card.Add<PopInOnEnable>()->animationDuration = 0.25f;
    card.Title(Words("wildCards_title"));
    card.Text(Words("wildCards_words"), 44).At(0, 238).Size(1040, 110).Shrink(26);

    auto place = card.Box("Unit").At(-270, -30).Size(cardSize.x, cardSize.y);
    place->Place().SetLocalScale(Vec3::One() * 1.4f);
    panel->futureMenuUnitItem = FillUnitCard(place.Box("Card").Fill());
    panel->coinGiftAmount = AddGift(card, "currencies/coin_2", 74, panel->coinsImageRect);
    panel->wildCardsGiftAmount = AddGift(card, "icons/wildcard", -122, panel->wildCardsImageRect);
    card.Button(Words("popups_dailyStreak_claim"), Look::Primary)
        .Hang(0.5f, 0)
        .At(0, 40)
        .Size(480, 150)
        .OnClick(panel, &WildCardsOnboardingPanel::ClaimGift)
        .Add<InfinitePulse>()
        ->pulseScale = 1.04f;
}
