#include "engine/ui/layout.h"
#include "home/result/card_rewards_panel.h"
#include "home/result/chest_opening_panel.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "ui/kit/icon.h"
#include "ui/motion/infinite_fade_image.h"

using namespace ProgressionPieces;

namespace {

constexpr Vec2 chestSize{400, 375}, pieceSize{172, 204};

void AddTurningRays(Ui parent, float size, Color color) {
    auto rays = parent.Picture("battle/rays").Size(size, size).Untouchable().Colour(color);
    rays.Spin(14);
}

Ref<UiParticles> AddSparks(Ui chest, const char* picture, Color color, int count, Emitter::Span size) {
    auto sparks = AddFlight(chest, picture, count);
    sparks->SetColor(color);
    sparks->duration = 0.08f;
    sparks->life = {0.5f, 1.1f};
    sparks->burst = {180, 560};
    sparks->size = size;
    sparks->sizeAtEnd = 0;
    return sparks;
}

Ref<SceneObject> MakeChest() {
    auto chest = SceneObject::CreateTemplate("Chest");
    chest->Add<UiRect>()->SetSize(chestSize);
    Ui ui(chest);
    auto item = chest->Add<ChestOpeningItem>();
    auto light = ui.Box("Light").Size(10, 10);
    AddTurningRays(light, 1000, Palette::Coins.WithAlpha(0.75f));
    light.Picture("effects/glow").Size(760, 760).Untouchable().Colour(Color::Hex(0xFFF3B0).WithAlpha(0.8f));
    item->rays = light.Hidden().Object();
    item->closedChestImage = ui.Picture("chests/bronze_closed").Size(chestSize.x, chestSize.y).Untouchable();
    item->openedChestImage = ui.Picture("chests/bronze_open").Size(chestSize.x, chestSize.y).Untouchable().Hidden();
    for (const auto& picture : {item->closedChestImage, item->openedChestImage}) {
        picture->Get<UiRect>()->SetPivot({0.5f, 0});
        picture->Get<UiRect>()->SetAnchoredPosition({0, -chestSize.y / 2});
    }
    item->sparks = {AddSparks(ui, "effects/star", Color::Hex(0xFFF3B0), 22, {50, 110}),
                    AddSparks(ui, "icons/coin", Color::White(), 14, {60, 90}),
                    AddSparks(ui, "effects/star", Color::Hex(0xFF8CF0), 12, {40, 80})};
    return chest;
}

Ref<SceneObject> MakePiece() {
    auto piece = SceneObject::CreateTemplate("Unit pieces");
    piece->Add<UiRect>()->SetSize(pieceSize);
    auto item = piece->Add<RewardUnitItem>();
    item->group = piece->Add<CanvasGroup>();
    item->group->blocksInput = false;
    Ui ui(piece);
    item->rarityBg = PlateOf(ui.Panel("Glow", Look::Glowing).Fill(2, 2, 2, 2).Untouchable());
    auto plate = ui.Panel("Plate", Look::Common).Fill().Untouchable();
    item->unitBackground = PlateOf(plate);
    item->unitImage = plate.Picture("icons/star").Fill(22, 52, 22, 20).Untouchable();
    item->unitImage->SetAspect(ImageView::Aspect::Whole);
    item->unitLevelField = ui.Text("", 26).Hang(0, 1).At(10, -8).Size(90, 36).Align(0).Shrink(14);
    Ref<Label> amount;
    auto bar = ui.Box("Pieces").Hang(0.5f, 0).At(0, 18).Size(144, 36);
    item->piecesSlider = AddPiecesBar(bar, {144, 36}, amount);
    item->countField = ui.Text("+0", 52).Hang(1, 0).At(6, 42).Size(140, 66).Align(1);
    item->nameField = ui.Text("", 30).Hang(0.5f, 1).At(0, 34).Size(190, 42).Shrink(20);
    item->upgradeArrow = ui.Picture("icons/upgrade").Hang(1, 1).At(12, 12).Size(58, 58).Untouchable().Hidden().Object();
    return piece;
}

template <class Counter>
Ref<Counter> AddCounter(Ui parent, const char* icon, float y, Ref<UiRect>& iconRect) {
    auto pill = parent.Panel(icon, Look::Inset).At(-850, y).Size(300, 104).Untouchable();
    auto counter = pill.template Add<Counter>();
    iconRect = pill.Box(icon).Hang(0, 0.5f).At(-28, 2).Size(128, 128);
    AddPortrait(Ui(iconRect->Object()), 0)->SetSprite(Sprite::Find(icon));
    counter->countField = pill.Text("+0", 64).Fill(100, 2, 16, 4).Shrink(30);
    return counter;
}

Ref<SceneObject> AddTapHint(Ui screen, float y) {
    auto hint = screen.Text(Words("generic_tapToContinue"), 50).Hang(0.5f, 0).At(0, y).Size(1000, 70);
    auto fade = hint.Add<InfiniteFadeImage>();
    fade->target = hint->Get<UiRect>();
    fade->fadeRange = {0.35f, 1};
    return hint.Object();
}

}  // namespace

