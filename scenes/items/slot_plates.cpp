#include "scenes/items/slot_plates.h"

#include "core/global_events.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas_group.h"
#include "field/battle/items/helper_slot_ui.h"

namespace {

constexpr float plateSize = 116;
constexpr int mostTurns = 4;  // to recharge

// A ring around the picture tells how far the item has recharged. It shows itself when it is given an item.
void AddPlate(Ui row, float x) {
    auto plate = row.Panel("Item", Look::TabOff).At(x, 0).Size(plateSize, plateSize).Untouchable().Hidden();
    auto slot = plate.Add<HelperSlotUI>();

    auto dial = plate.Box("Recharging").Fill(8, 12, 8, 8);
    auto ring = dial.Picture("effects/dot").Fill().Untouchable().Colour(Color::Hex(0x8FE36A).WithAlpha(0.45f));
    ring->SetMode(ImageView::Mode::FilledRound);
    slot->coolDownFillImage = ring;
    slot->cooldownHolder = dial.Object();

    auto icon = plate.Picture("items/cannon").Fill(12, 30, 12, 6).Untouchable();
    icon->SetAspect(ImageView::Aspect::Whole);
    slot->icon = icon;
    auto shade = plate.Picture("ui/white").Fill(9, 13, 9, 9).Untouchable().Colour(Palette::Ink.WithAlpha(0.55f));
    slot->coolDownShading = shade.Hidden().Object();
    for (int i = 1; i < mostTurns; ++i) {
        auto mark = dial.Picture("effects/dot").Hang(0, 1).At(float(i - 1) * 16, 0).Size(16, 16).Untouchable();
        slot->cooldownSteps.push_back(mark.Hidden().Object());
    }
    slot->ammoText = plate.Text("1/1", 30).Hang(0.5f, 0).At(0, 3).Size(110, 44);
    slot->destroyedGraphics = plate.Picture("battle/ko").Fill(10, 14, 10, 8).Untouchable().Hidden().Object();
}

Ref<SceneObject> AddRow(Ui hud, const char* name, float side) {
    const float inwards = side < 0.5f ? 1.f : -1.f;
    auto row = hud.Box(name).Hang(side, 1).At(28 * inwards, -272).Size(2 * plateSize + 12, plateSize);
    for (float x : {-0.5f, 0.5f}) AddPlate(row, x * (plateSize + 12));
    // Before, the roofs of the castles that roll in are there.
    auto group = row.Add<CanvasGroup>();
    group->opacity = 0;
    GlobalEvents::OnMatchStarted.Add(group, [group] { Tweens::To(group, &CanvasGroup::opacity, 1, 0.4f); });
    return row.Hidden().Object();
}

}  // namespace

void AddSlotPlates(Ui hud, HelperItemsController& items) {
    items.helperSlotsParentPlayer = AddRow(hud, "PlayerItems", 0);
    items.helperSlotsParentEnemy = AddRow(hud, "EnemyItems", 1);
}
