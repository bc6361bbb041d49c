/*
 * Puts together what the player sees while building: tags, room marks and a lesson in the world,
 * and tabs, engineer rows, an offer and flying wood on the canvas. AddCastleScreen finds the
 * controllers first and passes them to the helpers, which create objects and store them in the
 * controllers' fields. Most of these start hidden and are left for the controllers to show. The
 * castle maker and the engineers' data must be in place beforehand, since they are read here at
 * once.
 */
#include "scenes/castle/castle_screen.h"

#include "engine/draw/renderers.h"
#include "engine/ui/ui_particles.h"
#include "field/castle/bounds_maker.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "home/match/main_menu_controller.h"
#include "home/store/offers/iap_offers_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/ui_engineer_item.h"
#include "home/workshop/works/ui_engineers_handler.h"
#include "scenes/castle/castle_cards.h"
#include "scenes/castle/castle_tags.h"
#include "scenes/kit/find.h"
#include "scenes/kit/helper_row.h"
#include "scenes/menu/layers.h"
#include "ui/button.h"

namespace {

constexpr int mostRooms = 24;
constexpr float machineryDepth = -3.9f;  // just above the ground
// The lesson lies above the free room marks, 80 against 40, and its hand one step above its line.
constexpr int inFrontOfUnits = 40, tutorialOrder = 80;

// In the world.

void AddTags(CastleBuildingController& editor) {
    editor.indicatorParent = SceneObject::Create("Castle tags");
    editor.addBlockIndicator = MakeAddTag();
    editor.upgradeBlockIndicator = MakeUpgradeTag();
    auto frame = editor.Object()->Add<BoundsMaker>();
    auto machinery = SceneObject::Create("Machinery below the castle");
    // An empty point at y = -3.9 that gives the frame a lower root next to blocks and tags. It has
    // no tie to the castle, so driving or swaying does not move it.
    SceneObject::Create("Lower edge", machinery)->transform.SetPosition({0, machineryDepth, 0});
    frame->roots = {editor.castleMaker->holder, editor.indicatorParent, machinery};
    frame->existingBox = SceneObject::Create("Castle and tags");
    frame->padding = 0.55f;
}

void AddRoomMarks(const Ref<SceneObject>& editor) {
    // The marks are made up front as a pool of hidden children of the editor, so showing free
    // rooms needs no new objects.
    for (int i = 0; i < mostRooms; ++i) {
        auto mark = SceneObject::Create("Free room", editor);
        auto picture = SceneObject::Create("Picture", mark)->Add<SpriteRenderer>();
        picture->SetSprite(Sprite::Find("castle/room_free"));
        picture->order = inFrontOfUnits;
        // The scale sits on the picture, not on the mark, so whoever places the mark can work with
        // a plain scale of 1.
        picture->Place().SetLocalScale(Vec3::One() * 0.85f);
        mark->SetActive(false);
    }
}

void AddMoveLesson(CastleBuildingController& editor, Ui canvas) {
    auto lesson = SceneObject::Create("How to move units");
    auto hand = SceneObject::Create("Hand", lesson)->Add<SpriteRenderer>();
    hand->SetSprite(Sprite::Find("battle/pointer"));
    hand->order = tutorialOrder + 1;
    hand->Place().SetLocalScale(Vec3::One() * 0.7f);
    auto line = SceneObject::Create("Line", lesson)->Add<LineRenderer>();
    line->width = 0.1f;
    line->order = tutorialOrder;
    // The line runs from faint to solid, which shows the direction of the move.
    line->colors = Gradient(Palette::Paper.WithAlpha(0.3f), Palette::Paper);
    lesson->SetActive(false);
    editor.tutorialHolder = lesson;
    editor.tutorialPointer = hand->Object();
    editor.tutorialLine = line;

    // The castle itself stays bright.
    const auto dim = [&](const char* name, Vec2 low, Vec2 high) {
        // Untouchable, so that taps pass through the shade to what lies under it.
        auto shade = canvas.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.55f)).Untouchable();
        shade.Object()->name = name;
        shade.Lift(Sheet::HalfDark);
        // Anchors are shares of the canvas: from {0.42, 0} to {1, 1} the shade covers the right 58
        // percent over the full height and leaves the left 42 percent clear.
        shade->Get<UiRect>()->SetAnchors(low, high);
        auto group = shade.Add<CanvasGroup>();
        // The shade is both transparent and switched off. To show it, the object must be activated
        // and the opacity raised.
        group->opacity = 0;
        return shade.Hidden().Object();
    };
    editor.tutorialDim = dim("LessonDim", {0.42f, 0}, {1, 1});
}

