/*
 * Builds what stands on the screen during a battle and stores each piece in the controller or
 * panel that drives it. Corners, clock, rounds, enemy mark and unit buttons hang in the Hud box;
 * the round notice, the captions and the final comparison are added to the root after it, so they
 * lie over it and outside its CanvasGroup. Much of it starts hidden and waits for its driver.
 * BattleEnding and TurnClock are created here on the battle's own object, while the other
 * controllers must exist beforehand.
 */
#include "core/global_events.h"
#include "engine/draw/renderers.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/layout.h"
#include "field/battle/battle_controller.h"
#include "field/battle/battle_ending.h"
#include "field/battle/hud/ingame_castle_health_handler.h"
#include "field/battle/hud/ingame_profile_info.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/hud/rounds_over_panel.h"
#include "field/battle/roster/unit_selector.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battle/turn_clock.h"
#include "field/battlefield/camera_controller.h"
#include "player/career/profile_icon.h"
#include "scenes/battle/pieces.h"
#include "scenes/battle/screens.h"
#include "scenes/kit/find.h"
#include "ui/button.h"
#include "ui/motion/pop_in_on_enable.h"
#include "ui/motion/simple_popup_fade_in_out.h"
#include "ui/speed_up_handler.h"

using namespace BattlePieces;

namespace {

constexpr float turnSeconds = 30;

// One side's corner: who it is, how the castle stands, who is left. The enemy's is a mirror of the player's.
class Corner {
public:
    // side is the horizontal anchor, 0 for left and 1 for right, and inwards turns every x offset
    // towards the middle: 28 stays 28 for the player and becomes -28 for the enemy. One set of
    // numbers thus serves both corners.
    Corner(Ui hud, bool isPlayer)
        : side(isPlayer ? 0.f : 1.f), inwards(isPlayer ? 1.f : -1.f), box(hud.Box(isPlayer ? "Player" : "Enemy")) {
        box.Hang(side, 1).At(28 * inwards, -24).Size(800, 250);
    }

    // Measured from the outer edge, the portrait takes 0 to 128, the name 148 to 568, the cup 612
    // to 660 and the trophies 666 to 758, within a box of 800. Widening one means moving those
    // after it.
    Ref<IngameProfileInfo> AddProfile() {
        auto info = box.Add<IngameProfileInfo>();
        auto frame = box.Panel("Portrait", Look::Card).Hang(side, 1).Size(128, 128).Untouchable();
        auto icon = frame.Picture("battle/soldier").Fill(12, 16, 12, 10).Untouchable();
        info->profileIcon = frame.Add<ProfileIcon>();
        info->profileIcon->icon = icon;
        info->usernameField = box.Text("", 40).Hang(side, 1).At(148 * inwards, 0).Size(420, 52).Shrink(24).Align(side);
        box.Picture("icons/trophy").Hang(side, 1).At(612 * inwards, -2).Size(48, 48).Untouchable();
        info->trophiesField = box.Text("0", 36).Hang(side, 1).At(666 * inwards, 0).Size(92, 52).Shrink(22).Align(side);
        return info;
    }

    // Lost is added before Fill and so lies behind it: where the fill has shrunk, the lost part
    // shows through. Both plates fill the same room, which keeps them 7 inside the frame.
    Ref<IngameCastleHealthHandler> AddCastleBar() {
        auto back = box.Panel("Castle", Look::Inset).Hang(side, 1).At(140 * inwards, -56).Size(620, 68).Untouchable();
        auto room = back.Box("Room").Fill(7, 7, 7, 7);
        auto handler = back.Add<IngameCastleHealthHandler>();
        // The enemy's bar is anchored at the right, so that the two bars mirror each other like
        // the rest of the corner.
        handler->fillFromRight = side > 0.5f;
        handler->damageBg = PlainPlate(room, "Lost", 18).Get()->Get<UiRect>();
        Made<ImageView>(handler->damageBg->Get<ImageView>()).Fill().Untouchable();
        auto fill = PlainPlate(room, "Fill", 18);
        handler->currentFill = fill;
        handler->currentBg = fill->Get<UiRect>();
        Made<ImageView>(Ref<ImageView>(fill)).Fill().Untouchable();
        back.Picture("icons/castle").Hang(side, 0.5f).At(14 * inwards, 2).Size(50, 50).Untouchable();
        handler->castleHealthField = back.Text("100%", 42).Fill(0, 2, 0, 0);
        return handler;
    }

