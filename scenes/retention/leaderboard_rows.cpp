#include "scenes/retention/leaderboard_rows.h"

#include "engine/ui/layout.h"
#include "engine/ui/ui_particles.h"
#include "home/retention/leaderboard/wlb_fake_player_item.h"
#include "home/retention/leaderboard/wlb_milestone_item.h"
#include "home/retention/leaderboard/wlb_player_item.h"
#include "home/retention/leaderboard/wlb_reward_info_item.h"
#include "home/retention/leaderboard/wlb_rotating_info.h"
#include "player/career/profile_icon.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"

namespace LeaderboardRows {
namespace {

void WishFor(Ui element, Vec2 room) {
    element.Object()->Get<UiRect>()->SetSize(room);
    auto wish = element.Add<LayoutElement>();
    wish->preferredWidth = room.x;
    wish->preferredHeight = room.y;
}

Ref<SceneObject> Template(const char* name, Vec2 room) {
    auto made = SceneObject::CreateTemplate(name);
    made->Add<UiRect>();
    WishFor(Ui(made), room);
    return made;
}

// Rank, picture, name and points, for the player and the rivals alike.
template <class Item>
void FillRow(Ui row, const Ref<Item>& item, const char* style) {
    auto plate = row.Panel("Plate", Look::TabOff).Fill().Untouchable();
    item->background = plate->template Get<Tessaro::Background>();
    item->background->SetStyle(Tessaro::BackgroundStyle::Find(style));
    item->rankField = plate.Text("", 52).Hang(0, 0.5f).At(18, 3).Size(106, 70).Shrink(30);
    auto frame = plate.Panel("Portrait", Look::TabOff).Hang(0, 0.5f).At(134, 3).Size(78, 78).Untouchable();
    item->profileIcon = frame.template Add<ProfileIcon>();
    item->profileIcon->icon = frame.Picture("profile/knight").Fill(5, 9, 5, 5).Untouchable();
    item->playerNameField = plate.Text("", 42).Hang(0, 0.5f).At(232, 3).Size(370, 64).Align(0).Shrink(22);
    plate.Picture("icons/sword").Hang(1, 0.5f).At(-116, 3).Size(56, 56).Untouchable();
    item->pointsField = plate.Text("", 46).Hang(1, 0.5f).At(-16, 3).Size(96, 64);
}

}  // namespace

Ref<SceneObject> MakeRival() {
    auto row = Template("Rival", size);
    FillRow(Ui(row), row->Add<WLBFakePlayerItem>(), "rowStandard");
    return row;
}

Ref<SceneObject> MakeMilestone() {
    auto line = Template("Milestone", {size.x, 44});
    Ui ui(line);
    auto item = line->Add<WLBMilestoneItem>();
    auto beam = ui.Picture("ui/bar_fill").Fill(90, 14, 90, 14).Untouchable();
    beam->SetMode(ImageView::Mode::Sliced);
    item->gradientGlowImage = beam;
    ui.Picture("icons/gift").Size(62, 62).Untouchable();
    return line;
}

Ref<WLBPlayerItem> AddPlayer(Ui parent, const char* name) {
    auto row = parent.Box(name);
    WishFor(row, size);
    row.Add<CanvasGroup>();
    auto item = row.Add<WLBPlayerItem>();
    FillRow(row, item, "rowPlayer");
    auto arrows = Ui(item->pointsField->Object()).Box("Sparks").Size(10, 10).Add<UiParticles>();
    arrows->sprite = Sprite::Find("icons/star");
    arrows->count = 8;
    arrows->life = {0.5f, 0.8f};
    arrows->burst = {60, 130};
    arrows->size = {24, 40};
    item->arrowsPI = arrows;
    return item;
}

Ref<WLBRewardInfoItem> AddRewardCard(Ui parent, Vec2 cardSize, bool isAnimated) {
    auto card = parent.Box("Reward");
    WishFor(card, cardSize);
    auto item = card.Add<WLBRewardInfoItem>();
    item->animatedVersion = isAnimated;
    item->lockedGO = card.Panel("Locked", Look::TabOff).Fill().Untouchable().Object();
    item->unlockedGO = card.Panel("Reached", Look::Legendary).Fill().Untouchable().Object();
    item->titleField = card.Text("", 46).Hang(0, 1).At(30, -12).Size(cardSize.x - 130, 62).Align(0).Shrink(22);
    auto tick = card.Picture("icons/tick").Hang(1, 1).At(-18, -12).Size(62, 62).Untouchable();
    item->collectedGO = tick.Object();

    const float low = isAnimated ? 12 : 60;
    const auto amount = [&](const char* icon, float x, Ref<ImageView>& picture, Ref<Label>& number) {
        picture = card.Picture(icon).Hang(0, 0).At(x, low).Size(64, 64).Untouchable();
        picture->SetAspect(ImageView::Aspect::Whole);
        number = card.Text("", 42).Hang(0, 0).At(x + 76, low + 2).Size(cardSize.x / 2 - 104, 60).Align(0).Shrink(22);
    };
    amount("icons/coin", 26, item->coinsImage, item->coinsField);
    amount("icons/wood", cardSize.x / 2, item->woodImage, item->woodField);
    if (!isAnimated) {
        auto note = card.Box("Note").Hang(0.5f, 0).At(0, 16).Size(cardSize.x - 50, 44);
        item->descriptionField = note.Text("", 30).Fill();
        item->rotatingInfo = note.Add<WLBRotatingInfo>();
    }
    auto sparks = card.Box("Sparks").Size(10, 10).Add<UiParticles>();
    sparks->sprite = Sprite::Find("icons/star");
    sparks->count = 14;
    sparks->burst = {120, 260};
    sparks->size = {30, 54};
    item->unlockPI = sparks;
    return item;
}

}  // namespace LeaderboardRows
