// The one door to real money: what it asks of the payment service, and whom it tells.
#include "home/store/iap/mv_iap_controller.h"

#include "sdk/analytics/gravity.h"
#include "sdk/payments/abstract_implementation.h"
#include "tests/core/game_world.h"

using namespace Mistvale;

namespace {

// Answers when the test says so.
struct Seller : IAP::Impl::AbstractImplementation {
    std::vector<IAP::Impl::Purchase> asked;
    std::function<void()> whenAskedForPaidOrders = [] {};

    void Init() override {}
    Task<> PurchaseProduct(IAP::Impl::Purchase purchase) override {
        asked.push_back(std::move(purchase));
        co_return;
    }
    Task<> LoadPaidOrders(std::function<void()> onLoaded) override {
        whenAskedForPaidOrders();
        onLoaded();
        co_return;
    }
    void CompleteOrder(const IAP::Order&) override {}
};

TEST_F(GameWorld, MoneyIsSpentThroughOneDoor) {
    auto seller = SceneObject::Create("Seller")->Add<Seller>();
    IAP::IAP::Use(seller);
    auto door = SceneObject::Create("Purchases")->Add<MVIAPController>();
    std::vector<std::string> clicks;
    GravityEngine::Gravity::vendor = [&](auto&, const std::string& event, const Json::Object& properties) {
        if (event == "PayClick" && properties.front().first == "pay_reason")
            clicks.push_back(properties.front().second.As<std::string>());
    };
    std::vector<bool> answers;
    const auto hear = [&](bool isPaid) { answers.push_back(isPaid); };

    door->Purchase("ravelok.resources.pack", true, hear);
    door->Purchase("ravelok.first", true, hear);
    door->Purchase("ravelok.nothing", true, hear);
    GravityEngine::Gravity::vendor = nullptr;
    EXPECT_EQ(answers, std::vector{false}) << "nobody sells that";
    ASSERT_EQ(seller->asked.size(), 2u);
    EXPECT_EQ(seller->asked[0].productId, "ravelok.resources.pack");
    EXPECT_EQ(seller->asked[0].label, door->GetProduct("ravelok.resources.pack")->EventName);
    EXPECT_EQ(clicks, (std::vector{seller->asked[0].label, seller->asked[1].label}));

    seller->asked[0].onSuccess("order");
    seller->asked[1].onFail(IAP::ErrCode::UserCancelled);
    EXPECT_EQ(answers, (std::vector{false, true, false}));
    seller->PaidOrders = {{.id = "lost", .productId = "ravelok.gems.1"}};
    door->Purchase("ravelok.gems.1", true, hear);
    EXPECT_EQ(answers, (std::vector{false, true, false, false}));
    EXPECT_EQ(seller->asked.size(), 2u) << "it is paid for, and waits to be collected";
    EXPECT_EQ(door->GetProductPrice("ravelok.resources.pack"), "￥18.00");
    EXPECT_EQ(door->GetProductPrice("ravelok.nothing"), "0.00");
}

// What was paid while the service was silent is known only when it is asked once more.
TEST_F(GameWorld, NobodyPaysTwice) {
    struct Case {
        const char* what;
        bool isAnswered;
        std::string paid;
        bool takesMoney, isSold;
    };
    const std::string pack = "ravelok.first";
    for (const Case& c : {Case{"nothing is missing", true, "", true, true},
                          {"something else is missing", true, "ravelok.gems.1", true, true},
                          {"it is missing", true, pack, true, false},
                          {"nobody can say it", false, "", true, false},
                          {"a developer's sample of it is missing", true, pack, false, true}}) {
        auto seller = SceneObject::Create("Seller")->Add<Seller>();
        IAP::IAP::Use(seller);
        seller->TakesMoney = c.takesMoney;
        seller->whenAskedForPaidOrders = [&] {
            seller->ArePaidOrdersKnown = c.isAnswered;
            seller->PaidOrders = {{.id = "lost", .productId = c.paid}};
        };
        int refusals = 0;
        SceneObject::Create("Purchases")->Add<MVIAPController>();
        MVIAPController::Instance()->Purchase(pack, true, [&](bool isPaid) { refusals += !isPaid; });
        EXPECT_EQ(seller->asked.size(), c.isSold) << c.what;
        EXPECT_EQ(refusals, !c.isSold) << c.what;
    }
}

}  // namespace