void AddChestScreen(Ui layer) {
    auto screen = layer.Box("Chests").Fill();
    auto panel = screen.Add<ChestOpeningPanel>();
    screen.Add<CanvasGroup>();
    auto shade = screen.Picture("ui/white").Fill(-400, -400, -400, -400).Colour(Color::Hex(0x2A1A52));
    panel->tapToContinueButton = shade.Add<::Button>();
    shade.LeadsOut();
    auto sky = screen.Box("Sky").At(0, 230);
    AddTurningRays(sky, 2600, Color::Hex(0x7C5BD0).WithAlpha(0.55f));

    panel->chestPrefab = MakeChest();
    panel->unitCardPrefab = MakePiece();
    auto room = screen.Box("Chests").At(0, 210).Size(10, 10);
    panel->chestsHolder = room.Box("Row").Size(10, 10);

    auto rewards = screen.Box("Rewards").At(0, -236).Size(2160, 460);
    panel->cardsPanelGO = rewards.Object();
    auto counters = rewards.Box("Counters").Size(2160, 460);
    panel->countersRect = counters;
    Ref<UiRect> coin, wildCard;
    panel->rewardMoneyItem = AddCounter<RewardMoneyItem>(counters, "icons/coin", 70, coin);
    panel->rewardMoneyItem->coinIconRect = coin;
    panel->wildCardsItem = AddCounter<RewardWildCardsItem>(counters, "icons/wildcard", -70, wildCard);
    panel->wildCardsItem->iconRect = wildCard;
    panel->wildCardsItem->imagesToTurnGray = {wildCard->Object()->Child(0)->Get<Tessaro::Icon>()};
    panel->wildCardsItem->backgroundsToTurnGray = {panel->wildCardsItem->Get<Tessaro::Background>()};
    // Two rows fit between the chest and the words below.
    auto table = rewards.Box("Table").At(0, 20).Size(1240, 440);
    table->Place().SetLocalScale(Vec3::One() * 0.86f);
    auto cards = table.Box("Cards").Size(1240, 440);
    auto grid = cards.Add<GridLayout>();
    grid->cell = pieceSize;
    grid->spacing = {44, 74};  // all have their name above them
    grid->alignment = {0.5f, 0.5f};
    panel->gridLayoutRect = cards;
    panel->coinsPI = AddFlight(screen, "icons/coin", 14);
    panel->wildCardsPI = AddFlight(screen, "icons/wildcard", 8);
    panel->tapToContinueText = AddTapHint(screen, 16);
}

void AddCardRewards(Ui layer) {
    auto screen = layer.Box("CardRewards").Fill();
    auto panel = screen.Add<CardRewardsPanel>();
    screen.Add<CanvasGroup>();
    screen.Picture("ui/white").Fill(-400, -400, -400, -400).Colour(Color::Hex(0x2A1A52).WithAlpha(0.92f));
    AddTurningRays(screen, 1900, Palette::Coins.WithAlpha(0.35f));
    auto cards = screen.Box("Cards").Size(1700, 400);
    auto grid = cards.Add<GridLayout>();
    grid->cell = cardSize;
    grid->spacing = {40, 40};
    grid->alignment = {0.5f, 0.5f};
    panel->cardHolder = cards.Object();
    panel->menuCardPrefab = MakeRewardCard();
    auto press = screen.Picture("ui/white").Fill(-400, -400, -400, -400).Colour(Color::Clear());
    press.As<::Button>().OnClick(panel, &CardRewardsPanel::ClosePanel);
    panel->pressDetector = press.Object();
    press.LeadsOut();
    AddTapHint(screen, 60);
}
