/*
 * Builds the parts that the progression screens share: cards of units, bars of pieces, trainer
 * panels, bursts of pictures and the lit sheet behind a reveal. Functions that take a parent add
 * objects under it and store references to them in a component's fields, so that game code can
 * fill in texts and pictures later. Larger parts are made from smaller ones: both card templates
 * go through FillUnitCard, which itself uses AddPortrait and AddPiecesBar. Callers in other
 * screens also reach a part's holder through Parent(), so the nesting of objects matters here as
 * much as the fields.
 */
#include "scenes/progression/pieces.h"

#include "scenes/kit/stat.h"
#include "scenes/kit/upgrade_flash.h"
#include "ui/button.h"
#include "ui/kit/icon.h"
#include "ui/motion/infinite_y_bounce.h"

// Looks for the Background on the panel's own object, not among its children. Items keep this
// reference, rather than the ImageView, for their plates.
Ref<Tessaro::Background> ProgressionPieces::PlateOf(const Made<ImageView>& panel) {
    return panel.Object()->Get<Tessaro::Background>();
}

Ref<ImageView> ProgressionPieces::AddPortrait(Ui parent, float margin) {
    auto place = parent.Box("Portrait").Fill(margin, margin, margin, margin);
    auto icon = place.Add<Tessaro::Icon>();
    icon->Change([](Tessaro::IconLook& look) { look.enableOutline = look.enableDropShadow = false; });
    icon->SetAspect(ImageView::Aspect::Whole);
    // The portrait lets touches through to whatever lies beneath it on the card.
    icon->catchesPointer = false;
    return icon;
}

// Gives back two things: the slider as the result, and the label through amount, which callers
// bind straight to a field of their own component.
Ref<MenuUnitItemSlider> ProgressionPieces::AddPiecesBar(Ui parent, Vec2 size, Ref<Label>& amount) {
    auto bar = parent.Bar().Size(size.x, size.y);
    auto pieces = bar.Add<MenuUnitItemSlider>();
    pieces->slider = bar;
    auto fill = pieces->slider->fill->Get<ImageView>();
    // The bar's own fill still moves with the value but is made clear. The two coloured pictures
    // are its children and fill it, so they grow and shrink with it, and either can be switched
    // without touching the slider.
    fill->SetColor(Color::Clear());
    const auto colour = [&](const char* picture) {
        auto part = Ui(fill->Object()).Picture(picture).Fill().Untouchable();
        part->SetMode(ImageView::Mode::Sliced);
        // Fits the sliced edges to the height of the bar: 46 gives (46 - 18) / 46, about 0.61, and
        // 62 gives about 0.96. A height of 18 or less would make this zero or negative, so bars
        // must be taller.
        part->SetPixelSize((size.y - 18) / 46);
        return part.Object();
    };
    pieces->notEnough = colour("cards/bar_part");
    pieces->enough = colour("cards/bar_full");
    amount = bar.Text("", size.y * 0.62f).Fill(8, 0, 8, 2).Shrink(16);
    pieces->wildCards = bar.Picture("icons/wildcard")
                            .Hang(1, 0.5f)
                            .At(size.y * 0.4f, 0)
                            .Size(size.y, size.y)
                            .Untouchable()
                            .Hidden()
                            .Object();
    return pieces;
}

// Puts the MenuUnitItem on the card object itself and fills in its fields. The caller must have
// given the card its size, since the parts are placed by margins and edges.
Ref<MenuUnitItem> ProgressionPieces::FillUnitCard(Ui card) {
    auto item = card.Add<MenuUnitItem>();
    // Negative margins let this panel reach 8 beyond the card on every side, while the rarity glow
    // stays 2 inside it.
    item->selected = card.Panel("Selected", Look::Glowing).Fill(-8, -8, -8, -8).Untouchable().Hidden().Object();
    auto glow = card.Panel("Glow", Look::Glowing).Fill(2, 2, 2, 2).Untouchable();
    item->rarityBg = PlateOf(glow);
    auto plate = card.Panel("Plate", Look::Common).Fill().Untouchable();
    item->unitBackground = PlateOf(plate);
    // The wide lower margin keeps the portrait above the bar of pieces. AddReveals moves this box
    // by asking the portrait for its parent, so the portrait has to stay its direct child.
    auto frame = card.Box("Frame").Fill(10, 64, 10, 14);
    item->unitImage = AddPortrait(frame, 0);
    auto level = card.Panel("Level", Look::Inset).Hang(0.5f, 1).At(0, 14).Size(150, 48).Untouchable();
    // The label must stay a direct child of its plate: MakeRewardCard widens the plate and
    // AddReveals hides it, both through the label's parent.
    item->unitLevelField = level.Text("", 32).Fill(6, 0, 6, 2).Shrink(16);
    auto bar = card.Box("Pieces").Hang(0.5f, 0).At(0, 22).Size(180, 46);
    // The size is given again because AddPiecesBar works from its argument and doesn't ask the
    // box.
    item->piecesSlider = AddPiecesBar(bar, {180, 46}, item->piecesAmount);
    // Covers the bar of pieces, 184 by 52 over 180 by 46, so it can stand in for the bar at the
    // highest level. It starts hidden.
    auto best = card.Panel("Best", Look::Legendary).Hang(0.5f, 0).At(0, 18).Size(184, 52).Untouchable();
    best.Text(Words("castle_maxLevel"), 30).Fill(8, 6, 8, 2).Shrink(16);
    item->maxLevelLabel = best.Hidden().Object();
    auto arrow = card.Picture("icons/upgrade").Hang(1, 1).At(14, 10).Size(72, 72).Untouchable();
    auto hop = arrow.Add<InfiniteYBounce>();
    hop->startY = 6;
    hop->targetY = 20;
    item->upgradeArrow = arrow.Hidden().Object();
    // The clock has exactly the place and size of the upgrade arrow, so only one of them should
    // show at a time. Both start hidden.
    item->trainingTimer =
        card.Picture("icons/clock").Hang(1, 1).At(14, 10).Size(72, 72).Untouchable().Hidden().Object();
    return item;
}