    // UnitRow hands the grid back through its last argument. The row begins 12 below the castle
    // bar, which ends at 56 + 68 = 124.
    Ref<UnitGrid> AddUnits(int count = 4) {
        Ref<UnitGrid> grid;
        UnitRow(box, count, 92, side, grid).At(142 * inwards, -136);
        return grid;
    }

private:
    float side, inwards;
    Made<UiRect> box;
};

// The clock grows out of nothing when a turn begins, and is gone while a shot flies.
std::shared_ptr<AnimationSet> ClockMoves() {
    // Each clip holds one constant scale, so neither contains any movement of its own. X and Y
    // take the same value to keep the shape.
    auto scaled = [](const char* name, float scale) {
        AnimationClip clip{.name = name, .length = 0.1f, .tracks = {}};
        clip.tracks.push_back({"", AnimationClip::Property::ScaleX, Curve::Constant(scale)});
        clip.tracks.push_back({"", AnimationClip::Property::ScaleY, Curve::Constant(scale)});
        return clip;
    };
    // The conditions compare for equality: Active must be exactly 0 or 1, as another value fits
    // neither rule.
    auto rule = [](const char* clip, float active) {
        return AnimationRule{.clip = clip, .conditions = {{"Active", AnimationRule::Condition::Equals, active}}};
    };
    auto set = std::make_shared<AnimationSet>();
    set->clips = {scaled("Gone", 0), scaled("Shown", 1)};
    set->rules = {rule("Gone", 0), rule("Shown", 1)};
    return set;
}

// The TurnClock sits on the battle's object, not on the clock that is seen, and only refers to the
// pictures built here. Limit and timer start equal, so the first turn has its full time.
void AddClock(Ui hud, BattleController& battle) {
    auto time = battle.clock = battle.Object()->Add<TurnClock>();
    time->maxTimeForTurn = time->timer = turnSeconds;
    auto clock = hud.Box("Clock").Hang(0.5f, 1).At(0, -104).Size(300, 84);
    auto plate = PlainPlate(clock, "Plate", 30);
    Made<ImageView>(Ref<ImageView>(plate)).Fill().Untouchable();
    time->timerColorBackground = plate;
    clock.Picture("icons/clock").Hang(0, 0.5f).At(-20, 4).Size(92, 92).Untouchable();
    time->timerField = clock.Text("", 46).At(30, 12).Size(200, 56);
    auto back = clock.Picture("ui/white").Hang(0.5f, 0).At(30, 14).Size(200, 12).Untouchable();
    back.Colour(Palette::Ink.WithAlpha(0.45f));
    auto fill = back.Picture("ui/white").Fill().Untouchable();
    time->timerSlider = back.Add<Slider>();
    time->timerSlider->fill = fill->Get<UiRect>();
    time->timerSlider->isInteractable = false;
    // The slider only displays and is therefore not interactable; white as the disabled tint keeps
    // that state from discolouring it.
    time->timerSlider->tints.disabled = Color::White();
    // Placed on the outer box, so that the scale takes plate, icon, number and bar along.
    time->timerAnim = clock.Add<Animator>();
    time->timerAnim->Use(ClockMoves());
}

void AddRounds(Ui hud, MainIngamePanel& panel) {
    auto pill = hud.Panel("Rounds", Look::TabOff).Hang(0.5f, 1).At(0, -22).Size(300, 70).Untouchable();
    // In a pill 300 wide the words get 24 to 170 and the number 160 to 280.
    pill.Text(Words("ingame_top_round"), 34).Fill(24, 10, 130, 4).Shrink(20);
    panel.roundsHolder = pill.Object();
    panel.roundsField = pill.Text("1/12", 40).Fill(160, 10, 20, 4);
}

// The square button by which a unit is chosen; copied for each of the player's units.
Ref<SceneObject> MakeSelector(Ui bar) {
    auto box = bar.Box("Unit").Size(132, 132);
    auto selector = box.Add<UnitSelector>();
    // Reaches 7 beyond the button on each side, 146 against 132. As the first child it lies behind
    // the plate, and only a glowing rim is seen.
    selector->selector = box.Panel("Chosen", Look::Glowing).Fill(-7, -7, -7, -7).Untouchable().Object();
    selector->background = PlainPlate(box, "Plate", 26);
    // The one picture here that is left touchable: the box has none of its own, and presses need
    // something to hit.
    Made<ImageView>(Ref<ImageView>(selector->background)).Fill();
    auto portrait = box.Picture("icons/star").Fill(8, 14, 8, 4).Untouchable();
    portrait->SetAspect(ImageView::Aspect::Whole);
    selector->unitImage = portrait;
    selector->levelText = box.Text("", 30).Hang(0.5f, 0).At(0, 2).Size(124, 40);

    // Comes after portrait and level, to darken them, but before the shots and the gained shots,
    // which stay bright.
    selector->unitUnavaiableHolder =
        box.Picture("ui/white").Fill().Untouchable().Colour(Palette::Ink.WithAlpha(0.6f)).Hidden().Object();
    auto shots = box.Panel("Shots", Look::TabOn).Hang(1, 1).At(14, 14).Size(54, 54).Untouchable();
    selector->shotsHolder = shots.Object();
    selector->shotsText = shots.Text("3", 32).Fill(4, 6, 4, 2);
    auto gained = box.Panel("Gained", Look::Bubble).At(0, 120).Size(180, 70).Untouchable().Hidden();
    selector->shotsGainedGO = gained.Object();
    selector->shotsGainedText = gained.Text("", 34).Fill(8, 8, 8, 4);

    box.Add<Tessaro::Button>();
    box.Hidden();
    return box.Object();
}

void AddSelection(Ui hud, UnitsController& units) {
    auto bar = hud.Box("UnitSelection").Hang(0.5f, 0).At(0, 34).Size(1300, 150);
    // Nine buttons fit into one row of the bar: 9 * 132 + 8 * 12 = 1284 of 1300.
    auto grid = bar.Add<GridLayout>();
    grid->cell = {132, 132};
    grid->spacing = {12, 12};
    grid->alignment = {0.5f, 0.5f};
    units.unitSelectorParent = bar.Object();
    // The pattern is kept in the hud and not in the bar, where the grid would lay it out among the
    // real buttons.
    units.unitSelectorGO = MakeSelector(hud);

    // A sprite in the world rather than a part of the canvas, so it can stand at a unit. The high
    // order draws it over sprites with a lower one.
    auto pointer = SceneObject::Create("SelectedUnitPointer");
    auto picture = pointer->Add<SpriteRenderer>();
    picture->SetSprite(Sprite::Find("battle/pointer"));
    picture->order = 1000;
    pointer->SetActive(false);
    units.selectedUnitPointer = pointer;
}

// A ribbon with a few words over the middle of the battlefield, one for each side that may have lost: in the colour of
// the other one.
Ref<SceneObject> AddCaption(Ui parent, const char* ownKey, const char* enemyKey) {
    // Three things are hidden one inside the other: the Ending box, the caption and its ribbon.
    // Words appear only when all three are switched on, and just one ribbon should be, since both
    // lie in the same place.
    auto caption = parent.Box(enemyKey).Size(1080, 190);
    for (auto [picture, key] : {std::pair("ui/ribbon", ownKey), std::pair("ui/ribbon_blue", enemyKey)}) {
        auto ribbon = caption.Picture(picture).Size(1080, 190).Untouchable();
        ribbon->SetMode(ImageView::Mode::Sliced);
        ribbon.Text(Words(key), 76).Fill(150, 56, 150, 16).Shrink(36);
        ribbon.Add<PopInOnEnable>();
        ribbon.Hidden();
    }
    return caption.Hidden().Object();
}

void AddCaptions(Ui root, BattleEnding& why) {
    auto box = root.Box("Ending").Hang(0.5f, 0.5f).At(0, 250);
    why.castleDestroyedInfo = AddCaption(box, "ending_own_castle", "ending_castle");
    why.soldiersKilledInfo = AddCaption(box, "ending_own_soldiers", "ending_soldiers");
    why.unitsAndCastleDestroyedInfo = AddCaption(box, "ending_own_both", "ending_both");
    why.endingInfoScreen = box.Hidden().Object();
}

// Carries the parts of one tower from AddColumn to the panel. In ends the empty level comes first
// and the full one second.
struct Column {
    Ref<SceneObject> marker;
    Ref<Label> percentage;
    Ref<ImageView> fill;
    std::array<Ref<SceneObject>, 2> ends;
};

// A tower that drains like a glass, with a marker at its level.
Column AddColumn(Ui window, const char* key, float x, Color color) {
    auto box = window.Box(key).At(x, -20).Size(300, 420);
    auto back = box.Panel("Glass", Look::Inset).At(0, -20).Size(150, 330);
    auto fill = back.Picture("ui/white").Fill(12, 12, 12, 12).Colour(color);
    fill->SetMode(ImageView::Mode::FilledUp);
    back.Picture("icons/castle").Size(96, 96);
    Column column;
    column.fill = fill;
    // The levels match the inner edges of the glass: its centre is at -20, and half its height
    // less the inset is 165 - 12 = 153, which gives -173 and 133. Change size or inset and these
    // must follow, as must the marker's start at 133.
    column.ends = {box.Box("Empty").At(0, -173).Object(), box.Box("Full").At(0, 133).Object()};
    auto marker = box.Box("Level").At(0, 133);
    // Puts the marker on the side away from the other tower. At x = -190 the arrow stands at -100
    // and the number at -210; the arrow, 50 wide, then just touches the glass, whose edge is at
    // -75.
    float outwards = x < 0 ? -1.f : 1.f;
    marker.Picture("battle/edge_arrow").At(100 * outwards, 0).Size(50, 50)->Place().SetLocalAngle(90 * outwards);
    column.percentage = marker.Text("100%", 54).At(210 * outwards, 0).Size(200, 70);
    column.marker = marker.Object();
    return column;
}

// The dark sheet is the parent of the window and carries the panel, so switching on that one
// object shows everything. The parts go to two owners: the heading's text to the limit, the screen
// itself to the ending.
void AddRoundsOver(Ui root, BattleEnding& ending, RoundsAndShotsLimit& limit) {
    auto dim = root.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.45f));
    auto window = dim.Panel("RoundsOver", Look::Panel).Size(1240, 640);
    window.Title(Words("ending_rounds"));
    limit.roundsOverText = window.Text("", 40).Hang(0.5f, 1).At(0, -110).Size(600, 56);
    auto panel = dim.Add<RoundsOverPanel>();
    panel->healthShowSpeed = 1.2f;  // leaves a second to read who has won
    auto player = AddColumn(window, "Player", -190, Color::Hex(0x63C0FF)),
         enemy = AddColumn(window, "Enemy", 190, Color::Hex(0xFF7463));
    window.Text(Words("match_versus"), 70).At(0, -30).Size(140, 90);
    panel->playerHealthPoint = player.marker;
    panel->playerHealthPercentage = player.percentage;
    panel->playerIconFill = player.fill;
    panel->playerTopBottomPoints = player.ends;
    panel->enemyHealthPoint = enemy.marker;
    panel->enemyHealthPercentage = enemy.percentage;
    panel->enemyIconFill = enemy.fill;
    panel->enemyTopBottomPoints = enemy.ends;
    ending.roundOverScreen = dim.Hidden().Object();
}

