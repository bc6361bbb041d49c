#include "player/catalogue/wheel_data.h"

#include "core/known_things.h"
#include "core/localization/localization.h"
#include "engine/base/class_state.h"
#include "engine/data/assets.h"
#include "engine/draw/sprite.h"
#include "engine/math/numbers.h"

using Quillon::Distribution::Localization;

namespace {

// One way to get about as the file tells it: its picture by name.
struct Row : WheelData {
    std::string icon;

    static void Fields(auto& field) {
        field("ID", &Row::ID, Known::New(Known::Wheel));
        field("wheelName_LOC", &Row::wheelName_LOC, Known::Text);
        field("wheelDescription_LOC", &Row::wheelDescription_LOC, Known::Text);
        field("wheelType", &Row::wheelType)("icon", &Row::icon, Known::Picture);
        field("speedFactor", &Row::speedFactor)("speedFactorIncrease", &Row::speedFactorIncrease);
        field("powerFactor", &Row::powerFactor)("powerFactorIncrease", &Row::powerFactorIncrease);
        field("fuelFactor", &Row::fuelFactor)("fuelFactorIncrease", &Row::fuelFactorIncrease);
        field("desiredClearance", &Row::desiredClearance);
        field("startingPriceCoins", &Row::startingPriceCoins)("coinsIncreaseFactor", &Row::coinsIncreaseFactor);
        field("startingPriceWood", &Row::startingPriceWood)("woodIncreaseFactor", &Row::woodIncreaseFactor);
        field("startingPriceGems", &Row::startingPriceGems)("gemsIncreaseFactor", &Row::gemsIncreaseFactor);
        field("unlocksAtForgeLevel", &Row::unlocksAtForgeLevel);
    }
};

struct File {
    std::vector<Row> wheels;
    static void Fields(auto& field) { field("wheels", &File::wheels); }
    void Check() const { OwnFiles::ExpectSome(wheels, "wheels"); }
};

std::vector<std::shared_ptr<WheelData>> Read() {
    std::vector<std::shared_ptr<WheelData>> wheels;
    const auto file = Assets<File>::Load("config/wheels");
    if (!file) return wheels;
    for (const Row& row : file->wheels) {
        auto& data = wheels.emplace_back(std::make_shared<WheelData>(row));
        data->wheelName = Localization::GetTranslation(row.wheelName_LOC, "EN");
        data->wheelDescription = Localization::GetTranslation(row.wheelDescription_LOC, "EN");
        if (!row.icon.empty()) data->icon = Sprite::Find(row.icon);
    }
    return wheels;
}

ClassState<std::vector<std::shared_ptr<WheelData>>> all;

}  // namespace

WheelData::Prices WheelData::GetPricesForLevel(int level) const {
    auto coins = float(startingPriceCoins), wood = float(startingPriceWood), gems = float(startingPriceGems);
    for (int step = 2; step < level; ++step) {
        coins *= coinsIncreaseFactor;
        wood *= woodIncreaseFactor;
        gems *= gemsIncreaseFactor;
    }
    return {RoundToInt(coins), RoundToInt(wood), RoundToInt(gems)};
}

const std::vector<std::shared_ptr<WheelData>>& WheelData::All() {
    if (all->empty()) *all = Read();
    return *all;
}