// On the screen.

// One of the two that change places when the tab is chosen.
Ref<::Button> AddTab(Ui tabs, const char* words, const char* icon, float x, bool isChosen) {
    // The button's own text stays empty because icon and words are placed separately. The chosen
    // form is larger and sits 10 higher, 400 by 146 against 370 by 126, so it stands out at the
    // same x.
    auto tab = tabs.Button("", isChosen ? Look::TabOn : Look::TabOff)
                   .Hang(0.5f, 0)
                   .At(x, isChosen ? 34 : 24)
                   .Size(isChosen ? 400 : 370, isChosen ? 146 : 126);
    tab.Picture(icon).Hang(0, 0.5f).At(24, 8).Size(96, 96).Untouchable();
    tab.Text(Words(words), 56).Fill(122, 16, 22, 6).Shrink(26);
    return tab;
}

void AddTabs(Ui screen, CastlePanel& panel, Ref<CastleBuildingController> editor, MainMenuController& menu) {
    auto tabs = screen.Box("Tabs").Fill();
    panel.tabs = tabs.Add<CanvasGroup>();
    menu.castleBuilderButtons = tabs.Object();
    const auto build = [&](bool isChosen) { return AddTab(tabs, "castle_build", "icons/hammer", -205, isChosen); };
    const auto upgrade = [&](bool isChosen) { return AddTab(tabs, "castle_upgrade", "icons/upgrade", 205, isChosen); };
    // Index 0 is building and index 1 upgrading in both arrays. The two forms of a tab share a
    // place, so one of them has to be hidden whenever the other is shown.
    editor->builderUpgradeGODisabled = {build(false), upgrade(false)};
    editor->builderUpgradeGO = {build(true), upgrade(true)};
    // Only the forms that are not chosen get a click handler; a tap on the open tab does nothing.
    Made<::Button>(editor->builderUpgradeGODisabled[0]).OnClick(editor, &CastleBuildingController::OpenCastleBuilder);
    Made<::Button>(editor->builderUpgradeGODisabled[1])
        .OnClick(editor, &CastleBuildingController::OpenCastleUpgradingScreen);
    // The badge hangs on the unchosen form and so vanishes with it when its tab is opened. It
    // shows a "!" in place of a number.
    const auto mark = [](const Ref<::Button>& tab) {
        auto badge = AddBadge(Ui(tab->Object()), 14, 14);
        badge.Text("!", 46).Fill(0, 6, 0, 0);
        return badge.Hidden().Object();
    };
    editor->buildingAlert = mark(editor->builderUpgradeGODisabled[0]);
    editor->upgradeAlert = mark(editor->builderUpgradeGODisabled[1]);

    const auto look = [&](const char* icon) {
        return tabs.IconButton(icon, Look::Secondary)
            .Hang(1, 0)
            .At(-44, 34)
            .Size(170, 170)
            .OnClick(editor, &CastleBuildingController::TriggerInterior)
            .Object();
    };
    // Two buttons in the same place with the same handler, which toggles the view. The first is
    // switched off below, so the screen starts with the "inside" icon.
    editor->insideOutsideBtns = {look("castle"), look("inside")};
    // The icon is taken by position as the first child; if IconButton put something else first,
    // the wrong object would be resized.
    for (const auto& button : editor->insideOutsideBtns) button->Child(0)->Get<UiRect>()->SetSize({124, 124});
    editor->insideOutsideBtns[0]->SetActive(false);
    // Hidden as a whole; the menu and the panel hold it through the fields set above.
    tabs.Hidden();
}