Ref<SceneObject> ProgressionPieces::MakeUnitCard() {
    auto card = SceneObject::CreateTemplate("Unit card");
    card->Add<UiRect>()->SetSize(cardSize);
    // Touches end on a sheet of its own, as the plates change their looks.
    Ui(card).Picture("ui/white").Fill().Colour(Color::Clear());
    card->Add<Tessaro::Button>();
    // Since C++17 the right side of an assignment runs first, so the sparks join the card before
    // the parts from FillUnitCard. Splitting this line the other way round would change the order
    // of the children.
    FillUnitCard(Ui(card))->upgradedPI = AddSparks(Ui(card), 18);
    return card;
}

// Takes the common card and alters it: the bar goes, the level's plate grows to 226, which is 10
// wider than the card, and a count is added. Unlike the unit card it gets no Button and no sheet
// for touches.
Ref<SceneObject> ProgressionPieces::MakeRewardCard() {
    auto card = SceneObject::CreateTemplate("Reward card");
    card->Add<UiRect>()->SetSize(cardSize);
    Ui ui(card);
    auto item = FillUnitCard(ui);
    // The slider sits on the bar itself, so this also hides the amount and the wild card, which
    // are the bar's children. That is why the count below needs a label of its own.
    item->piecesSlider->Object()->SetActive(false);
    // It bears the name, and some are long.
    item->unitLevelField->Object()->Parent()->Get<UiRect>()->SetSize({226, 48});
    item->piecesAmountText = ui.Text("", 64).Hang(0.5f, 0).At(0, 4).Size(200, 84);
    return card;
}

// Stacks four tiles in the same place, one for each kind of reward, and leaves the choice among
// them to the display. Tiles and positions are fractions of size: with 200, a tile is 164 wide,
// the front reward goes to (-24, -16) and the one behind to (52, 40).
Ref<ArenaUnlockDisplay> ProgressionPieces::AddUnlockDisplay(Ui parent, float size) {
    auto place = parent.Box("Unlock").Size(size, size);
    auto display = place.Add<ArenaUnlockDisplay>();
    const auto tile = [&](const char* name) {
        return place.Panel(name, Look::Common).Size(size * 0.82f, size * 0.82f).Untouchable();
    };
    // The auto parameter lets one lambda serve both the engineer's and the trainer's item. They
    // need no common base, only fields called frame and icon.
    const auto person = [&](auto item, const Made<ImageView>& frame) {
        item->frame = PlateOf(frame);
        item->icon =
            frame.Picture("icons/star").Fill(size * 0.07f, size * 0.1f, size * 0.07f, size * 0.06f).Untouchable();
        return item;
    };
    auto engineer = tile("Engineer");
    display->engineerItem = person(engineer.Add<SimpleUIEngineerItem>(), engineer);
    auto trainer = tile("Trainer");
    display->trainerItem = person(trainer.Add<SimpleUITrainerItem>(), trainer);
    auto unit = tile("Unit");
    display->unitItem = unit.Add<SimpleMenuUnitItem>();
    display->unitItem->unitBackground = PlateOf(unit);
    display->unitItem->unitImage =
        unit.Picture("icons/star").Fill(size * 0.04f, size * 0.07f, size * 0.04f, size * 0.03f).Untouchable();
    auto wild = tile("Wild cards");
    wild.Picture("icons/wildcard").Fill(size * 0.07f, size * 0.14f, size * 0.07f, size * 0.02f).Untouchable();
    display->wildCardsItem = wild.Add<SimpleWildCardRewardItem>();
    display->wildCardsItem->amountField = wild.Text("", size * 0.3f).Hang(0.5f, 0).At(0, 2).Size(size, size * 0.36f);
    display->frontRewardPosition = {-size * 0.12f, -size * 0.08f};
    display->behindRewardPosition = {size * 0.26f, size * 0.2f};
    return display;
}

