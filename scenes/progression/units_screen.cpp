#include "engine/ui/layout.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/training/trainers_panel.h"
#include "scenes/kit/helper_row.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"

using namespace ProgressionPieces;

namespace {

constexpr float left = 0.425f;  // the castle stands beside the cards
constexpr Vec2 gap{16, 34};
constexpr int columns = 5;

Ref<SceneObject> MakeEmptySlot() {
    auto slot = SceneObject::CreateTemplate("Empty slot");
    slot->Add<UiRect>()->SetSize(cardSize);
    Ui ui(slot);
    auto item = slot->Add<MenuUnitEmptySlot>();
    ui.Picture("cards/slot").Fill().Untouchable();
    auto locked = ui.Box("Locked").Fill();
    locked.Picture("icons/lock").At(0, 46).Size(92, 92).Untouchable();
    item->unlockConditionField = locked.Text("", 30).Hang(0.5f, 0).At(0, 30).Size(180, 110).Shrink(16);
    item->lockedContentGO = locked.Object();
    return slot;
}

Ref<SceneObject> AddHeader(const Made<ScrollView>& list, const char* key) {
    auto header = Ui(list->content->Object()).Text(Words(key), 46).Size(1120, 66).Align(0).Shrink(22);
    return header.Object();
}

Ref<SceneObject> AddCards(const Made<ScrollView>& list, int perRow) {
    auto cards = Ui(list->content->Object()).Box("Cards").Size(1150, 300);
    auto grid = cards.Add<GridLayout>();
    grid->cell = cardSize;
    grid->spacing = gap;
    grid->columns = perRow;
    grid->fitsHeight = true;
    grid->margins = {6, 6, 20, 12};
    return cards.Object();
}

void AddTrainerRow(Ui strip, TrainersPanel& panel, float x) {
    auto row = strip.Panel("Trainer", Look::TabOff).Hang(0, 0.5f).At(x, 0).Size(206, 150);
    auto item = row.Add<UITrainerItem>();
    row.As<Tessaro::Button>().OnClick(item, &UITrainerItem::OpenTrainerInfo);
    FillHelperRow(
        row, {.picture = "trainers/bram", .inset = 10, .face = 112, .words = 92, .letters = 30},
        {item->trainerBg, item->trainerImage, item->unavailableTrainerImage, item->availableHolder,
         item->unavailableHolder, item->infoIcon, item->unlockAtArena, item->levelText, item->unlockAtArenaText});
    auto time = row.Panel("Time", Look::Inset).Hang(0.5f, 0).At(0, 8).Size(186, 50).Untouchable();
    item->timeLeftField = time.Text("", 34).Fill(6, 0, 6, 2);
    item->timeHolder = time.Hidden().Object();
    panel.trainerItems.push_back(item);
}

void AddTrainers(Ui layer) {
    auto strip = layer.Box("Trainers").Hang(0, 0).At(24, 16).Size(870, 176);
    auto panel = strip.Add<TrainersPanel>();
    strip.Add<CanvasGroup>();
    panel->dimmedBg = strip.Panel("Dim", Look::Inset).Fill().Untouchable().Object();
    panel->brightBg = strip.Panel("Bright", Look::Panel).Fill().Untouchable().Hidden().Object();
    for (int i = 0; i < 4; ++i) AddTrainerRow(strip, *panel, 12 + 213 * float(i));
}

}  // namespace

void AddUnitsScreen(Ui layer) {
    auto screen = layer.Box("Units").Fill();
    auto panel = screen.Add<UnitsPanel>();
    screen.Add<CanvasGroup>();
    auto window = screen.Panel("Window", Look::Panel);
    window->Get<UiRect>()->SetAnchors({left, 0}, {1, 1});
    window->Get<UiRect>()->SetOffsets({0, 16}, {-22, -160});
    panel->windowRect = window->Get<UiRect>();
    auto list = window.List({100, 100});
    list.Fill(18, 22, 18, 18);
    panel->scrollRect = list;
    list->content->Get<LineLayout>()->spacing = 10;

    panel->uiCardPrefab = MakeUnitCard();
    panel->emptySlotPrefab = MakeEmptySlot();
    AddHeader(list, "units_deck");
    panel->equippedParent = AddCards(list, columns);
    panel->collectionPresentationObjects = {AddHeader(list, "units_collection")};
    panel->unlockedParent = AddCards(list, columns);
    panel->lockedPresentationObjects = {AddHeader(list, "units_locked")};
    panel->lockedParent = AddCards(list, columns);
    panel->lockedPremiumPresentationObjects = {AddHeader(list, "units_premiumList")};
    panel->lockedPremiumParent = AddCards(list, columns);

    auto choice = window.Panel("Replace", Look::Glowing).Hang(0.5f, 0).At(0, 40).Size(1040, 150).Untouchable();
    choice.Text(Words("units_whoLeaves"), 54).Fill(270, 24, 40, 12).Shrink(26);
    auto newcomer = choice.Box("Newcomer").Hang(0, 0).At(30, 16).Size(cardSize.x, cardSize.y);
    panel->equippingUnitItem = FillUnitCard(newcomer);
    panel->equippingGO = choice.Hidden().Object();
    AddTrainers(layer);
}
