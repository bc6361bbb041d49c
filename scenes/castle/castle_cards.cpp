#include "scenes/castle/castle_cards.h"

#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_particles.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/engineer_info_panel.h"
#include "home/workshop/works/new_engineer_panel.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "home/workshop/works/ui_engineer_panel.h"
#include "scenes/castle/castle_tags.h"
#include "scenes/kit/stat.h"
#include "scenes/kit/ticking_clock.h"
#include "scenes/kit/window.h"
#include "scenes/videos/video_button.h"

namespace {

constexpr int levels = 8;
constexpr Vec2 cardSize{900, 860};

// A sheet over the screen. Beside the card the castle can be seen; a tap there closes the card, and may open the next.
template <class Panel>
Ref<Panel> AddSheet(Ui canvas, const char* name) {
    auto sheet = canvas.Box(name).Fill();
    auto outside = sheet.Picture("ui/white").Fill().Colour(Color::Clear());
    auto panel = sheet.Add<Panel>();
    sheet.Add<CanvasGroup>();
    outside.As<::Button>()->onClick.Add(panel, [panel] {
        panel->ForceClose();
        // An engineer's row may hide some tags.
        if (!Pointer::TopmostAt(Input::Pointer())) CastleBuildingController::Instance()->TapCastle(Input::Pointer());
    });
    return panel;
}

template <class Panel>
Made<ImageView> AddCard(Ref<Panel> panel) {
    Ui sheet(panel->Object());
    auto zoom = sheet.Box("Castle").Fill();
    zoom->SetAnchors({0.15f, 0.05f}, {0.4f, 0.85f});
    panel->castleZoomPosition = zoom;
    auto card = sheet.Panel("Card").Hang(1, 0.5f).At(-70, -80).Size(cardSize.x, cardSize.y);
    card.template Add<PopInOnEnable>()->animationDuration = 0.25f;
    AddCross(card).OnClick(panel, &Panel::ForceClose);
    return card;
}

// A price with its picture, as one line in the middle of whatever it lies in.
Ref<Label> AddPrice(Ui parent, const char* icon, float x, float y, float width = 240) {
    auto pill = parent.Panel(icon, Look::Inset).At(x, y).Size(width, 84);
    pill.Picture(icon).Hang(0, 0.5f).At(-20, 2).Size(96, 96).Untouchable();
    return pill.Text("", 50).Fill(74, 4, 16, 4);
}

// Portrait, name, level, speed, and what can be taught.
template <class Owner>
void FillEngineerCard(Ui plate, EngineerCard& card, Ref<Owner> owner) {
    auto frame = plate.Panel("Portrait", Look::Common).Hang(0, 0.5f).At(22, 4).Size(170, 170).Untouchable();
    card.engineerBg = frame;
    card.engineerImage = frame.Picture("castle/engineer_bolt").Fill(10, 14, 10, 8).Untouchable();
    card.nameText = plate.Text("", 50).Hang(0, 0.5f).At(214, 64).Size(300, 64).Align(0).Shrink(22);
    card.levelText = plate.Text("", 38).Hang(0, 0.5f).At(214, 18).Size(300, 50).Align(0).Shrink(22);
    card.speedText =
        AddStat(plate.Box("Speed").Hang(0, 0.5f).At(210, -44).Size(310, 84), "icons/hammer", Words("castle_speed"));

    auto teach =
        plate.Button("", Look::Primary).Hang(1, 0.5f).At(-20, 2).Size(270, 156).OnClick(owner, &Owner::TriggerUpgrade);
    teach.Text(Words("castle_levelUp"), 40).Fill(14, 82, 14, 12).Shrink(22);
    teach.Picture("icons/gem").At(-56, -24).Size(66, 66).Untouchable();
    card.gemsToUpgradeText = teach.Text("", 46).At(36, -24).Size(130, 64);
    card.gemsLevelUpHolder = card.levelUpButton = teach.Object();
    auto best = plate.Panel("Best", Look::Legendary).Hang(1, 0.5f).At(-20, 2).Size(270, 130).Untouchable();
    best.Text(Words("castle_maxLevel"), 40).Fill(14, 14, 14, 8).Shrink(22);
    card.maxLevelHolder = best.Hidden().Object();
}

Ref<UIEngineerPanel> AddEngineer(Ui card, float y) {
    auto plate = card.Panel("Engineer", Look::TabOff).At(0, y).Size(820, 210).Untouchable();
    auto engineer = plate.Add<UIEngineerPanel>();
    FillEngineerCard(plate, engineer->card, engineer);
    return engineer;
}

// What is hidden makes room for the others.
void AddRow(Ui place, float spacing) {
    auto row = place.Add<LineLayout>();
    row->spacing = spacing;
    row->alignment = {0.5f, 0.5f};
}

void AddLevels(Ui place, BuildingPartInfoPanel& panel) {
    auto row = place.Box("Levels").Size(290, 150);
    const auto block = [&](float x, float size) {
        auto frame = row.Picture("ui/white").At(x, 0).Size(size + 12, size + 12).Colour(Palette::Ink).Untouchable();
        return frame.Picture("castle/wall_up_down_1").Size(size, size).Untouchable();
    };
    panel.currentCastleLevelIcon = block(-86, 92);
    row.Picture("icons/arrow_right").At(-8, 0).Size(56, 56).Untouchable();
    panel.nextCastleLevelIcon = block(80, 112);
    panel.castlePartLevelScreen = row.Object();
    for (int level = 1; level <= levels; ++level)
        panel.castleLevelIcons.push_back(Sprite::Find("castle/wall_up_down_" + std::to_string(level)));
}

Made<::Button> AddStart(Ui card, const char* words, const char* icon, Ref<BuildingPartInfoPanel> panel) {
    auto button = card.Button("", Look::Primary)
                      .Hang(0.5f, 0)
                      .At(0, 40)
                      .Size(520, 156)
                      .OnClick(panel, &BuildingPartInfoPanel::StartBuilding);
    // Who points at it from the left points at its edge.
    button->Get<UiRect>()->SetPivot({0.2f, 0});
    button->Get<UiRect>()->SetAnchoredPosition({-0.3f * 520, 40});
    button.Picture(icon).Hang(0, 0.5f).At(30, 8).Size(110, 110).Untouchable();
    button.Text(Words(words), 70).Fill(140, 20, 30, 8).Shrink(30);
    return button;
}

void AddInfo(Ui canvas) {
    auto panel = AddSheet<BuildingPartInfoPanel>(canvas, "BlockInfo");
    auto card = AddCard(panel);
    panel->titleText = card.Title("");
    panel->useText = card.Text("", 36).At(0, 288).Size(840, 52).Shrink(20);
    auto works = card.Box("Works").At(0, 182).Size(840, 160);
    AddRow(works, 30);
    AddLevels(works, *panel);
    auto time = works.Box("Time").Size(430, 150);
    panel->timeToBuildTitleText = time.Text("", 38).At(0, 44).Size(430, 56);
    panel->timeLeftText = time.Text("", 78).At(0, -22).Size(430, 100).Shrink(40);
    auto prices = card.Box("Prices").At(14, 66).Size(800, 96);
    AddRow(prices, 60);
    panel->woodPriceText = AddPrice(prices, "icons/wood", 0, 0);
    panel->coinsPriceText = AddPrice(prices, "icons/coin", 0, 0);
    panel->coinsGO = panel->coinsPriceText->Object()->Parent();

    panel->engineerScreen = AddEngineer(card, -106)->Object();
    auto nobody = card.Panel("Nobody", Look::TabOff).At(0, -106).Size(820, 210).Untouchable();
    nobody.Picture("icons/clock").Hang(0, 0.5f).At(50, 4).Size(120, 120).Untouchable();
    nobody.Text(Words("castle_noEngineer"), 48).Fill(190, 20, 40, 16);
    panel->noEngineerScreen = nobody.Hidden().Object();

    panel->cellMark = MakeTagMark();
    panel->buildButton = AddStart(card, "castle_build", "icons/hammer", panel);
    panel->upgradeButton = AddStart(card, "castle_upgrade", "icons/upgrade", panel);
    auto now = card.Button("", Look::Special)
                   .Hang(0.5f, 0)
                   .At(0, 40)
                   .Size(560, 156)
                   .OnClick(panel, &BuildingPartInfoPanel::InstantBuildWithGems);
    now.Text(Words("castle_instantBuild"), 52).Fill(30, 20, 250, 8).Shrink(26);
    panel->gemsPriceText = AddPrice(now, "icons/gem", 150, 8, 200);
    panel->gemsButtonGO = now.Hidden().Object();
    panel->Object()->SetActive(false);
}

void AddProgress(Ui canvas) {
    auto panel = AddSheet<TimedBuildingInProgressPanel>(canvas, "WorksInProgress");
    auto card = AddCard(panel);
    panel->titleText = card.Title("");
    // Where the works have been ordered, a second tap shall cost nothing.
    AddTickingClock(card, 150).At(-250, -312);
    panel->timeLeftText = card.Text("", 92).At(100, -312).Size(520, 130).Shrink(40).Ticking();
    panel->engineerPanel = AddEngineer(card, -106);

    auto now = card.Button("", Look::Special)
                   .Hang(0, 0)
                   .At(44, 487)
                   .Size(410, 186)
                   .OnClick(panel, &TimedBuildingInProgressPanel::InstantUnlockWithGems);
    panel->gemsButtonTitle = now.Text("", 44).Fill(20, 104, 20, 12).Shrink(24);
    panel->gemsText = AddPrice(now, "icons/gem", 12, -28, 220);
    auto video = AddVideoButton(card, VideoPlaces::Building, "castle_halveTime").Hang(1, 0).At(-44, 487).Size(376, 186);
    video->onRVSuccessWatch.Add(panel, &TimedBuildingInProgressPanel::Minus30Min);
    panel->rewardedButton = video.Object();

    auto saved = card.Box("TimeSaved").At(80, -312).Size(10, 10).Add<UiParticles>();
    saved->sprite = Sprite::Find("icons/clock");
    saved->count = 8;
    saved->life = {0.5f, 0.8f};
    panel->reducedTimeParticle = saved;
    panel->Object()->SetActive(false);
}

void AddEngineerInfo(Ui canvas) {
    auto panel = AddSheet<EngineerInfoPanel>(canvas, "EngineerInfo");
    auto place = Ui(panel->Object()).Box("Content").Hang(0, 0.5f).At(336, 0).Size(800, 220);
    panel->contentParent = place.Object();
    auto plate = place.Panel("Plate").Fill();
    plate.Add<PopInOnEnable>()->animationDuration = 0.25f;
    FillEngineerCard(plate, panel->card, panel);
    // There is no room for a cross: Escape finds its way out in a corner.
    auto corner = Ui(panel->Object()).Picture("ui/white").Hang(1, 0).Size(10, 10).Colour(Color::Clear());
    corner.As<::Button>().OnClick(panel, &EngineerInfoPanel::ForceClose).LeadsOut();
    panel->Object()->SetActive(false);
}

// After a battle.
void AddNewEngineer(Ui canvas) {
    auto dim = canvas.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.7f));
    auto panel = dim.Add<NewEngineerPanel>();
    auto plate = dim.Panel("NewEngineer").Size(760, 760);
    plate.Add<PopInOnEnable>();
    plate.Title(Words("castle_newEngineer"));
    auto frame = plate.Panel("Portrait", Look::Common).At(0, 10).Size(380, 380);
    panel->engineerBg = frame;
    panel->engineerIcon = frame.Picture("castle/engineer_bolt").Fill(24, 30, 24, 20);
    panel->engineerNameText = plate.Text("", 80).Hang(0.5f, 0).At(0, 50).Size(680, 110);
    dim.Hidden();
}

}  // namespace

Made<ImageView> AddBadge(Ui to, float x, float y) {
    auto badge = to.Panel("Badge", Look::Danger).Hang(1, 1).At(x, y).Size(64, 64).Untouchable();
    badge.Add<PopInOnEnable>()->animationDuration = 0.25f;
    return badge;
}

void AddCastleCards(Ui canvas) {
    AddEngineerInfo(canvas);
    AddInfo(canvas);
    AddProgress(canvas);
    AddNewEngineer(canvas);
}
