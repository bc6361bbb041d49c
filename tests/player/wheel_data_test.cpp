#include "player/catalogue/wheel_data.h"

#include <gtest/gtest.h>

#include "sdk/publishing/translation_dictionaries.h"

namespace {

using Names = TranslationDictionaries;

TEST(Wheels, CostMoreWithEveryLevelFromTheThird) {
    WheelData wheel;
    wheel.startingPriceCoins = 100;
    wheel.coinsIncreaseFactor = 1.5f;
    wheel.startingPriceWood = 7;
    const int coins[] = {100, 100, 150, 225, 338, 506};
    for (int level = 1; level <= 6; ++level)
        EXPECT_EQ(wheel.GetPricesForLevel(level), (WheelData::Prices{coins[level - 1], level > 2 ? 0 : 7, 0}));
}

TEST(Wheels, EveryKindCanBeDriven) {
    int kinds = 0;
    for (const auto& wheel : WheelData::All()) {
        kinds |= 1 << int(wheel->wheelType);
        EXPECT_GT(wheel->GetSpeedFactorAtLevel(1), 0);
        EXPECT_GT(wheel->GetPowerFactorAtLevel(1), 0);
        EXPECT_LE(wheel->GetPowerFactorAtLevel(5), 1) << wheel->ID << " would be faster uphill than on flat ground";
        EXPECT_TRUE(wheel->icon) << wheel->ID;
        EXPECT_NE(Names::Find(Names::WheelNames, wheel->wheelName), wheel->wheelName) << "reports don't know it";
    }
    EXPECT_EQ(kinds, 0b1111);
    EXPECT_EQ(WheelData::All().front()->ID, "WOODY");
}

}  // namespace
