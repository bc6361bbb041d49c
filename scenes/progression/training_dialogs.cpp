/*
 * Builds three dialogs: the offers for levelling up a unit, the training while it runs, and the
 * facts about one trainer. AddOption makes an empty UnitUpgradeOption and passes it through
 * helpers that each fill some of its fields; the dialog then joins buttons to the methods of its
 * panel. AddNeeds has to run before AddPayment, which uses an object that it makes. Many parts
 * share one place as alternatives, and the panels choose among them later.
 */
#include "engine/ui/layout.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/training/trainer_info_panel.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "scenes/kit/ticking_clock.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "scenes/videos/video_button.h"
#include "ui/motion/disabled_button_click_catcher.h"

using namespace ProgressionPieces;

namespace {

// "Lv 3 -> Lv 4"
void AddLevels(Ui parent, float y, float size, Ref<Label>& now, Ref<Label>& next) {
    // Everything follows the size of the letters. With 46, this label is 184 wide and centred at
    // -138, so it ends 46 left of the middle, and the next level starts 46 right of it. The arrow
    // between them is about 55 wide.
    now = parent.Text("", size).At(-size * 3, y).Size(size * 4, size * 1.4f);
    parent.Picture("icons/arrow_right").At(0, y).Size(size * 1.2f, size * 1.2f).Untouchable();
    next = parent.Text("", size * 1.15f).At(size * 3, y).Size(size * 4, size * 1.5f);
    next->SetColor(Palette::Coins);
}

// How long it takes, or what it takes.
void AddNeeds(Ui plate, UnitUpgradeOption& option) {
    auto row = plate.Box("Needs").At(0, 24).Size(540, 80);
    const auto lay = [](Ui group) {
        auto line = group.Add<LineLayout>();
        line->spacing = 34;
        line->alignment = {0.5f, 0.5f};
        return line;
    };
    lay(row);
    option.upgradeTimeField = AddAmount(row, "icons/clock", {}, 220);
    // The holder is the pill around the label, so switching it off takes the icon along.
    option.timeHolder = option.upgradeTimeField->Object()->Parent();
    auto needed = row.Box("Needed").Size(500, 80);
    // Makes the inner group as wide as what it holds, 170 + 34 + 110 = 314 with both prices, in
    // place of the 500 given above, so that the outer line can centre it.
    lay(needed)->fitsWidth = true;
    option.rnCoinsCostField = AddAmount(needed, "icons/coin", {}, 170);
    option.rnWildCardsCostField = AddAmount(needed, "icons/wildcard", {}, 110);
    option.rnWildCardsHolder = option.rnWildCardsCostField->Object()->Parent();
    option.resourcesNeededHolder = needed.Object();
}

// The object to shake is stored right away, so it must already be built when this is called.
Ref<DisabledButtonClickCatcher> ShakeWhenRefused(Ui button, Ref<SceneObject> missing) {
    auto catcher = button.Add<DisabledButtonClickCatcher>();
    catcher->entries = {{missing, Tessaro::ButtonFeedback::AnimationType::Shake}};
    catcher->currentData.force = 5;  // degrees
    return catcher;
}

// Coins and wild cards, or gems at once. A button that refuses shakes what is missing.
void AddPayment(Ui plate, UnitUpgradeOption& option, const char* title, Ref<SceneObject> pieces) {
    // This button and the one for gems have the same place and size, so just one of them should be
    // visible. Of the height of 184, the margins of 104 and 10 leave 70 for the title, above the
    // prices.
    auto pay = plate.Button("", Look::Primary).Hang(0.5f, 0).At(0, 26).Size(500, 184);
    pay.Text(Words(title), 48).Fill(20, 104, 20, 10).Shrink(24);
    auto price = pay.Box("Price").At(10, -30).Size(480, 72);
    auto line = price.Add<LineLayout>();
    line->spacing = 36;
    line->alignment = {0.5f, 0.5f};
    option.upgradeCoinsCostField = AddAmount(price, "icons/coin", {}, 230);
    option.upgradeWildCardsCostField = AddAmount(price, "icons/wildcard", {}, 150);
    option.upgradeWildCardsHolder = option.upgradeWildCardsCostField->Object()->Parent();
    option.upgradeButton = pay;
    option.normalUpgradeDBCC = ShakeWhenRefused(pay, pieces);

    auto gems = plate.Button("", Look::Special).Hang(0.5f, 0).At(0, 26).Size(500, 184);
    gems.Text(Words("castle_instantUpgrade"), 48).Fill(20, 104, 20, 10).Shrink(24);
    option.upgradeGemsCostField = AddAmount(gems, "icons/gem", {0, -30}, 230);
    option.upgradeWithGemsButton = gems;
    // Takes the holder that AddNeeds has stored in the option. Called before AddNeeds, this would
    // keep an empty reference and have nothing to shake.
    option.gemsUpgradeDBCC = ShakeWhenRefused(gems, option.resourcesNeededHolder);
}

// The title is a key for Words: it gives the text on the payment button and also names the box.
Ref<UnitUpgradeOption> AddOption(Ui row, const char* title) {
    auto place = row.Box(title).Size(560, 480);
    // The option sits on the outer box and not on the plate, which lets AddLevelUp reach that box
    // through the component and add a video button to it.
    auto option = place.Add<UnitUpgradeOption>();
    auto plate = place.Panel("Plate", Look::TabOff).Fill().Untouchable();
    AddLevels(plate, 182, 46, option->currentLevelField, option->nextLevelField);
    auto bar = plate.Box("Pieces").At(0, 108).Size(400, 62);
    option->piecesSlider = AddPiecesBar(bar, {400, 62}, option->piecesField);
    auto arrow = plate.Picture("icons/upgrade").Hang(1, 1).At(16, 16).Size(84, 84).Untouchable();
    option->upgradeArrow = arrow.Object();
    AddNeeds(plate, *option);
    // Passes on the box around the bar, so a refused payment shakes the bar together with its
    // amount and wild card.
    AddPayment(plate, *option, title, bar.Object());
    return option;
}

void AddLevelUp(Ui layer) {
    auto [card, panel] = AddDialog<UnitLevelUpPanel>(layer, "LevelUp", {1240, 860});
    card.At(0, -50);  // below the currencies
    card.Title(Words("castle_levelUp"));
    panel->uiTrainerPanel = AddTrainer(card, {0, 208});
    // Has the place and size of the trainer's panel above, to stand in for it when no trainer is
    // free.
    auto nobody = card.Panel("Nobody", Look::TabOff).At(0, 208).Size(820, 190).Untouchable();
    nobody.Picture("icons/clock").Hang(0, 0.5f).At(50, 4).Size(120, 120).Untouchable();
    nobody.Text(Words("units_noTrainer"), 46).Fill(190, 20, 40, 16).Shrink(24);
    panel->noTrainerAvailableGO = nobody.Hidden().Object();
    // The row has room for two places: 560 + 32 + 560 = 1152 of 1180. All three would take 1744,
    // so one of the two options or the way to more pieces has to be switched off for the rest to
    // fit.
    auto offers = card.Box("Offers").At(0, -142).Size(1180, 480);
    auto row = offers.Add<LineLayout>();
    row->spacing = 32;
    row->alignment = {0.5f, 0.5f};
    panel->normalUpgradeOption = AddOption(offers, "units_oneLevel");
    panel->maxUpgradeOption = AddOption(offers, "units_manyLevels");
    auto place = offers.Box("Chests").Size(560, 480);
    auto chests = place.Panel("Plate", Look::TabOff).Fill().Untouchable();
    chests.Picture("chests/silver_closed").At(0, 70).Size(250, 250).Untouchable()->SetAspect(ImageView::Aspect::Whole);
    chests.Text(Words("units_morePieces"), 46).Hang(0.5f, 0).At(0, 40).Size(500, 130).Shrink(24);
    panel->wayToPieces = place.Object();
    // AddOption builds both options alike, so this flag is what tells them apart. The other one
    // keeps the default.
    panel->maxUpgradeOption->isForOneLevel = false;
    // The option stores a plain reference to its button; wrapping it in Made again gives back the
    // OnClick call.
    Made<::Button>(panel->normalUpgradeOption->upgradeButton)
        .OnClick(panel, &UnitLevelUpPanel::OnOneLevelUpgradeButtonClicked);
    Made<::Button>(panel->maxUpgradeOption->upgradeButton)
        .OnClick(panel, &UnitLevelUpPanel::OnMaxLevelUpgradeButtonClicked);

    // Only the option for one level gets a video. Its button hangs at the same height as the
    // payment buttons, so it takes their place and doesn't stand beside them.
    auto video = AddVideoButton(Ui(panel->normalUpgradeOption->Object()), VideoPlaces::UnitUpgrade, "units_oneLevel")
                     .Hang(0.5f, 0)
                     .At(0, 26)
                     .Size(500, 164);
    video->onRVSuccessWatch.Add(panel, &UnitLevelUpPanel::OnOneLevelUpgradeRVButtonClicked);
    panel->normalUpgradeOption->rvUpgradeButtonGO = video.Object();
}

void AddUpgrading(Ui layer) {
    auto [card, panel] = AddDialog<UnitUpgradingPanel>(layer, "Training", {1060, 860});
    card.At(0, -50);  // below the currencies
    panel->titleField = card.Title("");
    auto unit = card.Box("Unit").At(-330, 150).Size(cardSize.x, cardSize.y);
    panel->upgradedUnit = FillUnitCard(unit);
    auto facts = card.Box("Facts").At(150, 150).Size(600, 300);
    AddLevels(facts, 90, 52, panel->currentLevelField, panel->nextLevelField);
    // The clock and the tick share one place and size. The clock is there from the start, and the
    // tick waits hidden for the end of the training.
    panel->stopwatchGO = AddTickingClock(facts, 130).At(-220, -40).Object();
    panel->checkGO = facts.Picture("icons/tick").At(-220, -40).Size(130, 130).Untouchable().Hidden().Object();
    panel->timeLeftField = facts.Text("", 74).At(80, -40).Size(440, 110).Align(0).Shrink(30);
    panel->uiTrainerPanel = AddTrainer(card, {0, -110});

    // This row, the close button and the continue button all hang at 38 from the bottom as
    // alternatives. The row is filled exactly: 540 + 30 + 410 = 980.
    auto sooner = card.Box("Sooner").Hang(0.5f, 0).At(0, 38).Size(980, 150);
    auto line = sooner.Add<LineLayout>();
    line->spacing = 30;
    line->alignment = {0.5f, 0.5f};
    auto now = sooner.Button("", Look::Special).Size(540, 150);
    // The right margin of 256 ends the words 14 right of the button's middle. The pill with the
    // gems, 210 wide around 144, starts at 39, so the two don't meet.
    now.Text(Words("castle_instantUpgrade"), 54).Fill(24, 22, 256, 10).Shrink(26);
    panel->gemsCostField = AddAmount(now, "icons/gem", {144, 8}, 210);
    panel->instantUpgradeButton = now;
    auto video = AddVideoButton(sooner, VideoPlaces::Training, "castle_halveTime").Size(410, 150);
    video->onRVSuccessWatch.Add(panel, &UnitUpgradingPanel::OnReduceTimeRVButtonClicked);
    panel->rvButton = video.Object();
    // So short a rest costs nothing, and goes on without anybody watching.
    panel->emptySpace = card.Button(Words("generic_close"), Look::Secondary)
                            .Hang(0.5f, 0)
                            .At(0, 38)
                            .Size(480, 150)
                            .OnClick(panel, &UnitUpgradingPanel::ForceClose)
                            .Object();
    // Does the same as the close button and covers it exactly; only the words and the look differ.
    // It starts hidden, so the panel must hide the other when it shows this one.
    panel->continueButton = card.Button(Words("generic_continue"), Look::Primary)
                                .Hang(0.5f, 0)
                                .At(0, 38)
                                .Size(480, 150)
                                .OnClick(panel, &UnitUpgradingPanel::ForceClose)
                                .Hidden()
                                .Object();
    // The burst starts from the middle of the facts and gets no target here, unlike the trophies
    // after a battle.
    auto saved = AddFlight(facts, "icons/clock", 8);
    saved->life = {0.5f, 0.8f};
    panel->reducedTimeParticle = saved;
}

// Reuses the whole trainer panel, with its button for teaching, so a change in AddTrainer shows in
// all three dialogs. The title stays empty until the panel sets it.
void AddTrainerInfo(Ui layer) {
    auto [card, panel] = AddDialog<TrainerInfoPanel>(layer, "TrainerInfo", {940, 420});
    card.At(0, -30);
    panel->titleField = card.Title("");
    panel->uiTrainerPanel = AddTrainer(card, {0, -40});
}

}  // namespace

// The dialogs don't use each other's objects, so this order only decides how they follow one
// another on the layer.
void AddTrainingDialogs(Ui layer) {
    AddLevelUp(layer);
    AddUpgrading(layer);
    AddTrainerInfo(layer);
}
