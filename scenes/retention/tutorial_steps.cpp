#include "scenes/retention/tutorial_steps.h"

#include "core/game_settings.h"
#include "engine/ui/controls.h"
#include "home/progression/cards/simple_reward_items.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/trainers_panel.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/progression/utilities/utilities_tab_switcher.h"
#include "home/retention/tutorial/timed_unit_tutorial_controller.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "home/shell/currency_entry_item.h"
#include "home/shell/top_bar_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "scenes/kit/ui.h"
#include "ui/motion/pop_in_on_enable.h"
#include "ui/panel_controller.h"

namespace {

using enum PointerPosition;

template <class T>
Ref<SceneObject> ObjectOf(const Ref<T>& component) {
    return component ? Ref<SceneObject>(component->Object()) : nullptr;
}

TutorialPoint Waiting() { return {.canEnterGame = true}; }

TutorialPoint PointAt(Ref<SceneObject> object, PointerPosition side, float distance, int report = 0) {
    return {.objectToExpose = object, .pointerPosition = side, .pointerDistance = distance, .debugStepIndex = report};
}

TutorialPoint PlayOn(Ref<SceneObject> battleButton, int report) {
    TutorialPoint point = PointAt(battleButton, top, 175, report);  // below the words about the chests
    point.canEnterGame = true;
    return point;
}

// The button in the window behind that of the unit's page.
Ref<SceneObject> LevelUpWithTrainer(const Ref<SceneObject>& canvas) {
    auto window = canvas->GetInChildren<UnitLevelUpPanel>(SceneObject::Inactive::Included);
    return window ? ObjectOf(window->normalUpgradeOption->upgradeButton) : nullptr;
}

void AddFirstTraining(const Ref<SceneObject>& controllers, Ref<SceneObject> levelUp) {
    auto lesson = SceneObject::Create("FirstTraining", controllers)->Add<TimedUnitTutorialController>();
    lesson->levelUpElement = levelUp;
    Ui blocker = Ui::Screen("TrainingBlocker", Sheet::Lesson);
    auto cover = blocker.Picture("ui/white").Fill().Colour(Color::Clear());
    cover.As<::Button>().OnClick(lesson, &TimedUnitTutorialController::HurryTraining).LeadsOut();
    blocker.Object()->SetActive(false);
    lesson->blocker = blocker.Object();
}

void AddUtilitiesLesson(const Ref<SceneObject>& controllers, const Ref<SceneObject>& canvas, const MenuPanel& menu) {
    auto lesson = controllers->GetInChildren<UtilitiesTutorialController>(SceneObject::Inactive::Included);
    auto tabs = canvas->GetInChildren<UtilitiesTabSwitcher>(SceneObject::Inactive::Included);
    if (!lesson || !tabs) return;
    lesson->utilitiesMenuButton = menu.utilitiesButton;
    lesson->offensiveButton = tabs->tabs.at(UtilitiesPanel::offensiveHelperItemTabIndex)->Object();
    lesson->defensiveButton = tabs->tabs.at(UtilitiesPanel::defensiveHelperItemTabIndex)->Object();
}

// There are more of them in the shop. Nobody has to go there.
TutorialPoint PlaceOfWildCards(const Ref<TopBarPanel>& bar, const Ref<SceneObject>& canvas) {
    TutorialPoint point = Waiting();
    if (!bar) return point;
    for (const auto& setup : bar->Object()->GetAllInChildren<UICurrencySetup>(SceneObject::Inactive::Included)) {
        const auto* entry = setup->GetCurrencyEntry(CurrencyType::WildCard);
        if (!entry || !setup->CompareSetupType(CurrencySetupType::Units)) continue;
        point = PointAt(entry->iconRect->GetInParents<CurrencyEntryItem>()->plusButton, bottom, 130);
        point.canEnterGame = true;
        point.shouldExposeObject = false;
        if (Ravelok::UnitProgression::GetConfig()->timedUpgrading)
            point.onlyOver = canvas->GetInChildren<TrainersPanel>(SceneObject::Inactive::Included);
        else
            point.onlyOver = canvas->GetInChildren<UnitsPanel>(SceneObject::Inactive::Included);
    }
    return point;
}

void AddNewCard(TutorialController& tutorial) {
    Ui screen = Ui::Screen("NewCard", Sheet::Lesson);
    screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.75f));
    auto rays = screen.Picture("battle/rays").Size(1100, 1100).Colour(Palette::Coins.WithAlpha(0.7f)).Untouchable();
    rays.Spin(20);
    auto card = screen.Panel("Card", Look::Common).Size(380, 460).Untouchable();
    card.Add<PopInOnEnable>();
    auto unit = card.Add<SimpleMenuUnitItem>();
    auto plate = card.Panel("Plate", Look::Common).Fill(16, 26, 16, 16).Untouchable();
    auto glow = card.Panel("Rarity", Look::Common).Fill(16, 26, 16, 16).Untouchable();
    unit->unitBackground = plate->Get<Tessaro::Background>();
    unit->rarityBg = glow->Get<Tessaro::Background>();
    auto picture = card.Picture("icons/gift").Size(320, 320).Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    unit->unitImage = picture;
    unit->unitNameField = screen.Text("", 72).At(0, -310).Size(900, 110).Shrink(30);
    screen.Text(Words("tutorial_newCard"), 84).At(0, 340).Size(1500, 120);
    screen.Object()->SetActive(false);
    tutorial.newCardShowcase = screen.Object();
    tutorial.onNewCard.Add(Ref<SimpleMenuUnitItem>(unit), &SimpleMenuUnitItem::SetData);
}

}  // namespace

