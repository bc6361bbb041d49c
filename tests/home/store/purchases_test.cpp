// What is bought, what it costs, and what is remembered of it.
#include "engine/data/assets.h"
#include "engine/ui/canvas.h"
#include "home/shell/particle_image_controller.h"
#include "home/store/iap/card_reward_utils.h"
#include "home/store/iap/currency_ui_items.h"
#include "home/store/iap/iap_arena_scaling_config_so.h"
#include "home/store/iap/iap_ui_items.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/iap_offers_controller.h"
#include "player/arenas/arena_database.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "player/purse/economy_controller.h"
#include "tests/core/game_world.h"
#include "ui/button.h"

using namespace Tessaro::Internal::IAP;

namespace {

using enum CurrencyType;

// The payment service answers when the test says so.
struct PaidItem : IAPItemDataSO {
    SuccessCallback answer;

    explicit PaidItem(const std::string& product) { productID = product; }
    void Purchase(SuccessCallback successCallback) override { answer = std::move(successCallback); }
};

template <class Reward>
std::shared_ptr<Reward> Amount(CurrencyType type, int amount) {
    auto reward = std::make_shared<Reward>();
    reward->currencyType = type;
    reward->amount = amount;
    return reward;
}

class Purchases : public GameWorld {
protected:
    Purchases() { Begin(); }

    void Begin(int arena = 1) {
        Start<ArenaProgressionController, CurrencyController, ParticleImageController, StoreController>();
        ArenaProgressionController::Instance()->currentArenaIndex = arena;
        store = StoreController::Instance();
        money = CurrencyController::Instance();
    }

    template <class Tile>
    Ref<Tile> Sell(std::shared_ptr<ItemDataSO> item) {
        auto tile = SceneObject::Create("tile")->Add<Tile>();
        tile->purchaseButton = tile->Object()->template Add<Tessaro::Button>();
        tile->itemDataSO = std::move(item);
        tile->SetData();
        store->categories.push_back({{tile}});
        store->UpdateUIItems();
        return tile;
    }
    static void Tap(const Ref<UIItem>& tile) { tile->purchaseButton->OnClicked({}); }

