#include "home/match/finding_match_panel.h"
#include "home/match/main_menu_controller.h"
#include "player/career/profile_icon.h"
#include "scenes/battle/pieces.h"
#include "scenes/battle/screens.h"
#include "scenes/kit/find.h"
#include "ui/motion/infinite_rotate_image.h"
#include "ui/motion/pop_in_on_enable.h"
#include "ui/motion/searching_text_changer.h"

using namespace BattlePieces;

namespace {

constexpr float cardX = 520;

Ref<FMPlayerInfoCard> AddPlayerCard(Ui screen, float x, Look look) {
    auto card = screen.Panel("Player", look).At(x, 90).Size(760, 440);
    auto info = card.Add<FMPlayerInfoCard>();
    auto frame = card.Panel("Portrait", Look::Card).Hang(0, 0.5f).At(46, 6).Size(270, 270);
    auto icon = frame.Picture("battle/soldier").Fill(24, 30, 24, 20);
    info->profileIcon = frame.Add<ProfileIcon>();
    info->profileIcon->icon = icon;
    info->usernameField = card.Text("", 60).Hang(0, 0.5f).At(360, 84).Size(366, 90).Shrink(28).Align(0);
    info->rankImage = card.Picture("icons/star").Hang(0, 0.5f).At(240, -92).Size(120, 120);
    info->rankNameField = card.Text("", 40).Hang(0, 0.5f).At(360, -120).Size(360, 56).Shrink(24).Align(0);
    auto pill = card.Panel("Trophies", Look::Inset).Hang(0, 0.5f).At(380, -24).Size(250, 76);
    pill.Picture("icons/trophy").Hang(0, 0.5f).At(-22, 2).Size(88, 88);
    info->trophiesField = pill.Text("0", 46).Fill(66, 2, 20, 0);
    card.Add<PopInOnEnable>()->animationDuration = 0.3f;
    return info;
}

Ref<SceneObject> AddSearchingCard(Ui screen) {
    auto card = screen.Panel("Searching", Look::Inset).At(cardX, 90).Size(760, 440);
    auto glass = card.Picture("battle/search").At(0, 50).Size(220, 220);
    auto sway = glass.Add<InfiniteRotateImage>();
    sway->rotationMode = InfiniteRotateImage::RotationMode::Swing;
    sway->rotationAngle = 14;
    sway->rotationDuration = 0.7f;
    card.Text("", 60).Hang(0.5f, 0).At(0, 44).Size(640, 84).Add<SearchingTextChanger>();
    return card.Object();
}

// Below their player's card, and no wider, however many they are.
Ref<UnitGrid> AddUnits(Ui screen, float x) {
    Ref<UnitGrid> units;
    UnitRow(screen, 7, 160, 0.5f, units).Hang(0.5f, 0.5f).At(x, -230).Size(720, 160);
    units->popsWithSound = true;
    units->centredStep = 180;
    return units;
}

}  // namespace

void AddSearchScreen(Ui layer, Ref<SceneObject> controllers) {
    auto menu = Find<MainMenuController>(controllers);
    auto screen = layer.Box("FindingMatch").Fill();
    auto panel = screen.Add<FindingMatchPanel>();
    screen.Add<CanvasGroup>();
    screen.Picture("screens/key").Fill()->SetAspect(ImageView::Aspect::Cover);
    screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.72f));

    panel->playerInfoCard = AddPlayerCard(screen, -cardX, Look::Secondary);
    panel->opponentInfoCard = AddPlayerCard(screen, cardX, Look::Danger);
    panel->searchingCard = AddSearchingCard(screen);
    panel->playerUnitsHandler = AddUnits(screen, -cardX);
    panel->opponentUnitsHandler = AddUnits(screen, cardX);

    auto versus = screen.Panel("Versus", Look::TabOn).At(0, 90).Size(190, 190);
    versus.Picture("icons/sword").At(0, 8).Size(170, 170).Colour(Color::White().WithAlpha(0.35f));
    versus.Text(Words("match_versus"), 96).Fill(10, 20, 10, 6);

    auto cancel = screen.Button(Words("generic_cancel"), Look::Danger).Hang(0.5f, 0).At(0, 60);
    cancel.OnClick(menu, &MainMenuController::CancelSearch).LeadsOut();
    panel->cancelButtonGO = cancel.Object();
    auto found = screen.Picture("ui/ribbon").Hang(0.5f, 0).At(0, 40).Size(860, 170);
    found->SetMode(ImageView::Mode::Sliced);
    found.Text(Words("match_found"), 64).Fill(130, 50, 130, 14).Shrink(30);
    found.Add<PopInOnEnable>();
    panel->matchStartInfoGO = found.Object();
}
