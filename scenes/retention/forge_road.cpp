#include "scenes/retention/forge_road.h"

#include "engine/ui/ui_particles.h"
#include "home/progression/cards/simple_reward_items.h"
#include "home/retention/forge/forge_progress_point.h"
#include "home/retention/forge/forge_reward_items.h"
#include "scenes/kit/upgrade_flash.h"
#include "ui/motion/infinite_rotate_image.h"

namespace {

constexpr Vec2 cardSize{176, 196};
constexpr float cardPlace = 172;  // above and below the road

void Sway(Ui picture) {
    auto motion = picture.Add<InfiniteRotateImage>();
    motion->waitForPermission = true;
    motion->rotationAngle = 6;
    motion->pauseDuration = 1.2f;
}

Ref<SceneObject> AddTick(Ui card) {
    return card.Picture("icons/tick").Hang(1, 1).At(14, 14).Size(64, 64).Untouchable().Object();
}

// What a level gives: both forms lie on the same card.
template <class Item>
Ref<Item> AddReward(Ui point, const char* name, float y) {
    auto card = point.Box(name).At(0, y).Size(cardSize.x, cardSize.y);
    auto item = card.Add<Item>();
    if constexpr (std::is_same_v<Item, ForgePassRewardItem>) {
        item->bgGlow = card.Panel("Pass", Look::Legendary).Fill().Untouchable().Object();
        item->unclaimableBg = card.Panel("Lost", Look::Off).Fill().Untouchable().Hidden().Object();
    } else {
        card.Panel("Plate", Look::Rare).Fill().Untouchable();
    }
    const auto form = [&](const char* form, Ref<SceneObject>& whole, Ref<ImageView>& picture, Ref<Label>& amount) {
        auto box = card.Box(form).Fill();
        whole = box.Object();
        auto image = box.Picture("icons/chest").At(0, 22).Size(112, 112).Untouchable();
        image->SetAspect(ImageView::Aspect::Whole);
        Sway(image);
        picture = image;
        amount = box.Text("", 42).Hang(0.5f, 0).At(0, 12).Size(cardSize.x - 16, 54).Shrink(18);
    };
    form("Currency", item->currencyRewardGO, item->currencyRewardImage, item->currencyRewardField);
    form("Chest", item->chestRewardGO, item->chestRewardImage, item->chestRewardField);
    if constexpr (std::is_same_v<Item, ForgePassRewardItem>)
        item->lockedGO = card.Picture("icons/lock").Hang(1, 1).At(14, 14).Size(64, 64).Untouchable().Object();
    item->collectedGO = AddTick(card);
    return item;
}

Ref<UnlockForgeRewardItem> AddUnlock(Ui point, const Ref<ForgeProgressPoint>& owner) {
    auto card = point.Box("Unlock").At(0, cardPlace).Size(cardSize.x, cardSize.y);
    auto item = card.Add<UnlockForgeRewardItem>();
    card.Picture("battle/rays").Size(330, 330).Colour(Palette::Coins.WithAlpha(0.7f)).Untouchable();
    card.Panel("Plate", Look::Epic).Fill().Untouchable();
    owner->levelReachUnlockGO = card.Panel("Reached", Look::Legendary).Fill().Untouchable().Object();
    const auto thing = [&](const char* name) {
        auto box = card.Box(name).Fill();
        auto utility = box.Add<SimpleMenuUtilityItem>();
        auto picture = box.Picture("icons/gift").At(0, 10).Size(130, 130).Untouchable();
        picture->SetAspect(ImageView::Aspect::Whole);
        Sway(picture);
        utility->utilityImage = picture;
        auto news = box.Panel("New", Look::Danger).Hang(0.5f, 0).At(0, -14).Size(130, 56).Untouchable();
        news.Text(Words("forge_new"), 34).Fill(8, 8, 8, 2).Shrink(18);
        utility->newLabel = news.Object();
        return utility;
    };
    item->helperItem = thing("Helper");
    item->wheel = thing("Wheel");
    item->sparklePI = AddSparks(card, 12);
    item->collectedGO = AddTick(card);
    owner->levelUnlockLabel = card.Text("", 34).Hang(0, 1).At(10, -6).Size(60, 44);
    return item;
}

Ref<SceneObject> AddRoad(Ui point, const char* name, Color color) {
    auto road = point.Picture("ui/bar_fill").Size(forgePointSize.x, 30).Colour(color).Untouchable();
    road.Object()->name = name;
    road->SetMode(ImageView::Mode::Sliced);
    road->Get<UiRect>()->SetPivot({0, 0.5f});
    return road.Object();
}

}  // namespace

Ref<UiRect> MakeForgePoint() {
    auto root = SceneObject::CreateTemplate("ForgePoint");
    root->Add<UiRect>()->SetSize(forgePointSize);
    auto item = root->Add<ForgeProgressPoint>();
    Ui point(root);
    AddRoad(point, "Road", Color::Hex(0x39447A));
    item->progressFill = AddRoad(point, "Done", Color::White());
    item->highlightObject =
        point.Picture("effects/glow").Size(190, 190).Colour(Palette::Coins.WithAlpha(0.6f)).Untouchable().Object();

    auto star = point.Box("Star").Size(90, 84);
    item->starContent = star.Object();
    star.Picture("forge/star_off").Fill().Untouchable();
    item->blueStar = star.Picture("forge/star_on").Fill().Untouchable().Object();

    auto level = point.Box("Level").Fill();
    item->levelContent = level.Object();
    item->normalRewardItem = AddReward<BaseForgeRewardItem>(level, "Reward", cardPlace);
    item->passRewardItem = AddReward<ForgePassRewardItem>(level, "PassReward", -cardPlace);
    item->unlockForgeRewardItem = AddUnlock(level, item);
    level.Picture("forge/level_off").Size(124, 118).Untouchable();
    item->levelReachedGO = level.Picture("forge/level_on").Size(124, 118).Untouchable().Object();
    item->levelLabel = level.Text("", 50).At(0, 2).Size(96, 70);
    return root->Get<UiRect>();
}
