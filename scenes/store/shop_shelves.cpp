#include <algorithm>
#include <map>

#include "core/known_things.h"
#include "engine/data/assets.h"
#include "engine/data/record.h"
#include "home/store/iap/currency_ui_items.h"
#include "home/store/iap/special_unit_ui_item.h"
#include "player/catalogue/unit_data.h"
#include "scenes/store/shop_pieces.h"
#include "scenes/videos/video_button.h"
#include "ui/kit/background.h"

namespace ShopPieces {

namespace {

constexpr Vec2 small{300, 384};
constexpr float gap = 20, headHeight = 92;
constexpr float largeHeight = 2 * small.y + gap;

struct ShelfTile {
    std::string item, picture;

    static void Fields(auto& field) {
        field("item", &ShelfTile::item, Known::ShopItem)("picture", &ShelfTile::picture, Known::Picture);
    }
};

struct Shelf {
    ShopSectionType section = ShopSectionType::Currnecy;
    ShopPartType part = ShopPartType::None;
    std::string title, icon, style;
    float largeWidth = 0;  // of its tiles, where all of them take both rows
    std::vector<ShelfTile> tiles;

    static void Fields(auto& field) {
        field("section", &Shelf::section)("part", &Shelf::part)("title", &Shelf::title, Known::Text);
        field("icon", &Shelf::icon, Known::Picture)("style", &Shelf::style, Known::Style);
        field("largeWidth", &Shelf::largeWidth)("tiles", &Shelf::tiles);
    }
};

struct Shelves {
    std::vector<Shelf> shelves;
    static void Fields(auto& field) { field("shelves", &Shelves::shelves); }
};

// Where a tile stands on its shelf, and whether it is the best one there.
struct Place {
    Vec2 at, size;
    bool isBest = false;

