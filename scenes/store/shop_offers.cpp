#include "core/game_settings.h"
#include "engine/base/format.h"
#include "engine/ui/layout.h"
#include "home/store/iap/forge_pass_store_controller.h"
#include "home/store/iap/iap_ui_items.h"
#include "home/store/iap/no_rv_store_controller.h"
#include "home/store/iap/resources_pack_store_controller.h"
#include "home/store/offers/iap_offers_controller.h"
#include "home/store/offers/prize_display_element.h"
#include "scenes/kit/currency_icon.h"
#include "scenes/kit/find.h"
#include "scenes/progression/pieces.h"
#include "scenes/store/shop_pieces.h"

namespace ShopPieces {

namespace {

constexpr Vec2 priceSize{400, 136}, pricePlace{0, 34};
constexpr Vec2 prizeSize{170, 206};

// A great offer: a plate with a heading, a picture in a light of its own, and the price.
struct Card {
    Made<ImageView> plate;
    Ref<SceneObject> light;
    Made<ImageView> picture;
    Ref<Label> title;

    // All of it loses its colours once it is owned.
    void TurnGreyWith(OfferGreying& greying) const {
        greying.backgroundsToTurnGrayscale.push_back(plate->Get<Tessaro::Background>());
        greying.imagesToTurnGrayscale.push_back(picture->Get<Tessaro::Icon>());
        greying.textsToTurnGray.push_back(title);
        greying.gameObjectsToDisableOncePurchased.push_back(light);
    }
};

Card AddCard(Ui part, const char* title, const char* style, const char* picture, Vec2 at, float size) {
    auto plate = Plate(part, title, style).Fill(0, 10, 0, 10);
    auto light = AddLight(plate, at, size * 1.4f, 0.25f);
    const float width = part.Object()->Get<UiRect>()->Size().x;
    auto heading = plate.Text(Words(title), 66).Hang(0.5f, 1).At(0, -22).Size(width - 60, 92).Shrink(20);
    return {plate, light, Drawing(plate, picture, {size, size * 0.83f}).At(at.x, at.y), heading};
}

template <class Tile>
Ref<Tile> Seller(Page& page, const Card& card, const std::shared_ptr<IAPItemDataSO>& item, Vec2 priceAt = pricePlace) {
    auto tile = card.plate.Add<Tile>();
    tile->itemDataSO = item;
    AddPrice(card.plate, *tile, priceSize, priceAt);
    page.Sell(tile);
    return tile;
}

Made<UiRect> AddRow(Ui plate, Vec2 at, float width, float spacing = 18) {
    auto row = plate.Box("Prizes").At(at.x, at.y).Size(width, prizeSize.y);
    auto line = row.Add<LineLayout>();
    line->spacing = spacing;
    line->alignment = {0.5f, 0.5f};
    return row;
}

Ref<PrizeDisplayElement> AddPrize(Ui row, const char* icon) {
    auto slot = Plate(row, icon, "shopPrize").Size(prizeSize.x, prizeSize.y).Untouchable();
    auto prize = slot.Add<PrizeDisplayElement>();
    AddLight(slot, {0, 26}, 180);
    prize->imagesToTurnGray = {Drawing(slot, icon, {122, 122}).At(0, 28)->Get<Tessaro::Icon>()};
    prize->backgroundsToTurnGray = {slot->Get<Tessaro::Background>()};
    prize->amountText = slot.Text("", 46).Hang(0.5f, 0).At(0, 14).Size(prizeSize.x - 16, 58).Shrink(20);
    return prize;
}

// The currencies of the item, with the amounts that the tile writes.
std::vector<Ref<PrizeDisplayElement>> AddCurrencies(Ui row, UIItem& tile) {
    std::vector<Ref<PrizeDisplayElement>> prizes;
    for (const auto& reward : tile.itemDataSO->rewards)
        if (auto currency = dynamic_cast<CurrencyRewardData*>(reward.get())) {
            prizes.push_back(AddPrize(row, IconOf(currency->currencyType)));
            tile.rewardsAmountText.push_back(prizes.back()->amountText);
        }
    return prizes;
}

Ref<PrizeDisplayElement> AddUnit(Ui row) {
    auto card = Instantiate(ProgressionPieces::MakeRewardCard(), row.Object());
    auto item = card->Get<MenuUnitItem>();
    auto prize = card->Add<PrizeDisplayElement>();
    prize->menuUnitItem = item;
    prize->amountText = item->piecesAmountText;
    prize->patternToTurnGray = item->unitBackground;
    prize->imagesToTurnGray = {item->unitImage->Get<Tessaro::Icon>()};
    return prize;
}

// How long what was bought still lasts, in the place of the price.
void AddClock(const Card& card, TimedStorePanel& panel, UIItem& tile) {
    auto clock = card.plate.Panel("Clock", Look::Inset).Hang(0.5f, 0).At(0, 44).Size(priceSize.x, 110).Untouchable();
    clock.Picture("icons/clock").Hang(0, 0.5f).At(-18, 2).Size(116, 116).Untouchable();
    panel.countDownText = clock.Text("", 50).Fill(104, 2, 20, 4).Shrink(20);
    panel.countDownText->Change([](TextFormat& f) { f.wraps = false; });  // it is read at a glance
    panel.activeUI = clock.Hidden().Object();
    panel.nonActiveUI = tile.purchaseButton->Object();
    panel.purchaseButton = tile.purchaseButton;
}

// How long it will last, beside the price.
void AddDays(const Ref<Button>& price, int days) {
    auto badge = Ui(price->Object()).Panel("Days", Look::Inset).Hang(1, 0.5f).At(194, 6).Size(166, 70).Untouchable();
    badge.Picture("icons/clock").Hang(0, 0.5f).At(-14, 2).Size(78, 78).Untouchable();
    badge.Text(std::to_string(days) + Words("clock_days"), 42).Fill(62, 0, 12, 2).Shrink(22);
}

// Four units that come at once. IAP_OffersController says which.
Ref<SceneObject> AddUnits(Ui plate, NoneConsumableIAPUIItem& tile, float y) {
    auto units = plate.Box("Units").At(0, y).Size(1080, 290);
    auto line = units.Add<LineLayout>();
    line->spacing = 34;
    line->alignment = {0.5f, 0.5f};
    for (int i = 0; i < 4; ++i) {
        auto unit = AddUnit(units);
        tile.greying.prizesToTurnGrayscale.push_back(unit);
        tile.greying.gameObjectsToDisableOncePurchased.push_back(unit->menuUnitItem->rarityBg->Object());
    }
    tile.showCardRewardsPanel = true;
    tile.delayAfterBuy = 1.2f;
    return units.Object();
}

// As all of these: it isn't there when nobody sells the product.
void AddSpecialOffer(Page& page, IAP_OffersController& offers) {
    const auto item = IAPItemDataSO::FindProduct("ravelok.special.offer");
    if (!item) return;
    auto part = page.AddPart(ShopPartType::SpecialOfferPart, "Special offer", 1180);
    auto card = AddCard(part, "offer_special", "shopSpecial", "offers/special", {-330, -190}, 430);
    constexpr Vec2 priceAt{230, 34};
    auto tile = Seller<NoneConsumableIAPUIItem>(page, card, item, priceAt);
    tile->alreadyPurchasedOverlay = AddOwned(card.plate, priceSize, priceAt);
    card.TurnGreyWith(tile->greying);
    offers.specialOfferIAPGrid = AddUnits(card.plate, *tile, 158);
    offers.specialOfferPanel = tile;
    for (const auto& prize : AddCurrencies(AddRow(card.plate, {230, -128}, 640), *tile))
        tile->greying.prizesToTurnGrayscale.push_back(prize);
}

// There are two of them, for ever and for some days. The player sees one.
Ref<ForgePass_StorePanel> AddForgePass(Page& page, const char* product, Ui part, bool isTemporary) {
    const auto item = IAPItemDataSO::FindProduct(product);
    if (!item) return nullptr;
    auto card = AddCard(part, "forgePass_title", "shopForge", "shop/forge_pass", {0, 174}, 330);
    auto panel = card.plate.Add<ForgePass_StorePanel>();
    Ref<IAPUIItem> tile;
    if (isTemporary) {
        tile = Seller<IAPUIItem>(page, card, item);
        tile->disablePurchaseButtonOnPurchase = true;
        AddClock(card, *panel, *tile);
        AddDays(tile->purchaseButton, Ravelok::ForgeFeatures::GetConfig()->passDayDuration);
    } else {
        auto single = Seller<NoneConsumableIAPUIItem>(page, card, item);
        single->alreadyPurchasedOverlay = AddOwned(card.plate, priceSize, pricePlace);
        card.TurnGreyWith(single->greying);
        tile = single;
        panel->purchaseButton = tile->purchaseButton;
    }
    tile->showCardRewardsPanel = true;
    tile->delayAfterBuy = 1.2f;
    panel->item = tile;
    panel->youGetRewardsText = card.plate.Text("", 42).At(0, 8).Size(760, 60).Shrink(20);
    auto row = AddRow(card.plate, {0, -134}, 780);
    panel->coinsDisplay = AddPrize(row, "icons/coin");
    panel->woodDisplay = AddPrize(row, "icons/wood");
    panel->gemsDisplay = AddPrize(row, "icons/gem");
    panel->cardsDisplay = AddPrize(row, "effects/card");
    panel->noRewardsColectedYetText =
        card.plate.Text(Words("shop_forgePass_empty"), 48).At(0, -96).Size(740, 150).Shrink(20);
    return panel;
}

Ref<SceneObject> AddNoVideos(Page& page, const char* product, Ui part, const std::string& words, bool isTemporary) {
    const auto item = IAPItemDataSO::FindProduct(product);
    if (!item) return nullptr;
    auto card = AddCard(part, "offer_noVideos", "shopVideos", "shop/no_videos", {0, 130}, 440);
    card.plate.Text(words, 44).At(0, -164).Size(520, 170).Shrink(20);
    auto tile = Seller<RemoveAdsIAPUIItem>(page, card, item);
    if (!isTemporary) {
        tile->alreadyPurchasedOverlay = AddOwned(card.plate, priceSize, pricePlace);
        return card.plate.Object();
    }
    tile->disablePurchaseButtonOnPurchase = true;
    auto panel = card.plate.Add<NoRV_StorePanel>();
    AddClock(card, *panel, *tile);
    return card.plate.Object();
}

Ref<StorePanel_Generic> AddResources(Page& page, IAP_OffersController& offers) {
    const auto item = IAPItemDataSO::FindProduct("ravelok.resources.pack");
    if (!item) return nullptr;
    auto part = page.AddPart(ShopPartType::ResourcesPart, "Resources", 660);
    auto card = AddCard(part, "offer_resources", "shopResources", "shop/resources", {0, 156}, 420);
    auto tile = Seller<NoneConsumableIAPUIItem>(page, card, item);
    tile->disableButtonOnPurchase = false;
    tile->alreadyPurchasedOverlay = AddOwned(card.plate, priceSize, pricePlace);
    offers.resourcesPackPanel = tile;
    auto panel = card.plate.Add<StorePanel_Generic>();
    card.TurnGreyWith(panel->greying);
    panel->greying.prizesToTurnGrayscale = AddCurrencies(AddRow(card.plate, {0, -134}, 600), *tile);
    panel->purchaseButton = tile->purchaseButton;
    return panel;
}

}  // namespace

void AddOffers(Page& page, Ref<SceneObject> controllers) {
    auto offers = Find<IAP_OffersController>(controllers);
    AddSpecialOffer(page, *offers);

    auto forge = page.AddPart(ShopPartType::ForgePassPart, "Forge pass", 840);
    auto passes = Find<ForgePassStoreController>(controllers);
    passes->forgePassStorePanelPermanent = AddForgePass(page, "ravelok.pass.forge", forge, false);
    passes->forgePassStorePanelTemporary = AddForgePass(page, "ravelok.pass.forge.temporary", forge, true);

    Find<ResourcesPack_StoreController>(controllers)->resourcesPack_StorePanel = AddResources(page, *offers);

    auto quiet = page.AddPart(ShopPartType::NoRvsPart, "No videos", 600);
    auto videos = Find<NoRV_StoreController>(controllers);
    videos->noRVPermanentPanel = AddNoVideos(page, "ravelok.ads.no_video", quiet, Words("offer_noVideos_words"), false);
    const std::string days = Format(Words("offer_noVideos_days"), Ravelok::NoRVsFeatures::GetConfig()->passDayDuration);
    if (const auto passing = AddNoVideos(page, "ravelok.ads.no_video.temporary", quiet, days, true))
        videos->noRVStorePanelTemporary = passing->Get<NoRV_StorePanel>();
}

void AddUnitPacks(Page& page, Ref<SceneObject> controllers) {
    const auto item = IAPItemDataSO::FindProduct("ravelok.ultimate.unit");
    if (!item) return;
    auto part = page.AddPart(ShopPartType::UnitsPart, "Ultimate units", 1180);
    auto card = AddCard(part, "offer_ultimate", "shopForge", "offers/ultimate", {0, 208}, 220);
    auto tile = Seller<NoneConsumableIAPUIItem>(page, card, item);
    tile->alreadyPurchasedOverlay = AddOwned(card.plate, priceSize, pricePlace);
    card.TurnGreyWith(tile->greying);
    const auto offers = Find<IAP_OffersController>(controllers);
    offers->ultimateUnitPackGrid = AddUnits(card.plate, *tile, -64);
    page.Store().onBelongingsChanged.Add(tile, [part = part.Object(), tile, offers] {
        part->SetActive(tile->IsBought() || offers->IsUltimatePackWorthIt());
    });
}

}  // namespace ShopPieces