// Returns the label and not the pill around it. Callers that want to hide the whole price take the
// label's parent, so nothing may be put between the two.
Ref<Label> ProgressionPieces::AddAmount(Ui parent, const char* icon, Vec2 at, float width) {
    auto pill = parent.Panel(icon, Look::Inset).At(at.x, at.y).Size(width, 72).Untouchable();
    pill.Picture(icon).Hang(0, 0.5f).At(-18, 2).Size(82, 82).Untouchable();
    Ref<Label> label = pill.Text("", 44).Fill(62, 2, 12, 4).Shrink(20);
    return label;
}

Ref<UITrainerPanel> ProgressionPieces::AddTrainer(Ui parent, Vec2 at) {
    auto plate = parent.Panel("Trainer", Look::TabOff).At(at.x, at.y).Size(820, 190).Untouchable();
    auto trainer = plate.Add<UITrainerPanel>();
    auto frame = plate.Panel("Portrait", Look::Common).Hang(0, 0.5f).At(20, 4).Size(154, 154).Untouchable();
    trainer->trainerBg = frame;
    trainer->trainerImage = frame.Picture("trainers/bram").Fill(8, 12, 8, 6).Untouchable();
    const auto line = [&](float x, float y, float size, float width) {
        return plate.Text("", size).Hang(0, 0.5f).At(x, y).Size(width, size * 1.3f).Align(0).Shrink(22);
    };
    // The lines start at 196, clear of the portrait, which ends at 20 + 154 = 174.
    trainer->trainerNameText = line(196, 60, 46, 320);
    trainer->levelText = line(196, 17, 34, 320);
    trainer->trainerSpeedText =
        AddStat(plate.Box("Speed").Hang(0, 0.5f).At(192, -40).Size(320, 80), "icons/clock", Words("castle_speed"));
    auto teach = plate.Button("", Look::Primary).Hang(1, 0.5f).At(-18, 2).Size(270, 146);
    teach.OnClick(trainer, &UITrainerPanel::TriggerUpgrade);
    teach.Text(Words("castle_levelUp"), 38).Fill(14, 78, 14, 10).Shrink(20);
    teach.Picture("icons/gem").At(-56, -22).Size(62, 62).Untouchable();
    trainer->gemsToUpgradeText = teach.Text("", 44).At(36, -22).Size(130, 60);
    trainer->gemsLevelUpHolder = teach.Object();
    // Lies where the button for teaching is and takes its place when there is nothing more to
    // learn. It starts hidden, while the button starts visible.
    auto best = plate.Panel("Best", Look::Legendary).Hang(1, 0.5f).At(-18, 2).Size(270, 120).Untouchable();
    best.Text(Words("castle_maxLevel"), 40).Fill(14, 14, 14, 8).Shrink(20);
    trainer->maxLevelHolder = best.Hidden().Object();
    return trainer;
}

// Sets only the sprite and the count, and doesn't start anything. Callers add what else they need,
// such as a target or a life. The picture's name also becomes the object's name.
Ref<UiParticles> ProgressionPieces::AddFlight(Ui parent, const char* picture, int count) {
    auto flight = parent.Box(picture).Size(10, 10).Add<UiParticles>();
    flight->sprite = Sprite::Find(picture);
    flight->count = count;
    return flight;
}

// The button is the shade itself, which reaches 400 beyond the sheet on every side. The rays are
// untouchable, so taps on them still get to it. titleField may be null when the caller has no need
// to change the title.
Made<::Button> ProgressionPieces::AddLight(Ui sheet, const std::string& title, Ref<Label>* titleField) {
    auto shade = sheet.Picture("ui/white").Fill(-400, -400, -400, -400).Colour(Color::Hex(0x2A1A52).WithAlpha(0.94f));
    auto rays = sheet.Picture("battle/rays").Size(2300, 2300).Untouchable().Colour(Palette::Coins.WithAlpha(0.45f));
    rays.Spin(14);
    auto words = sheet.Text(title, 92).At(0, 400).Size(1500, 130).Shrink(40);
    if (titleField) *titleField = words;
    shade.LeadsOut();
    return shade.As<::Button>();
}

Ref<Label> ProgressionPieces::AddRevealedName(Ui sheet) {
    auto name = sheet.Text("", 84).At(0, -330).Size(1400, 120);
    name->SetColor(Palette::Coins);
    return name;
}

// A denser AddFlight: sixty stars of 40 to 100 in size, which shrink to nothing by their end.
Ref<UiParticles> ProgressionPieces::AddConfetti(Ui sheet) {
    auto confetti = AddFlight(sheet, "effects/star", 60);
    confetti->duration = 0.4f;
    confetti->burst = {300, 1100};
    confetti->size = {40, 100};
    confetti->sizeAtEnd = 0;
    confetti->SetColor(Color::Hex(0xFFE27A));
    return confetti;
}