void AddTutorialSteps(Ref<SceneObject> controllers) {
    constexpr auto all = SceneObject::Inactive::Included;
    auto tutorial = controllers->GetInChildren<TutorialController>(all);
    auto canvas = controllers->GetInChildren<PanelController>(all)->canvas;
    auto menu = canvas->GetInChildren<MenuPanel>(all);
    auto unit = canvas->GetInChildren<UnitPanel>(all);
    auto bar = canvas->GetInChildren<TopBarPanel>(all);
    if (!tutorial || !menu) return;
    Ref<SceneObject> battle = ObjectOf(menu->battleButton);
    Ref<SceneObject> levelUp = unit ? ObjectOf(unit->levelUpButton) : nullptr;
    Ref<SceneObject> home = bar ? ObjectOf(bar->homeButton) : nullptr;
    tutorial->battleButton = battle;
    const auto training = LevelUpWithTrainer(canvas);
    TutorialPoint wildCardsLevel = PointAt(levelUp, left, 325);
    if (Ravelok::UnitProgression::GetConfig()->timedUpgrading) wildCardsLevel.nextObject = training;
    // Whatever isn't named here happens by itself, mostly in a battle.
    using enum MenuLesson::Step;
    auto& points = tutorial->tutorialPoints;
    points.assign(Over, Waiting());
    points[OpenUnits] = PointAt(menu->unitsButton, right, 190, 5);
    points[ChooseCard] = PointAt(nullptr, left, 180, 6);  // above the cards are titles
    points[FirstLevel] = PointAt(levelUp, left, 325, 7);  // above it stands what a level brings
    points[LeaveCard] = PointAt(unit ? ObjectOf(unit->backButton) : nullptr, right, 170, 8);
    points[LeaveUnits] = PointAt(home, bottom, 160, 9);  // beside it are the gems
    points[FightAgain] = PlayOn(battle, 10);
    points[FindOpponent] = PlayOn(battle, 0);
    points[FirstBlock] = PointAt(menu->castleButton, right, 190);
    points[OpenUnitsForIt] = PointAt(menu->unitsButton, right, 190);
    points[ChooseNewCard] = PointAt(nullptr, left, 180);
    points[EquipNewCard] = PointAt(unit ? unit->equipButton : nullptr, right, 222);
    points[ChooseCardForThem] = PointAt(nullptr, left, 180);
    points[LevelWithWildCards] = wildCardsLevel;
    points[WhereWildCardsAre] = PlaceOfWildCards(bar, canvas);
    AddNewCard(*tutorial);
    AddFirstTraining(controllers, training);
    AddUtilitiesLesson(controllers, canvas, *menu);
}
