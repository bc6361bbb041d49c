// The catalogue of units, as content/config/units.json fills it.
#include <gmock/gmock.h>

#include "core/localization/localization.h"
#include "home/progression/cards/unit_showroom.h"
#include "tests/engine/object/world.h"
#include "tests/scenes/units/unit_yard.h"

namespace {

class Catalogue : public WorldTest {
protected:
    UnitYard yard;
};

// Saves remember units by their place: it may grow at its end, and nowhere else.
TEST_F(Catalogue, KeepsItsOrder) {
    std::vector<std::string> ids;
    for (auto& unit : yard.holder->units) ids.push_back(unit->cardID);
    ids.resize(32);
    EXPECT_THAT(ids, testing::ElementsAre("Wrecker", "Scout", "Bomber", "Crow", "Breacher", "Napalmer", "Poisoneer",
                                          "Barrager", "Burrower", "Infector", "AirStriker", "Saxton", "Vulcany",
                                          "Vampire", "Confuser", "Robot", "Sniper", "InsectMaster", "Pyro", "PoisonIvy",
                                          "LaserMan", "Bard", "Pulsar", "Sunray", "Joker", "Pirate", "Graviter",
                                          "IceBlaster", "Spike", "Santa", "Bishop", "Fairy"));
}

TEST_F(Catalogue, IsComplete) {
    for (auto& unit : yard.holder->units) {
        EXPECT_TRUE(unit->unitIcon && unit->rarityDesign) << unit->cardID;
        EXPECT_TRUE(Quillon::Distribution::Localization::KeyExist(unit->unitName_LOC)) << unit->unitName_LOC;
        EXPECT_TRUE(Quillon::Distribution::Localization::KeyExist(unit->unitDescription_LOC));
        EXPECT_TRUE(unit->unitPrefab) << unit->cardID;
        EXPECT_TRUE(unit->unlockedAtArenaIndex >= 0 || unit->botSelectOnlyIfOwned || unit->isUnlockedInLoginStreak)
            << unit->cardID;
        EXPECT_TRUE(unit->projectileData) << unit->cardID;
        EXPECT_EQ(unit->wholeBodyWhiteOutline != unit->unitIcon, unit->isUnlockedInLoginStreak) << unit->cardID;
        EXPECT_GT(unit->unitKillingPriorityWeight * unit->castleDestructionPriorityWeight, 0) << unit->cardID;
    }
    EXPECT_EQ(yard.holder->GetUnitDataById("Crow")->rarityDesign->rarityType, RarityType::Legendary);
}

TEST_F(Catalogue, FindsUnits) {
    EXPECT_FALSE(yard.holder->GetUnitDataById("Nobody"));
    EXPECT_EQ(yard.holder->GetUnitIndexById("Nobody"), 0);
    EXPECT_EQ(yard.holder->GetUnitIndexById("Crow"), 3);
    EXPECT_EQ(yard.holder->GetUnitDataByIndex(-3)->cardID, "Wrecker");
    EXPECT_EQ(yard.holder->GetUnitDataByIndex(int(yard.holder->units.size()) + 2)->cardID, "Bomber");
    EXPECT_TRUE(yard.holder->CompareRarities("Crow", "Scout"));
    EXPECT_FALSE(yard.holder->CompareRarities("Wrecker", "Scout"));
}

TEST_F(Catalogue, BlastsGrowWithTheLevel) {
    for (auto [level, reach] : {std::pair{0, 2.f}, {80, 4.5714f}, {81, 4.5971f}})
        EXPECT_NEAR(UnitsHolder::GetExplosionDistanceByLevel(2, level), reach, 1e-4f) << level;
}

TEST_F(Catalogue, TheMenuKeepsOneFigureOfEach) {
    auto scout = yard.holder->GetUnitDataById("Scout"), crow = yard.holder->GetUnitDataById("Crow");
    auto showroom = UnitShowroom::Instance;
    for (auto& unit : {scout, crow, scout}) EXPECT_TRUE(showroom->EnableAgentByUnitData(unit).IsDone());
    ASSERT_EQ(showroom->unitsForRawImage.size(), 2u);
    EXPECT_TRUE(showroom->unitsForRawImage[0]->Object()->IsActive());
    EXPECT_FALSE(showroom->unitsForRawImage[1]->Object()->IsActive());
    EXPECT_FLOAT_EQ(showroom->unitsForRawImage[0]->Place().Scale().x, scout->menuDisplayScale);
}

}  // namespace
