#include "player/catalogue/helper_item_so.h"

#include "core/known_things.h"
#include "core/localization/localization.h"
#include "engine/base/class_state.h"
#include "engine/data/assets.h"
#include "engine/draw/sprite.h"
#include "engine/math/numbers.h"

using Quillon::Distribution::Localization;

namespace {

// One item as the file tells it: its picture by name.
struct Row : HelperItemSO {
    std::string icon;

    static void Fields(auto& field) {
        field("ID", &Row::ID, Known::New(Known::CastleItem));
        field("displayName_LOC", &Row::displayName_LOC, Known::Text);
        field("description_LOC", &Row::description_LOC, Known::Text);
        field("itemType", &Row::itemType)("icon", &Row::icon, Known::Picture);
        field("baseAmmo", &Row::baseAmmo)("ammoIncPerLevel", &Row::ammoIncPerLevel);
        field("baseTurnCooldown", &Row::baseTurnCooldown)("coolDownIncreasePerLevel", &Row::coolDownIncreasePerLevel);
        field("baseStat", &Row::baseStat)("statIncreasePerLevel", &Row::statIncreasePerLevel);
        field("statName_LOC", &Row::statName_LOC, Known::Text);
        field("startingPricePieces", &Row::startingPricePieces)("piecesIncrease", &Row::piecesIncrease);
        field("startingPriceCoins", &Row::startingPriceCoins)("coinsIncreaseFactor", &Row::coinsIncreaseFactor);
        field("startingPriceWood", &Row::startingPriceWood)("woodIncreaseFactor", &Row::woodIncreaseFactor);
        field("startingPriceGems", &Row::startingPriceGems)("gemsIncreaseFactor", &Row::gemsIncreaseFactor);
        field("unlocksAtForgeLevel", &Row::unlocksAtForgeLevel);
    }
};

struct File {
    std::vector<Row> items;
    static void Fields(auto& field) { field("items", &File::items); }
    void Check() const { OwnFiles::ExpectSome(items, "items"); }
};

HelperItemSO::List Read() {
    HelperItemSO::List items;
    const auto file = Assets<File>::Load("config/items");
    if (!file) return items;
    for (const Row& row : file->items) {
        auto& item = items.emplace_back(std::make_shared<HelperItemSO>(row));
        item->displayName = Localization::GetTranslation(row.displayName_LOC, "EN");
        item->description = Localization::GetTranslation(row.description_LOC, "EN");
        item->statName = Localization::GetTranslation(row.statName_LOC, "EN");
        if (!row.icon.empty()) item->sprite = Sprite::Find(row.icon);
    }
    return items;
}

ClassState<HelperItemSO::List> all;

}  // namespace

HelperItemSO::Prices HelperItemSO::GetPricesForLevel(int level) const {
    const int steps = std::max(level - 2, 0);
    auto raised = [steps](int price, float factor) {
        auto result = float(price);
        for (int i = 0; i < steps; ++i) result *= factor;
        return RoundToInt(result);
    };
    return {startingPricePieces + piecesIncrease * steps, raised(startingPriceCoins, coinsIncreaseFactor),
            raised(startingPriceWood, woodIncreaseFactor), raised(startingPriceGems, gemsIncreaseFactor)};
}

const HelperItemSO::List& HelperItemSO::All() {
    if (all->empty()) *all = Read();
    return *all;
}

std::shared_ptr<HelperItemSO> HelperItemSO::Find(const std::string& id) {
    auto found = std::ranges::find(All(), id, [](auto& item) { return item->ID; });
    return found == All().end() ? nullptr : *found;
}