void AddRoundNotice(Ui root, RoundsAndShotsLimit& limit) {
    auto notice = root.Picture("ui/ribbon").At(0, 110).Size(760, 160).Untouchable();
    notice->SetMode(ImageView::Mode::Sliced);
    limit.roundInfoText = notice.Text("", 62).Fill(120, 46, 120, 12).Shrink(30);
    auto fade = notice.Add<SimplePopupFadeInOut>();
    // The group is on the ribbon itself, so ribbon and words fade as one.
    fade->popupCanvasGroup = notice.Add<CanvasGroup>();
    fade->fadeDuration = 0.2f;
    fade->visibleDuration = 1.2f;
    limit.roundInfo = notice.Hidden().Object();
}

// Whoever finds the opponent's turn too long may hurry it. One's own turn has its usual speed again. The button comes
// as gently as the words beside it.
class HurryButton : public Component {
public:
    // Must be set before the first turn begins, as both handlers use it without a check.
    Ref<CanvasGroup> button;

    // Listens from the hud and not from the button, which is switched off for much of the battle
    // and has to be switched on again by someone.
    void OnWoken() override {
        GlobalEvents::onTurnStart.Add(this, &HurryButton::ShowFor);
        GlobalEvents::onTurnEnd.Add(this, &HurryButton::Hide);
    }

private:
    void ShowFor(PlayingSide side) {
        button->Object()->SetActive(side == PlayingSide::Enemy);
        // Back to 0 at every turn, or from the second time on the button would appear at once
        // instead of over half a second.
        button->opacity = 0;
        Tweens::To(button, &CanvasGroup::opacity, 1, 0.5f);
    }
    void Hide(PlayingSide) { button->Object()->SetActive(false); }
};

