// The starter pack and its three days.
#include "core/global_events.h"
#include "home/start/mv_ab_test_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

using Mistvale::NetworkDateTime;
using Tessaro::Internal::IAP::StoreController;

namespace {

class StarterPack : public GameWorld {
protected:
    StarterPack() {
        config->days = {{0, {{"", CurrencyType::Gems, 250}}},
                        {1, {{"", CurrencyType::Coin, 3000}, {"", CurrencyType::Wood, 800}}},
                        {2, {{"", CurrencyType::WildCard, 40}}}};
        groups = saves->Object()->Add<MVABTestController>();
    }

    // The player comes back on this day of the month.
    void ComeBackOn(int day, int hour = 12) {
        NetworkDateTime::UpdateNetworkDateTime(DateTime(2026, 3, day, hour, 0, 0));
        Start<ArenaProgressionController, CurrencyController, StoreController>();
        ArenaProgressionController::Instance()->currentArenaIndex = 1;
        if (pack) Destroy(Ref<SceneObject>(pack->Object()));
        auto place = SceneObject::Create("Pack");
        place->SetActive(false);
        pack = place->Add<StarterPackController>();
        pack->config = config;
        place->SetActive(true);
    }
    std::string Days() const {
        std::string text;
        for (const auto& day : pack->RewardStatusList()) text += day.claimed ? '+' : day.unlocked ? 'o' : '-';
        return text;
    }
    static int Amount(CurrencyType type) { return CurrencyController::Instance()->GetAmount(type); }

    std::shared_ptr<StarterPackConfig> config = std::make_shared<StarterPackConfig>();
    Ref<MVABTestController> groups;
    Ref<StarterPackController> pack;
};

TEST_F(StarterPack, IsShownToItsGroupAndToItsOwners) {
    ComeBackOn(1);
    EXPECT_FALSE(pack->Active() || pack->IsOffered());
    groups->ABGroups[MVABTestController::StarterPackKey] = MVABTestController::StarterPackGroup;
    ComeBackOn(1);
    EXPECT_TRUE(pack->IsOffered());
    ArenaProgressionController::Instance()->currentArenaIndex = 0;
    EXPECT_FALSE(pack->IsOffered());

    // The larger offer takes its place, but not from who has paid.
    ComeBackOn(1);
    StoreController::Instance()->AddIAPItemData(Tessaro::Internal::IAP::IAPItemData::Now("ravelok.special.offer"));
    EXPECT_FALSE(pack->IsOffered());
    pack->Restore();
    groups->ABGroups.clear();
    ComeBackOn(2);
    EXPECT_TRUE(pack->IsOffered());
}

TEST_F(StarterPack, OpensOneMoreDayOnEachDate) {
    ComeBackOn(10);
    ComeBackOn(11);
    EXPECT_EQ(Days(), "---");
    pack->Restore();
    EXPECT_EQ(Days(), "+--");
    ComeBackOn(11, 23);
    EXPECT_EQ(Days(), "+--");
    ComeBackOn(14);  // days that were missed are not made up for
    EXPECT_EQ(Days(), "+o-");
    ComeBackOn(14, 20);
    EXPECT_EQ(Days(), "+o-");
    NetworkDateTime::UpdateNetworkDateTime(DateTime(2026, 3, 13, 0, 0, 0));  // a clock that was set back, too
    GlobalEvents::OnDailyTimerReset();                                       // for whoever hasn't left
    EXPECT_EQ(Days(), "+oo");

    pack->ClaimReward(1);
    EXPECT_EQ(std::pair(Amount(CurrencyType::Coin), Amount(CurrencyType::Wood)), std::pair(3000, 800));
    EXPECT_FALSE(pack->AllClaimed());
    pack->ClaimReward(2);
    EXPECT_TRUE(pack->AllClaimed());
    EXPECT_FALSE(pack->IsOffered());
    ComeBackOn(20);
    EXPECT_EQ(Days(), "+++");
}

TEST_F(StarterPack, InvitesToLookInsideWhenThereIsNews) {
    ComeBackOn(1);
    EXPECT_TRUE(pack->HasUnseenNews());
    pack->MarkAsSeen();
    ComeBackOn(2);
    EXPECT_FALSE(pack->HasUnseenNews());
    pack->Restore();
    EXPECT_FALSE(pack->HasUnseenNews());
    ComeBackOn(3);
    EXPECT_TRUE(pack->HasUnseenNews()) << "the second day has opened";
    pack->ClaimReward(1);
    EXPECT_FALSE(pack->HasUnseenNews());
}

TEST_F(StarterPack, IsRestoredOnceAfterALostPurchase) {
    ComeBackOn(5);
    StoreController::Instance()->OnPurchaseSuccess("ravelok.first");
    StoreController::Instance()->OnPurchaseSuccess("ravelok.first");  // the order is reported again
    EXPECT_EQ(Amount(CurrencyType::Gems), 250);
    ComeBackOn(6);
    EXPECT_TRUE(pack->ProductHasPurchased());
    EXPECT_EQ(Days(), "+o-");
    pack->Restore();
    EXPECT_EQ(Amount(CurrencyType::Gems), 250);
}

}  // namespace