    bool IsLarge() const { return size.y == largeHeight; }
    float Scale() const { return size.x / small.x; }
};

// Two rows, filled column by column. The last one is the best: it takes both rows where that
// leaves no gap.
std::vector<Place> PlacesOn(const Shelf& shelf) {
    std::vector<Place> places;
    const size_t count = shelf.tiles.size();
    float x = 0;
    for (size_t i = 0, row = 0; i < count; ++i) {
        const bool isBest = i + 1 == count, isLarge = shelf.largeWidth > 0 || (isBest && row == 0);
        const Vec2 size = isLarge ? Vec2{shelf.largeWidth > 0 ? shelf.largeWidth : 450, largeHeight} : small;
        places.push_back({{x, -headHeight - float(row) * (small.y + gap)}, size, isBest});
        if (!isLarge) row = 1 - row;
        if (row == 0) x += size.x + gap;
    }
    return places;
}

template <class Reward>
const Reward* FirstReward(const ItemDataSO& item) {
    return item.rewards.empty() ? nullptr : dynamic_cast<Reward*>(item.rewards.front().get());
}

// What a chest will hold: coins and cards.
void AddChestContents(Ui plate, UIItem& tile, float y) {
    const auto amount = [&](const char* icon, float x) {
        auto pill = plate.Panel(icon, Look::Inset).Hang(0.5f, 0).At(x, y).Size(180, 76).Untouchable();
        pill.Picture(icon).Hang(0, 0.5f).At(-12, 2).Size(84, 84).Untouchable();
        tile.rewardsAmountText.push_back(pill.Text("", 46).Fill(70, 0, 10, 2).Shrink(20));
    };
    amount("icons/coin", -100);
    amount("effects/card", 104);
}

// Says what it is, where an amount does not.
std::string NameOf(const ItemDataSO& item) {
    if (auto chest = FirstReward<ChestRewardData>(item)) {
        const std::string keys[] = {"bronze",  "silver", "gold",     "platinum", "diamond",
                                    "magical", "royal",  "champion", "legendary"};
        return Words("chest_" + EntryOf(keys, chest->chestType));
    }
    if (auto unit = FirstReward<BuySpecialUnit>(item))
        for (const auto& data : UnitData::All())
            if (data->cardID == unit->unitID) return Words(data->unitName_LOC);
    return "";
}

void AddVideo(Page& page, Ui plate, const Ref<RVUIItem>& tile) {
    static const std::map<CurrencyType, VideoPlace> places{
        {CurrencyType::Coin, {"RV_Shop_Coins", 3, "商店金币广告点"}},
        {CurrencyType::Wood, {"RV_Shop_Wood", 3, "商店木材广告点"}},
        {CurrencyType::Gems, {"RV_Shop_Gems", 3, "商店宝石广告点"}},
        {CurrencyType::WildCard, {"RV_Shop_WildCards", 3, "商店万能卡广告点"}}};
    auto currency = FirstReward<CurrencyRewardData>(*tile->itemDataSO);
    auto button = AddVideoButton(plate, places.at(currency->currencyType), "shop_offers_noAds_free");
    button.Hang(0.5f, 0).At(0, 18).Size(264, 124);
    button->limitText->Get<UiRect>()->Stretch(112, 18, 12, 62);  // the button is lower than others
    button->onRVSuccessWatch.Add(tile, &RVUIItem::OnVideoWatched);
    page.Store().rvButtons.push_back(button);
}

template <class Tile>
Ref<Tile> Seller(Page& page, Ui plate, const std::shared_ptr<ItemDataSO>& item) {
    auto tile = plate.Add<Tile>();
    tile->itemDataSO = item;
    page.Sell(tile);
    return tile;
}

// The seller that suits what the item costs and brings.
Ref<UIItem> AddSeller(Page& page, Ui plate, const std::shared_ptr<ItemDataSO>& item) {
    if (dynamic_cast<RVItemDataSO*>(item.get())) {
        auto tile = Seller<RVUIItem>(page, plate, item);
        AddVideo(page, plate, tile);
        return tile;
    }
    Ref<UIItem> tile;
    if (dynamic_cast<HardCurrencyItemDataSO*>(item.get()))
        tile = Seller<HardCurrencyUIItem>(page, plate, item);
    else if (dynamic_cast<SoftCurrencyItemDataSO*>(item.get()))
        tile = Seller<SoftCurrencyUIItem>(page, plate, item);
    else if (FirstReward<BuySpecialUnit>(*item))
        tile = Seller<SpecialUnitUIItem>(page, plate, item);
    else
        tile = Seller<IAPUIItem>(page, plate, item);
    return tile;
}

void MakeShine(const Made<ImageView>& plate) {
    plate->Get<Tessaro::Background>()->Change([](Tessaro::BackgroundLook& l) {
        l.enableGlow = l.enableShine = true;
        l.glowColor = Color::Hex(0xFFF2A0).WithAlpha(0.85f);
        l.glowSize = 24;
    });
}

// The text below the picture, or above it where it is a name.
void AddWords(Ui plate, UIItem& tile, const Place& place, float y) {
    const std::string name = NameOf(*tile.itemDataSO);
    if (!name.empty())
        plate.Text(name, 60).Hang(0.5f, 1).At(0, -24).Size(place.size.x - 64, 84).Shrink(20);
    else
        tile.rewardsAmountText.push_back(plate.Text("", 56 * place.Scale())
                                             .Hang(0.5f, 0)
                                             .At(0, y)
                                             .Size(place.size.x - 30, 70 * place.Scale())
                                             .Shrink(20));
}

void AddTile(Page& page, Ui shelf, const std::string& style, const ShelfTile& sold, const Place& place) {
    auto item = ItemDataSO::Find(sold.item);
    const bool isMissingUnit = item && FirstReward<BuySpecialUnit>(*item) && NameOf(*item).empty();
    if (!item || item->rewards.empty() || isMissingUnit) return;  // nobody shall pay for nothing
    auto plate = Plate(shelf, sold.item.c_str(), style.c_str())
                     .Hang(0, 1)
                     .At(place.at.x, place.at.y)
                     .Size(place.size.x, place.size.y);
    const bool isForVideo = dynamic_cast<RVItemDataSO*>(item.get()), isUnit = FirstReward<BuySpecialUnit>(*item),
               isChest = FirstReward<ChestRewardData>(*item);
    const float height = isUnit ? -44 : isChest ? 58 : place.IsLarge() ? 84 : isForVideo ? 100 : 82;
    const float scale = isUnit ? 1.8f : isForVideo ? 0.82f : place.IsLarge() ? std::min(place.Scale(), 1.66f) : 0.92f;
    if (place.isBest) MakeShine(plate);
    AddLight(plate, {0, height}, 330 * scale, place.IsLarge() ? 0.35f : 0);
    Drawing(plate, sold.picture, Vec2{246, 205} * scale).At(0, height);

    auto tile = AddSeller(page, plate, item);
    const float wordsAt = place.IsLarge() ? 178 : isForVideo ? 140 : 116;
    AddWords(plate, *tile, place, wordsAt);
    if (isChest) {
        AddChestContents(plate, *tile, wordsAt + 8);
        // It holds more in later arenas.
        tile->arenaText = plate.Text("", 34).Hang(0.5f, 1).At(0, -98).Size(place.size.x - 40, 50).Shrink(20);
    }
    const Vec2 priceSize = place.IsLarge() ? Vec2{370, 136} : Vec2{258, 96};
    if (!isForVideo) AddPrice(plate, *tile, priceSize);
    if (auto unit = plate.Object()->Get<SpecialUnitUIItem>()) {
        unit->alreadyPurchasedOverlay = AddOwned(plate, priceSize);
        plate.IconButton("play", Look::Secondary)
            .Hang(0, 1)
            .At(26, -112)
            .Size(88, 88)
            .OnClick(unit, &SpecialUnitUIItem::Preview);
    }
}

void AddShelf(Page& page, const Shelf& look) {
    const std::vector<Place> places = PlacesOn(look);
    if (places.empty()) return;
    const float width = places.back().at.x + places.back().size.x;
    auto part = page.AddPart(look.part, look.title.c_str(), width);
    part.Picture(look.icon).Hang(0, 1).At(0, 2).Size(84, 84).Untouchable();
    part.Text(Words(look.title), 58).Hang(0, 1).At(98, 0).Size(width - 98, 84).Align(0).Shrink(20);
    for (size_t i = 0; i < places.size(); ++i) AddTile(page, part, look.style, look.tiles[i], places[i]);
}

}  // namespace

void AddShelves(Page& page, ShopSectionType section) {
    for (const Shelf& shelf : Assets<Shelves>::Keep("config/shop_shelves").shelves)
        if (shelf.section == section) AddShelf(page, shelf);
}

}  // namespace ShopPieces