Ref<SceneObject> AddEngineerRow(Ui list, float y) {
    auto row = list.Panel("Engineer", Look::TabOff).Hang(0, 0.5f).At(30, y).Size(270, 150);
    auto item = row.Add<UIEngineerItem>();
    row.As<Tessaro::Button>().OnClick(item, &UIEngineerItem::OpenEngineerInfo);

    // The item's fields are handed over by position, so the order of this list must match what
    // FillHelperRow expects.
    FillHelperRow(
        row, {.picture = "castle/engineer_bolt", .inset = 14, .face = 116, .words = 138, .letters = 38},
        {item->engineerBg, item->engineerImage, item->unavaiableEngineerImage, item->avaiableHolder,
         item->unavaiableHolder, item->infoIcon, item->unlockAtArena, item->levelText, item->unlockAtArenaText});
    auto time = row.Panel("Time", Look::Inset).Hang(1, 0.5f).At(-8, -30).Size(136, 58).Untouchable();
    item->timeLeftField = time.Text("", 36).Fill(6, 0, 6, 2).Shrink(18);
    // The time box starts hidden, but its label is already stored, so the text can be set before
    // the box is shown.
    item->timeHolder = time.Hidden().Object();
    return row.Object();
}

void AddEngineerRows(Ui screen, CastlePanel& panel, EngineersController& engineers) {
    auto list = screen.Box("Engineers").Fill();
    panel.engineersHandler = list.Add<UIEngineersHandler>();
    // Rows go downwards from the middle of the left edge: 300, 135, -30 and so on. A step of 165
    // with a height of 150 leaves a gap of 15.
    float y = 300;
    // One row for each entry of engineersData, in the same order, so an index fits both lists.
    // With no data there are no rows.
    for (size_t i = 0; i < engineers.engineersData.size(); ++i, y -= 165)
        engineers.engineerUIElements.push_back(AddEngineerRow(list, y));
}

void AddOffer(Ui screen, Ref<CastlePanel> panel) {
    auto button = screen.Button("", Look::Price).Hang(1, 0).At(-44, 230).Size(330, 140);
    button.Picture("icons/wood").Hang(0, 0.5f).At(10, 6).Size(110, 110).Untouchable();
    button.Text(Words("castle_outOfResources"), 40).Fill(116, 16, 14, 6).Shrink(22);
    // Hidden until wood runs short; a tap goes to the panel, which therefore has to exist first.
    panel->popUpOutOfResources = button.OnClick(panel, &CastlePanel::OpenOffer).Hidden().Object();
}

void AddWoodFlight(Ui screen, CastlePanel& panel) {
    auto flight = screen.Box("SpentWood").Size(10, 10).Add<UiParticles>();
    flight->sprite = Sprite::Find("icons/wood");
    flight->count = 9;
    flight->duration = 0.25f;
    flight->life = {0.45f, 0.7f};
    flight->burst = {20, 80};
    panel.spentWood = flight;
    // Start and target of the flight are only given a size here, not a place.
    panel.spentWoodTarget = screen.Box("SpentHere").Size(10, 10);
}

}  // namespace

// Expects the castle maker to be set on the editor and the engineers to be loaded, as AddCastles
// does; otherwise the lines below would follow an empty reference or the rows would be missing.
void AddCastleScreen(Ref<SceneObject> controllers) {
    auto editor = Find<CastleBuildingController>(controllers);
    auto engineers = Find<EngineersController>(controllers);
    auto menu = Find<MainMenuController>(controllers);
    // The manager is fetched from the maker's object, which works because AddCastle puts both
    // components on the same one.
    engineers->castleManager = editor->castleMaker->Get<CastleManager>();
    engineers->castleHolder = editor->castleMaker->holder;
    AddTags(*editor);
    AddRoomMarks(editor->Object());

    const auto layer = On(controllers, MenuLayer::Castle);
    auto screen = layer.Box("CastleScreen").Fill();
    auto panel = screen.Add<CastlePanel>();
    // This group covers tabs, engineers and offer. The shade of the lesson and the cards hang on
    // the layer itself and do not fade with it.
    screen.Add<CanvasGroup>();
    panel->IAPOffersController = Find<IAP_OffersController>(controllers);
    AddMoveLesson(*editor, layer);
    AddEngineerRows(screen, *panel, *engineers);
    AddTabs(screen, *panel, editor, *menu);
    AddOffer(screen, panel);
    AddWoodFlight(screen, *panel);
    AddCastleCards(layer);
}
