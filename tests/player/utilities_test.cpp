// The helper items and wheels that the player finds, buys and equips.
#include "player/catalogue/wheel_data.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/core/game_world.h"

namespace {

// Two helpers for attack, one for defence, two wheels.
class Utilities : public GameWorld {
protected:
    Utilities() { Begin(); }

    void Begin() {
        Start<CurrencyController, UtilitiesController>([this](SceneObject& controllers) {
            auto utilities = controllers.GetInChildren<UtilitiesController>();
            for (auto [id, type, forge] : {std::tuple{"BOW", HelperItemType::Offensive, 2},
                                           {"WALL", HelperItemType::Defensive, 4},
                                           {"SLING", HelperItemType::Offensive, 9}})
                utilities->helperItemsData.push_back(
                    std::make_shared<HelperItemSO>(HelperItemSO{.ID = id,
                                                                .itemType = type,
                                                                .startingPriceCoins = 100,
                                                                .startingPriceWood = 50,
                                                                .startingPriceGems = 10,
                                                                .coinsIncreaseFactor = 1.5f,
                                                                .woodIncreaseFactor = 1.5f,
                                                                .gemsIncreaseFactor = 1.25f,
                                                                .unlocksAtForgeLevel = forge}));
            for (const char* id : {"WOODY", "TANK"}) {
                utilities->wheelsData.push_back(std::make_shared<WheelData>());
                utilities->wheelsData.back()->ID = id;
            }
            if (hasNewItem)
                utilities->helperItemsData.push_back(std::make_shared<HelperItemSO>(HelperItemSO{.ID = "NEW"}));
        });
        items = UtilitiesController::Instance();
        money = CurrencyController::Instance();
        for (CurrencyType type : {CurrencyType::Coin, CurrencyType::Wood, CurrencyType::Gems})
            money->ChangeAmount(type, -money->GetAmount(type), PlacementType::Helper_Unlock);
    }
    void Earn(CurrencyType type, int amount) { money->ChangeAmount(type, amount, PlacementType::Helper_Unlock); }

    Ref<UtilitiesController> items;
    Ref<CurrencyController> money;
    bool hasNewItem = false;
};

TEST_F(Utilities, BeginWithOneWheel) {
    EXPECT_EQ(items->GetEquippedWheelLevel(), 1);
    EXPECT_EQ(items->GetEquippedOffensiveLevel(), 0);
    EXPECT_FALSE(items->GetEquippedOffensiveHelperItemData());
    EXPECT_EQ(items->GetTotalNumberOfUpgradesYetToGet(), 3 * 5 + 4 + 5);
    EXPECT_EQ(items->highestForgeUnlockLevel, 9);
    for (const char* key : {"UtilitiesAvailable", "HelperItemsData", "WheelsData", "UtilitiesEquippedData"})
        EXPECT_TRUE(SaveController::Instance()->Exists(key)) << key;
}

TEST_F(Utilities, CostCoinsAndWoodFirstAndGemsLater) {
    Earn(CurrencyType::Coin, 100);
    Earn(CurrencyType::Wood, 49);
    EXPECT_FALSE(items->HelperItemUpgradeAvailable("BOW")) << "nobody has heard of it";
    items->DiscoverHelperItem("BOW");
    EXPECT_FALSE(items->HelperItemUpgradeAvailable("BOW"));
    Earn(CurrencyType::Wood, 1);
    EXPECT_TRUE(items->HelperItemUpgradeAvailable("BOW"));
    items->UnlockHelperItem("BOW", "", "");
    EXPECT_FALSE(items->HelperItemUpgradeAvailable("BOW"));
    Earn(CurrencyType::Gems, 10);
    EXPECT_TRUE(items->AnyUpgradesAvailableForHelperItems(HelperItemType::Offensive));
    EXPECT_FALSE(items->AnyUpgradesAvailableForHelperItems(HelperItemType::Defensive));
    for (int i = 0; i < 9; ++i) items->UpgradeHelperItem("BOW", "", "");
    EXPECT_EQ(items->GetHelperItemSaveData("BOW")->level, 5);
    EXPECT_FALSE(items->AnyLevelsAvailableForHelperItem("BOW"));
    // Halves go to the even number: 12.5 gems are 12.
    EXPECT_EQ(items->GetHelperItemData("BOW")->GetPricesForLevel(3), (HelperItemSO::Prices{0, 150, 75, 12}));
}

TEST_F(Utilities, AreRemembered) {
    items->UnlockNewlyAddedUtilities(4);
    items->UnlockHelperItem("WALL", "", "");
    items->SetEquippedDefensiveHelperItem("WALL");
    items->SetWheelLevel("WOODY", 9);
    hasNewItem = true;
    Begin();
    EXPECT_EQ(items->GetEquippedDefensiveLevel(), 1);
    EXPECT_EQ(items->GetEquippedWheelLevel(), 5);
    EXPECT_EQ(items->helperItemsSaveData.size(), 4u);
    EXPECT_FALSE(items->GetHelperItemSaveData("NEW")->discovered);
    // Opponents carry what the player has heard of, owned or not.
    EXPECT_EQ(items->GetPossibleHelperItemIdsForOpponent(HelperItemType::Offensive), std::vector<std::string>{"BOW"});
}

// Also to those whose game had ended before that was written down.
TEST_F(Utilities, AreOpenToWhoeverHasFoundOne) {
    EXPECT_FALSE(items->utilitiesAvailable);
    items->UnlockNewlyAddedUtilities(2);
    EXPECT_TRUE(items->utilitiesAvailable);
    SaveController::Instance()->Save("UtilitiesAvailable", false, false);
    Begin();
    items->UnlockNewlyAddedUtilities(2);
    EXPECT_TRUE(items->utilitiesAvailable);
}

TEST_F(Utilities, AreOpenToWhoeverHasFoundAWheelFirst) {
    items->DiscoverWheel("WOODY");
    EXPECT_FALSE(items->utilitiesAvailable) << "everybody has that one";
    items->DiscoverWheel("TANK");
    EXPECT_TRUE(items->utilitiesAvailable);
}

}  // namespace