void AddEnemyMark(Ui hud, BattleController& battle) {
    auto mark = hud.Panel("EnemyTurn", Look::Danger).Hang(0.5f, 1).At(0, -206).Size(440, 76).Untouchable();
    mark.Text(Words("ingame_enemyTurn"), 38).Fill(20, 12, 20, 4).Shrink(20);
    battle.enemySideIndicator = mark.Add<CanvasGroup>();
    battle.enemySideIndicator->opacity = 0;
    // The mark is hidden by opacity alone and remains in place, so it must not catch touches meant
    // for what is behind it.
    battle.enemySideIndicator->blocksInput = false;
    // The mark reaches 220 to the right of the middle and the button starts at 288 - 52 = 236,
    // which leaves a gap of 16.
    auto hurry = hud.IconButton("fast", Look::Secondary).Hang(0.5f, 1).At(288, -198).Size(104, 92).Hidden();
    hurry.Object()->Child(0)->Get<UiRect>()->SetSize({58, 58});
    hurry.OnClick(hurry.Add<SpeedUpHandler>(), &SpeedUpHandler::SpeedUpProcess);
    hud.Add<HurryButton>()->button = hurry.Add<CanvasGroup>();
}

}  // namespace

// The battle, the limit and the UnitsController are used without a check and must be among the
// controllers; only the camera may be absent.
void AddBattleHud(Ui root, Ref<SceneObject> controllers) {
    auto battle = Find<BattleController>(controllers);
    auto limit = Find<RoundsAndShotsLimit>(controllers);
    auto hud = root.Box("Hud").Fill();
    auto panel = hud.Add<MainIngamePanel>();
    const auto group = hud.Add<CanvasGroup>();
    // The camera gets the group of the Hud box, so what is added to the root directly is not
    // covered by it.
    if (auto camera = Find<CameraController>(controllers)) camera->toDisableOnFullscreen.push_back(group);
    panel->alwaysOpen = true;  // it comes and goes with the battle
    Corner player(hud, true), enemy(hud, false);
    panel->playerProfileInfo = player.AddProfile();
    panel->playerCastleHealthHandler = player.AddCastleBar();
    panel->playerUnitsGridHandler = player.AddUnits();
    panel->opponentProfileInfo = enemy.AddProfile();
    panel->opponentCastleHealthHandler = enemy.AddCastleBar();
    panel->opponentUnitsGridHandler = enemy.AddUnits();
    // Stands in the same place as the row of four; the panel holds both.
    panel->opponentUnitsGridHandlerAB = enemy.AddUnits(7);
    AddRounds(hud, *panel);
    AddClock(hud, *battle);
    AddEnemyMark(hud, *battle);
    AddSelection(hud, *Find<UnitsController>(controllers));
    AddRoundNotice(root, *limit);
    // Has to exist before the next two calls, which store their screens in it.
    battle->ending = battle->Object()->Add<BattleEnding>();
    AddCaptions(root, *battle->ending);
    AddRoundsOver(root, *battle->ending, *limit);
}