    Ref<StoreController> store;
    Ref<CurrencyController> money;
};

TEST_F(Purchases, AreRememberedOnceEachAndForEver) {
    for (int i = 0; i < 2; ++i) store->AddIAPItemData(IAPItemData::Now("ravelok.pass.forge"));
    store->AddIAPItemData({"ravelok.ads.no_video", 0, false, false});
    store->AddIAPItemData(IAPItemData::Now("ravelok.ads.no_video"));  // the first record counts
    Begin();
    EXPECT_EQ(store->GetIAPItemDatas().size(), 2u);
    EXPECT_TRUE(store->ForgePassOwned() && store->IsPayer());
    EXPECT_FALSE(store->NoRVOwned() || store->ResourcesPackOwned());
    EXPECT_NE(saves->GetString("PurchasedIAPItems").find("timeOfPurcahse"), std::string::npos);
}

TEST_F(Purchases, EndTheLossOfferEachTime) {
    auto save = SaveController::Instance();
    for (int time = 0; time < 2; ++time) {
        save->Save("DateLossOfferShown", false, DateTime(2026, 3, 2));
        store->AddIAPItemData(IAPItemData::Now("ravelok.loss.offer"));
        EXPECT_TRUE(save->Load<DateTime>("DateLossOfferShown", false).IsNone());
    }
}

TEST_F(Purchases, HandOverOnlyWhatWasPaid) {
    auto item = std::make_shared<PaidItem>("gems");
    item->rewards = {Amount<HardCurrencyRewardData>(Gems, 80), Amount<SoftCurrencyRewardData>(Wood, 20)};
    auto tile = Sell<IAPUIItem>(item);
    std::vector<bool> told;
    tile->OnPurchaseCompleteEvent.Add(tile, [&](bool success) { told.push_back(success); });

    Tap(tile);
    item->answer(false);
    EXPECT_EQ(money->GetAmount(Gems), 0);
    EXPECT_FALSE(store->IsPayer());

    // Packs may be bought again and again.
    for (int i = 0; i < 2; ++i) {
        Tap(tile);
        item->answer(true);
    }
    EXPECT_EQ(std::pair(money->GetAmount(Gems), money->GetAmount(Wood)), std::pair(160, 40));
    EXPECT_EQ(told, (std::vector{false, true, true}));
    EXPECT_EQ(store->GetIAPItemDatas().size(), 1u);
}

TEST_F(Purchases, ComeAlsoWhenTheirTileIsGone) {
    auto item = std::make_shared<PaidItem>("ravelok.gems.1");
    auto tile = Sell<IAPUIItem>(item);
    Tap(tile);
    Destroy(Ref<SceneObject>(tile->Object()));
    Frames(1);
    item->answer(false);
    EXPECT_EQ(money->GetAmount(Gems), 0);
    item->answer(true);
    EXPECT_GT(money->GetAmount(Gems), 0);
}

TEST_F(Purchases, OfAnEarlierRunAreHandedOverOnce) {
    auto item = std::make_shared<PaidItem>("pack");
    item->rewards = {Amount<SoftCurrencyRewardData>(Coin, 500)};
    Sell<IAPUIItem>(item);
    Sell<BundleIAPUIItem>(item);  // also shown on another page
    store->OnPurchaseSuccess("pack");
    EXPECT_EQ(money->GetAmount(Coin), 500);
    EXPECT_TRUE(store->DidPurchaseItem("pack"));

    store->OnPurchaseSuccess("nobody sells this");
    EXPECT_FALSE(store->DidPurchaseItem("nobody sells this"));
    // Sold in a pop-up only.
    store->OnPurchaseSuccess("ravelok.loss.offer");
    EXPECT_GT(money->GetAmount(Gems), 0);
}

TEST_F(Purchases, OfOneTimeOffersLockTheirTile) {
    auto item = std::make_shared<PaidItem>("bundle");
    auto tile = Sell<BundleIAPUIItem>(item);
    tile->alreadyPurchasedOverlay = SceneObject::Create("bought");
    tile->UpdateUIData();
    for (bool isPaid : {false, true}) {
        Tap(tile);
        item->answer(isPaid);
        EXPECT_EQ(tile->purchaseButton->isInteractable, !isPaid);
        EXPECT_EQ(tile->alreadyPurchasedOverlay->IsActive(), isPaid);
    }
}

TEST_F(Purchases, OfAnEventTellHowTheyEnded) {
    auto item = std::make_shared<PaidItem>("ravelok.event.pack.3");
    item->rewards = {Amount<HardCurrencyRewardData>(Gems, 30)};
    auto tile = Sell<IAPEventUIItem>(item);
    EXPECT_EQ(tile->GetFormatedItemDataPriceString(), "0.99$");
    std::string ends;
    tile->OnPurchaseCompleteEvent.Add(tile, [&](bool success) { ends += success ? '+' : '-'; });
    for (bool isPaid : {false, true}) {
        Tap(tile);
        item->answer(isPaid);
    }
    EXPECT_EQ(ends, "-+");
    EXPECT_EQ(money->GetAmount(Gems), 30);
    EXPECT_TRUE(store->DidPurchaseItem("ravelok.event.pack.3"));
}

TEST_F(Purchases, ForCoinsAndGemsTakeThePriceOnce) {
    auto forGems = std::make_shared<HardCurrencyItemDataSO>();
    auto forCoins = std::make_shared<SoftCurrencyItemDataSO>();
    forGems->price = forCoins->price = 30;
    forGems->rewards = {Amount<SoftCurrencyRewardData>(Wood, 7)};
    forCoins->rewards = {Amount<HardCurrencyRewardData>(WildCard, 2)};
    auto gemTile = Sell<HardCurrencyUIItem>(forGems);
    auto coinTile = Sell<SoftCurrencyUIItem>(forCoins);

    Tap(coinTile);
    EXPECT_EQ(money->GetAmount(WildCard), 0);
    money->ChangeAmount(Coin, 59, PlacementType::None);
    money->ChangeAmount(Gems, 59, PlacementType::None);
    store->UpdateUIItems();
    Tap(gemTile);
    for (int i = 0; i < 2; ++i) Tap(coinTile);  // there is enough for one
    EXPECT_EQ(std::pair(money->GetAmount(Gems), money->GetAmount(Wood)), std::pair(29, 7));
    EXPECT_EQ(std::pair(money->GetAmount(Coin), money->GetAmount(WildCard)), std::pair(29, 2));
    EXPECT_FALSE(store->IsPayer());
}

TEST_F(Purchases, FlyToTheCounterFromWhereTheyWereSold) {
    auto tile = SceneObject::Create("tile");
    tile->transform.SetPosition({300, 200, 0});
    auto target = SceneObject::Create("counter")->Add<UiRect>();
    for (bool isShopOpen : {true, false}) {
        auto burst = SceneObject::Create("burst")->Add<UiRect>()->Object()->Add<UiParticles>();
        burst->target = target;
        (isShopOpen ? store->inShop : store->inPopUps).coins = burst;
        store->shopOpened = isShopOpen;
        const int before = money->GetShownAmount(Coin);
        store->HandOver(*Amount<SoftCurrencyRewardData>(Coin, 10), tile);
        EXPECT_EQ(money->GetAmount(Coin), before + 10);
        EXPECT_EQ(money->GetShownAmount(Coin), before);
        // Pop-ups let their coins burst out of their own middle.
        EXPECT_EQ(burst->Place().Position().x, isShopOpen ? 300 : 0);
        Frames(150);
        EXPECT_EQ(money->GetShownAmount(Coin), before + 10);
    }
}

TEST_F(Purchases, GrowWithTheArena) {
    auto coins = Amount<SoftCurrencyRewardData>(Coin, 100);
    auto gems = Amount<HardCurrencyRewardData>(Gems, 100);
    coins->amountMultiplier = 0.5f;
    for (auto [arena, amount] : {std::pair(0, 100), {1, 150}, {2, 200}}) {
        ArenaProgressionController::Instance()->currentArenaIndex = arena;
        EXPECT_EQ(coins->GetAmount(), amount);
        EXPECT_EQ(gems->GetAmount(), 100);
    }
}

// From the third arena on all victories pay the same. Whoever could buy more in each would only build walls.
TEST_F(Purchases, OfWoodAreWorthAsManyVictoriesInLateArenas) {
    const auto arenas = ArenaDatabase::Load()->arenas;
    const auto victories = [&](const char* name, int arena) {
        ArenaProgressionController::Instance()->currentArenaIndex = arena;
        int wood = 0;
        for (const auto& reward : ItemDataSO::Find(name)->rewards)
            if (auto heap = std::dynamic_pointer_cast<CurrencyRewardData>(reward); heap && heap->currencyType == Wood)
                wood += heap->GetAmount();
        return float(wood) / float(arenas[size_t(arena)].win_wood);
    };
    for (const char* name : {"wood_video", "wood_1", "wood_2", "wood_3", "wood_4", "wood_5", "special_offer",
                             "resources_pack", "loss_offer"}) {
        EXPECT_GT(victories(name, 2), 0) << name;
        EXPECT_EQ(victories(name, 24), victories(name, 2)) << name;
    }
    EXPECT_LT(victories("wood_video", 24), 1) << "with three a day walls outgrow the soldiers";
}

TEST(ArenaScaling, RoundsToStepsAndNeverToNothing) {
    Ravelok::IAPArenaScalingConfigSO table;
    struct Case {
        int amount, arena, soft, wild;
    };
    for (auto [amount, arena, soft, wild] : {Case{100, 0, 50, 50},
                                             {15, 0, 10, 10},
                                             {45, 4, 20, 20},
                                             {35, 0, 20, 20},
                                             {1, 0, 1, 1},
                                             {10, 10, 20, 15},
                                             {103, 30, 105, 105},
                                             {0, 12, 0, 0},
                                             {-20, 12, -20, -20}}) {
        EXPECT_EQ(table.ApplySoftCurrencyScaling(amount, arena), soft) << amount << " in arena " << arena;
        EXPECT_EQ(table.ApplyWildCardScaling(amount, arena), wild) << amount << " in arena " << arena;
    }
    table.roundToNearest = 0;
    EXPECT_EQ(table.ApplySoftCurrencyScaling(25, 0), 12);
}

TEST_F(Purchases, OfUnitsBringThemWithTheirPieces) {
    Start<UnitsHolder, CardController>();
    auto card = CardController::Instance()->GetUnitCardData(std::string("Pyro"));
    ASSERT_FALSE(card->isUnlocked);
    ItemDataSO::Find("unit_Pyro")->rewards.at(0)->GrantReward(nullptr);
    EXPECT_TRUE(card->isUnlocked);
    EXPECT_EQ(card->unusedPieces, 100);
}

// Nobody pays for nothing.
TEST_F(Purchases, OfPiecesWithoutRoomBringWildCards) {
    Start<CurrencyController, UnitsHolder, CardController, IAP_OffersController>();
    money = CurrencyController::Instance();
    auto cards = CardController::Instance();
    for (const auto& card : cards->unitsCards) card->totalPieces = cards->maxTotalPieces - 30;
    const auto pieces = [&] {
        int sum = 0;
        for (const auto& card : cards->unitsCards) sum += card->totalPieces;
        return sum;
    };
    for (const auto& [name, promised] :
         {std::pair("special_offer", 400), {"ultimate_units", 400}, {"unit_Pirate", 100}}) {
        const int before = pieces(), wildCards = money->GetAmount(WildCard);
        ItemDataSO::Find(name)->rewards.back()->GrantReward(nullptr);
        const int fitting = pieces() - before;
        EXPECT_GT(fitting, 0) << name;
        EXPECT_EQ(fitting + money->GetAmount(WildCard) - wildCards, promised) << name;
    }
}

TEST_F(Purchases, SpreadPiecesOverThePlayersCards) {
    Start<UnitsHolder, CardController>();
    int sum = 0;
    for (const auto& [card, count] : CardRewardUtils::RedistributeUniform(25)) {
        EXPECT_TRUE(card->isUnlocked);
        sum += count;
    }
    EXPECT_EQ(sum, 25);
    const auto favourite = CardController::Instance()->GetUnlockedCards().back();
    const auto shares = CardRewardUtils::RedistributeWeighted(
        25, [&](const CardData& card) { return &card == favourite.get() ? 1e9f : 0; });
    ASSERT_EQ(shares.size(), 1u);
    EXPECT_EQ(std::pair(shares[0].card, shares[0].count), std::pair(favourite, 25));
    EXPECT_TRUE(CardRewardUtils::RedistributeUniform(0).empty());
    for (const auto& card : CardController::Instance()->unitsCards) card->isUnlocked = false;
    EXPECT_TRUE(CardRewardUtils::RedistributeUniform(25).empty());
}

// The catalogue of the game.

TEST_F(Purchases, AreToBeHadForEveryPrice) {
    const auto prices = Assets<IapProductConfig>::Load("config/products");
    std::set<std::string> products;
    for (const auto& product : prices->ProductInfos) {
        EXPECT_TRUE(products.insert(product.ProductId).second) << product.ProductId << " has two prices";
        EXPECT_TRUE(product.ProductId == "ravelok.ceshi" || IAPItemDataSO::FindProduct(product.ProductId))
            << product.ProductId;
    }
}

TEST_F(Purchases, GiveMoreForLargerPrices) {
    SceneObject::Create("payments")->Add<MVIAPController>();
    auto payments = MVIAPController::Instance();
    for (const std::string kind : {"gems", "coins", "wood", "wildcards"}) {
        double best = 0;
        for (int size = 1; auto item = ItemDataSO::Find(kind + "_" + std::to_string(size)); ++size) {
            auto product = std::dynamic_pointer_cast<IAPItemDataSO>(item);
            auto priced = std::dynamic_pointer_cast<CurrencyPurchaseItemDataSO>(item);
            const double price = product ? payments->GetProduct(product->productID)->Price : priced->price;
            const double value = dynamic_cast<CurrencyRewardData&>(*item->rewards.at(0)).GetAmount() / price;
            EXPECT_GT(value, best) << item->name;
            best = value;
        }
        EXPECT_GT(best, 0) << kind;
    }
}

}  // namespace
