/*
 * Makes the tags that float over the castle while it is being built, and the frame around a chosen
 * one. A tag has a tap box on its root and a world canvas below it, on which the prices, icons and
 * pointer are laid out in screen-like units. The makers store labels and alternative holders in
 * the tag's component, which can then switch between states by turning holders on and off.
 */
#include "scenes/castle/castle_tags.h"

#include "engine/physics/box_collider.h"
#include "engine/physics/layers.h"
#include "home/workshop/editor/add_castle_part.h"
#include "home/workshop/editor/upgrade_castle_part.h"
#include "scenes/kit/ui.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/motion/infinite_y_bounce.h"
#include "ui/motion/pop_in_on_enable.h"

namespace {

constexpr float side = 220;         // of a tag
// A sheet of 220 comes out at 220 / 230, about 0.96 units, so tags on neighbouring blocks of size
// 1 do not touch.
constexpr float scale = 1 / 230.f;  // to the size of a block, with a little room between
constexpr int inFrontOfEngineers = 60;

Ref<SceneObject> MakeTag(const char* name) {
    auto tag = SceneObject::CreateTemplate(name);
    tag->layer = Layers::TapMarker;
    auto finger = tag->Add<BoxCollider>();
    // Slightly smaller than a block, so the boxes of two neighbouring tags do not overlap and a
    // tap meets one of them.
    finger->SetBox({}, {0.98f, 0.98f});
    finger->SetTrigger(true);
    return tag;
}

Ui AddSheet(const Ref<SceneObject>& tag, int order = inFrontOfEngineers) {
    auto sheet = SceneObject::Create("Sheet", tag);
    sheet->Add<UiRect>()->SetSize({side, side});
    auto canvas = sheet->Add<Canvas>();
    canvas->space = Canvas::Space::World;
    canvas->order = order;
    sheet->transform.SetLocalPosition({});
    sheet->transform.SetLocalScale({scale, scale, 1});
    return Ui(sheet);
}

// Sizes follow from the height: at 86 the text is about 74 high and starts 76 from the left, clear
// of the icon. The label is returned empty for the tag to fill.
Ref<Label> AddPrice(Ui holder, const char* icon, float y, float height) {
    auto pill = holder.Panel(icon, Look::Inset).At(6, y).Size(206, height);
    pill.Picture(icon).Hang(0, 0.5f).At(-12, 2).Size(height, height);
    return pill.Text("", height * 0.86f).Fill(height - 10, 0, 6, 2).Shrink(20);
}

Ref<SceneObject> AddHand(Ui sheet) {
    auto place = sheet.Box("Hand").At(0, 190).Size(120, 160);
    // The hop moves the picture inside its box, from 0 to 40, so the box itself keeps its place.
    // The box is what gets returned and switched on.
    auto hop = place.Picture("battle/pointer").Size(130, 172).Add<InfiniteYBounce>();
    hop->startY = 0;
    hop->targetY = 40;
    place.Hidden();
    return place.Object();
}

}  // namespace

Ref<SceneObject> MakeAddTag() {
    auto object = MakeTag("New block");
    auto tag = object->Add<AddCastlePart>();
    auto sheet = AddSheet(object);
    auto whole = sheet.Box("Whole").Fill();
    // The pop-in acts on this box and not on the root, so the tap box keeps its full size from the
    // start.
    whole.Add<PopInOnEnable>()->animationDuration = 0.25f;
    whole.Picture("castle/block_ghost").Fill();

    auto open = whole.Box("Open").Fill();
    auto breathing = open.Box("Breathing").At(0, 44).Size(116, 116);
    breathing.IconButton("plus", Look::Primary).Size(116, 116).Object()->Child(0)->Get<UiRect>()->SetSize({76, 76});
    // The pulse sits on a wrapper around the button and leaves the button's own scale alone.
    auto breath = breathing.Add<InfinitePulse>();
    breath->pulseScale = 1.09f;
    breath->pulseDuration = 0.7f;
    tag->priceText = AddPrice(open, "icons/wood", -66, 86);
    tag->unlockedHolder = open.Object();
    // Lock and open part lie over each other on the ghost block; the tag starts open. The ghost
    // belongs to neither and stays in both states.
    tag->lockedHolder = whole.Picture("icons/lock").Size(120, 120).Hidden().Object();
    tag->tutorialPointer = AddHand(sheet);
    return object;
}

Ref<SceneObject> MakeUpgradeTag() {
    auto object = MakeTag("Better block");
    auto tag = object->Add<UpgradeCastlePart>();
    auto sheet = AddSheet(object);

    auto paid = sheet.Box("Paid").Fill();
    auto arrow = paid.Box("Arrow").At(0, 78).Size(84, 84);
    arrow.Picture("icons/upgrade").Size(96, 96).Colour(Color::Hex(0x8EF06A));
    auto breath = arrow.Add<InfinitePulse>();
    breath->pulseScale = 1.12f;
    breath->pulseDuration = 0.7f;
    tag->priceText = AddPrice(paid, "icons/wood", 4, 74);
    // The two prices are 76 apart at a height of 74, which leaves 2 between them.
    tag->moneyPriceText = AddPrice(paid, "icons/coin", -72, 74);
    tag->normalUI = paid.Object();

    // The free form takes the place of the paid one and starts hidden. Its three icons share one
    // spot, and the video is the one switched on at first, so showing another means hiding it.
    auto free = sheet.Panel("Free", Look::Special).Size(180, 160);
    tag->watchAdIcon = free.Picture("icons/video").Size(110, 110).Object();
    tag->noRVBoughtUI = free.Picture("icons/gift").Size(110, 110).Hidden().Object();
    tag->spinner = free.Picture("icons/retry").Size(110, 110).Hidden().Object();
    tag->RVUI = free.Hidden().Object();
    tag->tutorialPointer = AddHand(sheet);
    return object;
}

Ref<SceneObject> MakeTagMark() {
    auto mark = SceneObject::Create("Chosen tag");
    // One order below the tags, 59 against 60, so the frame glows from behind. It reaches 14
    // beyond the sheet on each side: 248 across, or about 1.08 units.
    auto frame = AddSheet(mark, inFrontOfEngineers - 1).Panel("Frame", Look::Glowing).Fill(-14, -14, -14, -14);
    auto breath = frame.Untouchable().Add<InfinitePulse>();
    breath->pulseScale = 1.05f;
    mark->SetActive(false);
    return mark;
}
