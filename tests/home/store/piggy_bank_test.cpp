// What goes into the piggy bank, and what comes out.
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/core/game_world.h"

using namespace PiggyBank;

namespace {

class PiggyBanks : public GameWorld {
protected:
    PiggyBanks() { Begin(); }

    void Begin(int arena = 3) {
        Start<ArenaProgressionController, CurrencyController, PiggyBankController>([](SceneObject& controllers) {
            auto config = std::make_shared<PiggyBankConfigSO>();
            config->tiers.resize(2);
            config->tiers[1].capacity = 3000;
            controllers.GetInChildren<PiggyBankController>()->config = config;
        });
        ArenaProgressionController::Instance()->currentArenaIndex = arena;
        bank = PiggyBankController::Instance();
        bank->OnDataChanged.Add(bank, [this] { ++changes; });
    }
    static int Gems() { return CurrencyController::Instance()->GetAmount(CurrencyType::Gems); }

    Ref<PiggyBankController> bank;
    int changes = 0;
};

TEST_F(PiggyBanks, AreFilledByVictories) {
    struct Case {
        int before, added;
    };
    // The bank is topped up where less than a victory would be missing.
    for (auto [before, added] : {Case{0, 50}, {1350, 50}, {1401, 99}, {1420, 80}, {1450, 50}, {1480, 20}, {1500, 0}}) {
        bank->DebugResetAll();
        bank->AddGems(before);
        changes = 0;
        EXPECT_EQ(bank->AddGemsForWin(), added) << before;
        EXPECT_EQ(bank->StoredGems(), before + added);
        EXPECT_EQ(bank->LastWinGemsAdded(), added);
        EXPECT_EQ(changes, added > 0);
        EXPECT_EQ(bank->SaveData().hasBeenIntroduced, added > 0);
    }
    EXPECT_EQ(bank->AddGems(10), 0);
}

TEST_F(PiggyBanks, StayClosedInTheFirstArenas) {
    Begin(2);
    EXPECT_EQ(bank->AddGemsForWin(), 0);
    EXPECT_FALSE(bank->SaveData().hasBeenIntroduced);
}

TEST_F(PiggyBanks, AreBrokenOnceAndFollowedByALargerOne) {
    bank->AddGems(1499);
    EXPECT_FALSE(bank->ClaimPurchase());
    EXPECT_EQ(Gems(), 0);
    bank->AddGems(1);
    EXPECT_TRUE(bank->ClaimPurchase());
    EXPECT_FALSE(bank->ClaimPurchase());
    EXPECT_EQ(Gems(), 1500);
    EXPECT_EQ(bank->CurrentCapacity(), 1500);  // until its shards are cleared away
    Begin();                                   // or until the game has ended over them
    EXPECT_EQ(bank->CurrentCapacity(), 3000);
    EXPECT_TRUE(bank->ShouldShowNotificationDot());
    bank->MarkAsSeen();
    EXPECT_FALSE(bank->ShouldShowNotificationDot());

    bank->AddGemsForWin();
    Begin();
    EXPECT_EQ(bank->StoredGems(), 50);
    EXPECT_EQ(bank->CurrentCapacity(), 3000);
    EXPECT_EQ(bank->SaveData().totalPurchases, 1);
    EXPECT_EQ(saves->GetString("PiggyBankProgress"),
              R"({"storedGems":50,"currentTierIndex":1,"totalPurchases":1,"lastSeenTierIndex":1,"hasSeenFull":true,)"
              R"("lastWinGemsAdded":50,"lastDisplayedGems":0,"lastOpenedPopupTierIndex":-1,"hasBeenIntroduced":true})");

    // There is none above the last one.
    bank->DebugFillToCapacity();
    int arrivals = 0;
    bank->OnTierChanged.Add(bank, [&] { ++arrivals; });
    EXPECT_TRUE(bank->Purchase());
    EXPECT_EQ(std::pair(bank->CurrentCapacity(), arrivals), std::pair(3000, 0));
    EXPECT_EQ(Gems(), 4500);
}

TEST_F(PiggyBanks, LookLikeWhatIsInThem) {
    PiggyBankTierData tier;
    tier.capacity = 100;
    tier.piggyBankSprite = "thin";
    tier.fillArtOverrides = {{0.8f, "round"}, {0.5f, "plump"}, {0.5f, "later"}, {0.9f, ""}};
    for (auto [gems, picture] : {std::pair{0, "thin"}, {49, "thin"}, {50, "plump"}, {95, "round"}, {100, "round"}})
        EXPECT_EQ(tier.GetSpriteForFill(gems), picture) << gems;
    tier.fullBankSprite = "full";
    EXPECT_EQ(tier.GetSpriteForFill(100), "full");
}

}  // namespace
