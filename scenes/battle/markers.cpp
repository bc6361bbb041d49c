/*
 * Builds the layer of things that follow the battlefield and stores them in WorldSpaceUI: health
 * bars, damage numbers and the arrows at the screen's edge. Bars, numbers and arrows are made once
 * and left hidden. Several boxes draw nothing and serve only as areas, whose margins say how far a
 * marker may go. The WorldSpaceUI and the BattleController must be among the controllers already.
 */
#include "field/battle/battle_controller.h"
#include "field/battle/hud/damage_text.h"
#include "field/battle/hud/health_bar.h"
#include "field/battle/hud/world_space_ui.h"
#include "scenes/battle/pieces.h"
#include "scenes/battle/screens.h"
#include "scenes/kit/find.h"

using namespace BattlePieces;

namespace {

// The slider sits on a tiny box of its own and moves the rectangle of a plate elsewhere, so two
// sliders can work in the same room. It starts full.
Ref<Slider> AddFill(Ui room, const char* name, Ref<UiRect> fill) {
    auto slider = room.Box(name).Size(1, 1).Add<Slider>();
    slider->fill = fill;
    slider->isInteractable = false;
    slider->SetQuietly(1);
    return slider;
}

Ref<HealthBar> MakeHealthBar(Ui layer) {
    auto box = layer.Box("HealthBar").Size(118, 26);
    box.Panel("Back", Look::Inset).Fill().Untouchable();
    auto room = box.Box("Room").Fill(4, 4, 4, 4);
    auto fill = [&](const char* name) {
        auto plate = PlainPlate(room, name, 8);
        // Inside the frame just 26 - 2 * 4 = 18 of height remain, too little for an outline and a
        // shadow.
        plate->Change([](Tessaro::BackgroundLook& look) { look.enableOutline = look.enableShadow = false; });
        Made<ImageView>(Ref<ImageView>(plate)).Fill().Untouchable();
        return plate;
    };
    // The order counts: Lost is created first and lies behind Health, so it shows where the health
    // has gone.
    auto white = fill("Lost"), health = fill("Health");

    auto bar = box.Add<HealthBar>();
    bar->healthFillImage = health;
    bar->whiteSlider = AddFill(box, "White", white->Get<UiRect>());
    bar->healthSlider = AddFill(box, "Fill", health->Get<UiRect>());
    auto badge = box.Panel("Level", Look::TabOff).Hang(0, 0.5f).At(-26, 0).Size(42, 42).Untouchable();
    bar->levelText = badge.Text("1", 26).Fill(2, 6, 2, 2);
    box.Hidden();
    return bar;
}

Ref<DamageText> MakeDamageText(Ui layer) {
    auto box = layer.Box("Damage").Size(10, 10);
    auto text = box.Add<DamageText>();
    // It is drawn large and shown at a third.
    text->damageText = box.Text("0", 190).Size(600, 260);
    // The rectangle of the text, not of the small box around it, which has no picture of its own.
    text->rectTransform = text->damageText->Get<UiRect>();
    box.Hidden();
    return text;
}

// To the enemy's castle, in the enemy's colour.
Ref<SceneObject> MakeCastleArrow(Ui layer) {
    auto arrow = layer.Box("CastleArrow").Size(150, 150);
    auto plate = arrow.Panel("Plate", Look::Danger).Size(120, 120).Untouchable();
    // A pivot in the middle of the plate: the arrow hangs 88 away from it, so turning Head swings
    // the arrow around the plate. Castle and distance are not its children and stay upright.
    auto head = plate.Box("Head").Size(10, 10);
    head.Picture("battle/edge_arrow").At(0, 88).Size(66, 66).Untouchable();
    plate.Picture("icons/castle").At(0, 16).Size(70, 70).Untouchable();
    arrow.Text("0m", 32).At(0, -34).Size(110, 44).Shrink(16);
    arrow.Hidden();
    return arrow.Object();
}

// Works like the castle's arrow, with a smaller plate and no picture on it; the distance stands in
// the middle instead.
Ref<SceneObject> MakeArrow(Ui layer) {
    auto arrow = layer.Box("Arrow").Size(110, 110);
    auto plate = arrow.Panel("Plate", Look::TabOff).Size(96, 64).Untouchable();
    auto head = plate.Box("Head").Size(10, 10);
    head.Picture("battle/edge_arrow").At(0, 74).Size(58, 58).Untouchable();
    arrow.Text("0m", 32).At(0, 3).Size(90, 50).Shrink(16);
    arrow.Hidden();
    return arrow.Object();
}

}  // namespace

void AddBattleMarkers(Ref<SceneObject> controllers) {
    auto markers = Find<WorldSpaceUI>(controllers);
    Ui layer = Ui::Screen("BattleMarkers", Sheet::Markers);
    markers->holder = layer.Add<CanvasGroup>();
    // The layer covers the whole screen, so touches have to pass through it.
    markers->holder->blocksInput = false;
    markers->playerCastleColor = Gradient(Color::Hex(0x2F9BE8), Color::Hex(0x7AD6FF));
    markers->playerColor = Gradient(Color::Hex(0x3DA52A), Color::Hex(0x9BEB62));
    markers->enemyColor = Gradient(Color::Hex(0xDB3A3A), Color::Hex(0xFF8A6B));
    markers->damageTextColor = Gradient(Color::Hex(0xFF4B3A), Color::Hex(0xFFD24A));

    auto visible = layer.Box("Visible").Fill();
    markers->outOfBoundsProjectilesHolder = visible;
    markers->indicatorBounds = layer.Box("ArrowTrack").Fill(135, 220, 135, 290);
    // Keeps 385 free at the top where the track before it keeps 290, so arrows stay 95 lower.
    markers->indicatorBoundsBelowBar = layer.Box("LowArrowTrack").Fill(135, 220, 135, 385);
    markers->readable = layer.Box("Readable").Fill(0, 0, 0, 260);
    markers->readableBelowBar = layer.Box("LowReadable").Fill(0, 0, 0, 300);
    // Above the buttons that drive, and what is said about them.
    markers->castleIndicatorBounds = layer.Box("CastleArrowTrack").Fill(135, 400, 135, 290);
    markers->indicator = MakeArrow(visible);
    markers->castleIndicator = MakeCastleArrow(visible);
    Find<BattleController>(controllers)->offScreenTarget = SceneObject::Create("EnemyCastlePlace");
    markers->healthHolder = layer.Box("HealthBars").Fill().Object();
    markers->health = MakeHealthBar(Ui(markers->healthHolder))->Object();
    // Added after the health bars, so that the numbers are drawn over them.
    markers->damageTextParent = layer.Box("Numbers").Fill().Object();
    markers->damageTextPrefab = MakeDamageText(Ui(markers->damageTextParent));
}
