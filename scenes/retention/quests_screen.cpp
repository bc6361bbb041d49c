#include "engine/ui/layout.h"
#include "engine/ui/ui_particles.h"
#include "home/retention/quests/quests_bonus_item.h"
#include "home/retention/quests/quests_panel.h"
#include "home/retention/quests/shoot_with_different_units_quest_ui_handler.h"
#include "home/retention/quests/ui_quest_item.h"
#include "home/retention/quests/ui_quests_handler.h"
#include "scenes/kit/zoomed_room.h"
#include "scenes/retention/hub_screens.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/motion/manual_pulse.h"

using namespace HubPieces;

namespace {

constexpr Vec2 card{424, 364};
constexpr float gap = 22, height = 850;

Ref<UiParticles> AddSparks(Ui parent, Vec2 at, int count) {
    auto sparks = parent.Box("Sparks").At(at.x, at.y).Size(10, 10).Add<UiParticles>();
    sparks->sprite = Sprite::Find("icons/star");
    sparks->count = count;
    sparks->burst = {140, 260};
    sparks->size = {24, 44};
    return sparks;
}

Ref<ShootWithDifferentUnitsQuestUIHandler> AddUnitIcons(Ui plate) {
    auto box = plate.Box("Units").Hang(0, 1).At(14, -16).Size(196, 168);
    box.Add<GridLayout>()->alignment = {0.5f, 0.5f};
    auto units = box.Add<ShootWithDifferentUnitsQuestUIHandler>();
    units->unknownUnitSprite = "quests/unknown";
    for (int i = 0; i < 9; ++i) {
        auto icon = box.Picture("quests/unknown").Untouchable();
        icon->SetAspect(ImageView::Aspect::Whole);
        icon.Picture("icons/tick").Hang(1, 0).Size(34, 34).Untouchable();
        units->unitIcons.push_back(icon);
    }
    return units;
}

void AddReward(Ui plate, const Ref<UIQuestItem>& item) {
    auto box = plate.Panel("Reward", Look::Inset).Hang(0.5f, 0).At(0, 26).Size(card.x - 44, 92).Untouchable();
    auto picture = box.Picture("icons/coin").Hang(0, 0.5f).At(40, 2).Size(98, 98).Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    item->rewardImage = picture;
    item->rewardAmount = box.Text("", 46).Fill(146, 0, 84, 0).Align(0).Shrink(20);
    auto wild = box.Picture("icons/wildcard").Hang(0, 0.5f).At(40, 2).Size(98, 98).Untouchable();
    item->wildCardsReward = wild.Object();
    item->wildCardsRewardAmount = wild.Text("", 46).Hang(0, 0.5f).At(106, 0).Size(180, 70).Align(0).Shrink(20);
    item->claimedCheck = box.Picture("icons/tick").Hang(1, 0.5f).At(-10, 2).Size(76, 76).Untouchable().Object();
    item->searchIcon = box.Picture("icons/arrow_right").Hang(1, 0.5f).At(-16, 0).Size(50, 50).Untouchable().Object();
}

Ref<SceneObject> MakeQuest() {
    auto quest = SceneObject::CreateTemplate("Quest");
    quest->Add<UiRect>()->SetSize(card);
    auto item = quest->Add<UIQuestItem>();
    auto plate = Ui(quest).Panel("Plate", Look::Card).Fill();
    item->mainBackground = plate->Get<Tessaro::Background>();
    quest->Add<::Button>();
    quest->Add<ManualPulse>()->pulseScale = 1.04f;

    auto picture = plate.Picture("icons/star").Hang(0, 1).At(32, -20).Size(156, 156).Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    item->questImage = picture;
    item->shootWithDifferentUnits = AddUnitIcons(plate);
    item->questDescription = plate.Text("", 36).Hang(1, 1).At(-16, -20).Size(card.x - 208, 158).Shrink(24);

    auto bar = plate.Bar().Hang(0.5f, 0).At(0, 130).Size(card.x - 44, 50);
    item->progressSlider = bar;
    item->progressBackground = bar->fill->Get<ImageView>();
    item->progressField = bar.Text("", 34).Fill(10, 0, 10, 0);
    AddReward(plate, item);
    item->readyToClaimPI = AddSparks(plate, {0, 0}, 10);
    item->uncompletedQCS = {"card", Color::White()};
    item->completedQCS = {"glowing", Color::Hex(0x9BFF7A)};
    item->claimedQCS = {"common", Color::Hex(0x9BFF7A)};
    return quest;
}

Ref<UIQuestsHandler> AddPeriod(Ui row, const char* title) {
    const float width = 3 * card.x + 2 * gap;
    auto section = row.Box(title).Size(width, height);
    auto handler = section.Add<UIQuestsHandler>();
    section.Text(Words(title), 54).Hang(0, 1).At(4, 0).Size(560, 76).Align(0).Shrink(20);
    auto clock = section.Panel("Clock", Look::Inset).Hang(1, 1).At(0, -4).Size(600, 68).Untouchable();
    clock.Picture("icons/clock").Hang(0, 0.5f).At(-16, 2).Size(78, 78).Untouchable();
    handler->timeRemainingField = clock.Text("", 36).Fill(66, 0, 20, 0).Shrink(20);
    auto fresh = section.Panel("New", Look::Danger).Hang(0, 1).At(566, 0).Size(130, 76).Untouchable();
    fresh.Text(Words("quests_new"), 40).Fill(14, 12, 14, 4).Shrink(20);
    fresh.Add<InfinitePulse>()->pulseScale = 1.1f;
    handler->newDayWeekGO = fresh.Hidden().Object();

    auto box = section.Box("Quests").Hang(0.5f, 0).Size(width, 2 * card.y + gap);
    auto grid = box.Add<GridLayout>();
    grid->cell = card;
    grid->spacing = {gap, gap};
    grid->columns = 3;
    handler->questGrid = box.Object();
    handler->itemTemplate = MakeQuest();
    return handler;
}

Ref<QuestsBonusItem> AddBonus(Ui row) {
    auto plate = row.Panel("Bonus", Look::Special).Size(440, height);
    auto item = plate.Add<QuestsBonusItem>();
    item->claimButton = plate.Add<::Button>();
    item->claimButton->tints.disabled = Color::White();
    Made<::Button>(item->claimButton).OnClick(item, &QuestsBonusItem::ClaimReward);
    plate.Text(Words("quests_title_bonus"), 50).Hang(0.5f, 1).At(0, -26).Size(390, 80).Shrink(20);
    item->outerGlow = plate.Picture("battle/rays").At(0, 60).Size(430, 430).Untouchable();
    item->innerGlow = plate.Picture("battle/rays").At(0, 60).Size(290, 290).Untouchable();
    auto chest = plate.Picture("icons/chest").At(0, 60).Size(300, 300).Untouchable();
    chest->SetAspect(ImageView::Aspect::Whole);
    chest.Add<InfinitePulse>()->pulseScale = 1.05f;
    item->rewardImage = chest;
    item->claimedCheck = plate.Picture("icons/tick").At(0, 60).Size(200, 200).Untouchable().Object();
    plate.Text(Words("quests_bonus_hint"), 36).Hang(0.5f, 0).At(0, 124).Size(380, 100).Shrink(20);
    auto bar = plate.Bar().Hang(0.5f, 0).At(0, 48).Size(370, 64);
    item->progressSlider = bar;
    item->innerBackground = bar->Get<ImageView>();
    item->progressBackground = bar->fill->Get<ImageView>();
    item->progressField = bar.Text("", 40).Fill(10, 0, 10, 0);
    item->readyToClaimPI = AddSparks(plate, {0, 60}, 14);
    const Color faint = Color::White().WithAlpha(0.12f), gold = Palette::Coins;
    item->uncompletedQBCS = {faint, Color::White(), faint, Color::White()};
    item->completedQBCS = {gold.WithAlpha(0.8f), Color::White(), Color::White(), Color::Hex(0x9BFF7A)};
    item->claimedQBCS = {faint, Color::Hex(0xC9CED8), faint, Color::Hex(0x9BFF7A)};
    return item;
}

}  // namespace

void AddQuestsScreen(Ui layer) {
    auto screen = AddScreen(layer, "Quests");
    auto panel = screen.Add<QuestsPanel>();
    panel->canvasGroup = screen.Add<CanvasGroup>();

    auto view = AddZoomedRoom(screen.Box("Page").Fill(0, 20, 0, 170)).Row();
    view->content->Get<LineLayout>()->margins = {44, 44, 0, 0};
    panel->scrollRect = view;
    Ui row(view->content->Object());

    panel->questsBonusItem = AddBonus(row);
    panel->dailyQuestHandler = AddPeriod(row, "quests_title_daily");
    panel->weeklyQuestHandler = AddPeriod(row, "quests_title_weekly");
    panel->touchBlocker = screen.Picture("ui/white").Fill().Colour(Color::Clear()).Hidden().Object();
}
