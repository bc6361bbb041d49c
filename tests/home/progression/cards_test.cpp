// What a player owns, and how it grows.
#include "field/castle/castle_maker.h"
#include "home/progression/cards/deck_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "tests/core/game_world.h"

namespace {

// Ten levels; each step costs ten pieces, and as many coins as the level says in hundreds.
class Cards : public GameWorld {
protected:
    Cards() { Begin(); }

    void Begin() {
        Start<CurrencyController, ArenaProgressionController, UnitsHolder, CardController, CastleBuildingController,
              DeckController>([](SceneObject& controllers) {
            auto table = std::make_shared<LevelCostTable>();
            for (int level = 1; level <= 10; ++level) table->entries.push_back({level, 10, 100 * level});
            controllers.GetInChildren<CardController>()->unitsLevelCostTable = table;
            controllers.GetInChildren<DeckController>()->deckSlotRequirements = {{0, 0}, {0, 0}, {1, 0}, {2, 6}};
        });
        cards = CardController::Instance();
        money = CurrencyController::Instance();
    }
    static std::vector<std::string> Ids(const CardController::Cards& cards) {
        std::vector<std::string> ids;
        for (auto& card : cards) ids.push_back(card->cardID);
        return ids;
    }

    Ref<CardController> cards;
    Ref<CurrencyController> money;
};

using Names = std::vector<std::string>;

TEST_F(Cards, BeginWithTwoInTheDeck) {
    EXPECT_EQ(cards->unitsCards.size(), UnitsHolder::Instance()->units.size());
    EXPECT_EQ(Ids(cards->GetEquippedCards()), (Names{"Wrecker", "Scout"}));
    EXPECT_EQ(Ids(cards->GetUnlockedCards()), (Names{"Wrecker", "Scout"}));
    EXPECT_EQ(cards->GetUnitCardData("Scout")->equippedPosition, 1);
}

TEST_F(Cards, SurviveARestartAndANewUnit) {
    cards->AddPieces("Bomber", 7);
    cards->GetUnitCardData("Bomber")->UpdateUnlocked(true);
    cards->EquipUnit("Bomber", 2);
    std::erase_if(cards->unitsCards, [](auto& card) { return card->cardID == "Crow"; });
    cards->Save();
    Begin();
    EXPECT_EQ(cards->GetUnitCardData("Bomber")->unusedPieces, 7);
    EXPECT_EQ(cards->GetUnitCardData("Bomber")->equippedPosition, 2);
    EXPECT_EQ(cards->unitsCards.back()->cardID, "Crow") << "the game has a unit that the save didn't know";
    EXPECT_FALSE(cards->unitsCards.back()->isUnlocked);
}

TEST_F(Cards, TakePiecesUntilTheyAreFull) {
    EXPECT_EQ(cards->AddPieces("Scout", 100), 0) << "ten steps of ten";
    EXPECT_EQ(cards->AddPieces("Scout", 5), 5);
    EXPECT_EQ(cards->AddPieces("Bomber", 130), 30);
    EXPECT_EQ(cards->GetUnitCardData("Bomber")->totalPieces, 100);
}

TEST_F(Cards, PayWhatIsMissingWithWildCards) {
    auto scout = cards->GetUnitCardData("Scout");
    cards->AddPieces("Scout", 3);
    int coins = money->GetAmount(CurrencyType::Coin), wild = money->GetAmount(CurrencyType::WildCard);
    money->ChangeAmount(CurrencyType::Coin, 200 - coins, PlacementType::None);
    money->ChangeAmount(CurrencyType::WildCard, 6 - wild, PlacementType::None);
    EXPECT_FALSE(cards->CanUpgrade(scout));
    money->ChangeAmount(CurrencyType::WildCard, 1, PlacementType::None);
    ASSERT_TRUE(cards->CanUpgrade(scout));
    cards->UpgradeUnit(scout);
    EXPECT_EQ(scout->level, 1);
    EXPECT_EQ(scout->unusedPieces, 0);
    EXPECT_EQ(scout->totalPieces, 10);
    EXPECT_EQ(money->GetAmount(CurrencyType::WildCard), 0);
    EXPECT_EQ(money->GetAmount(CurrencyType::Coin), 200) << "whoever sells the level takes the coins";
}

TEST_F(Cards, RiseAsFarAsPiecesAndCoinsReach) {
    auto scout = cards->GetUnitCardData("Scout");
    cards->AddPieces("Scout", 45);
    money->ChangeAmount(CurrencyType::Coin, 900 - money->GetAmount(CurrencyType::Coin), PlacementType::None);
    EXPECT_EQ(cards->GetMaxUpgradeLevels(scout), 3) << "200, 300 and 400 coins";
    cards->MaxUpgradeUnit(scout, 3);
    EXPECT_EQ(scout->level, 3);
    EXPECT_EQ(scout->unusedPieces, 15);
    scout->level = cards->GetUnitMaxLevel();
    EXPECT_EQ(cards->GetMaxUpgradeLevels(scout), 0);
    EXPECT_FALSE(cards->CanUpgrade(scout));
}

TEST_F(Cards, KeepTheirLevelWhileTheyTrain) {
    auto scout = cards->GetUnitCardData("Scout");
    cards->AddPieces("Scout", 10);
    cards->UpgradeUnit(scout, false, 1);
    EXPECT_EQ(scout->level, 0);
    cards->SetLevelToTargetLevel("Scout");
    EXPECT_EQ(scout->level, 1);
    cards->SetLevelToTargetLevel("Scout");
    EXPECT_EQ(scout->level, 1);
}

TEST_F(Cards, AreNotUnlockedTwice) {
    const Names third = Ids(cards->GetUnlockableCardsOnArena(2)), fourth = Ids(cards->GetUnlockableCardsOnArena(3));
    ASSERT_FALSE(third.empty() || fourth.empty());
    cards->UnlockSpecificCard(cards->GetUnitCardData(third[0]));
    Begin();
    EXPECT_TRUE(cards->WasUnitUnlockedWithGems(third[0]));
    EXPECT_EQ(Ids(cards->GetUnlockableCardsOnArena(2)), Names(third.begin() + 1, third.end()));
    EXPECT_EQ(Ids(cards->GetUnlockableCardsOnArena(3)), fourth);
    cards->UnlockCardFromArena(3);
    EXPECT_TRUE(cards->GetUnitCardData(fourth[0])->isUnlocked);
}

TEST_F(Cards, AnswerWithTheLastPriceBeyondTheTable) {
    EXPECT_EQ(cards->GetRequiredPricesForUpgrade(0), (CardController::Price{10, 200}));
    EXPECT_EQ(cards->GetRequiredPricesForUpgrade(50), (CardController::Price{10, 1000}));
}

TEST_F(Cards, FindTheirWayIntoOpenSlots) {
    for (const char* id : {"Bomber", "Crow", "Breacher"}) cards->GetUnitCardData(id)->UpdateUnlocked(true);
    cards->GetUnitCardData("Bomber")->level = 1;
    cards->GetUnitCardData("Breacher")->level = 1;
    auto deck = DeckController::Instance();
    CastleBuildingController::Instance()->castleMaker = SceneObject::Create("Castle")->Add<CastleMaker>();
    ArenaProgressionController::Instance()->currentArenaIndex = 2;
    deck->CheckForUnusedEquipSlots();
    EXPECT_EQ(cards->GetEquippedCards().size(), 2u) << "a beginner fills the first slot by hand";

    cards->UnequipUnit("Scout");
    deck->CheckForUnusedEquipSlots();
    EXPECT_EQ(Ids(cards->GetEquippedCards()).size(), 3u) << "the fourth slot asks for a bigger castle";
    EXPECT_TRUE(cards->GetUnitCardData("Bomber")->isEquipped);
    EXPECT_TRUE(cards->GetUnitCardData("Breacher")->isEquipped);
}

TEST_F(Cards, LeaveADeckThatIsTooSmall) {
    for (int slot = 2; const char* id : {"Bomber", "Crow", "Breacher"}) {
        cards->GetUnitCardData(id)->UpdateUnlocked(true);
        cards->EquipUnit(id, slot++);
    }
    DeckController::Instance()->CheckIfTooManyEquippedCards();
    EXPECT_EQ(Ids(cards->GetEquippedCards()), (Names{"Wrecker", "Scout", "Bomber", "Crow"}));
}

struct SlotCase {
    int arena, blocks, open;
};
TEST_F(Cards, GetMoreSlotsWithArenasAndBlocks) {
    for (SlotCase slots : {SlotCase{0, 4, 2}, {1, 4, 3}, {2, 4, 3}, {2, 6, 4}, {9, 21, 4}})
        EXPECT_EQ(DeckController::Instance()->GetNumberOfDeckSlotsAvailable(slots.arena, slots.blocks), slots.open)
            << "arena " << slots.arena << " with " << slots.blocks << " blocks";
    EXPECT_EQ(DeckController::Instance()->GetDeckSlotRequirement(7)->castleChunkReq, 6);
    EXPECT_EQ(DeckController::Instance()->GetDeckSlotRequirement(-1)->castleChunkReq, 0);
}

}  // namespace
