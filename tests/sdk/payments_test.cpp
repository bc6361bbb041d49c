// Purchases over the stand-in of the payment service, and all that may go wrong on the way.
#include <gmock/gmock.h>

#include "engine/data/paths.h"
#include "engine/data/preferences.h"
#include "sdk/http.h"
#include "sdk/mv.h"
#include "sdk/payments/debugging_implementation.h"
#include "sdk/payments/iap.h"
#include "sdk/payments/payment_service.h"
#include "tests/sdk/service.h"

using namespace Mistvale;
using namespace Mistvale::IAP;
using Fault = StandIn::Fault;
using Payments = Mistvale::IAP::IAP;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* pack = "ravelok.resources.pack";

// A payment app whose player does what the test says.
struct Wallet : PaymentApp {
    static inline PayResult result;
    static inline bool isSlow;
    static inline std::function<void()> afterPayment;

    Task<PayResult> Pay(PreparedOrder order) override {
        co_await Until([] { return !isSlow; });
        if (result == PayResult::Ok) {
            bool isPaid = co_await PaymentService::PayForTest(order.prepayId);
            EXPECT_TRUE(isPaid);
        }
        if (afterPayment) afterPayment();
        co_return result;
    }
};

class Purchases : public ServiceTest {
protected:
    Purchases() {
        Wallet::result = PayResult::Ok;
        Wallet::isSlow = false;
        Wallet::afterPayment = nullptr;
        PaymentApp::make = [] { return Ref<PaymentApp>(SceneObject::Create("Wallet")->Add<Wallet>()); };
        StartGame();
    }
    ~Purchases() override {
        PaymentApp::make = nullptr;
        EndGame();
    }

    void StartGame() {
        Task<> start = MV::Init();
        Wait([&] { return start.IsDone(); });
        Payments::Init();
    }
    // However the process ends, this is all that stays of it.
    static void EndGame() {
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
    }

    template <class Condition>
    static bool Wait(Condition condition, double frame = 0.01) {
        for (int i = 0; i < 4000 && !condition(); ++i) {
            Frames(1, frame);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    void Begin(const std::string& product = pack) {
        Payments::PurchaseProduct(
            product, "label", true, [this](auto&) { heard.push_back("paid"); },
            [this](auto&) { heard.push_back("success"); },
            [this](ErrCode code) { heard.push_back("failure " + std::to_string(int(code))); });
    }
    // What the buyer hears, in order.
    std::vector<std::string> Buy(const std::string& product = pack, double frame = 0.01) {
        heard.clear();
        Begin(product);
        EXPECT_TRUE(Wait([&] { return !heard.empty() && heard.back() != "paid"; }, frame));
        return heard;
    }
    static std::vector<std::string> PaidProducts() {
        bool isLoaded = false;
        Payments::LoadPaidOrders([&] { isLoaded = true; });
        EXPECT_TRUE(Wait([&] { return isLoaded; }));
        std::vector<std::string> products;
        for (const Order& order : Payments::PaidOrders()) products.push_back(order.productId);
        return products;
    }
    static std::string Queue() { return Preferences::Device().GetString("CompletedOrders"); }

    std::vector<std::string> heard;
};

TEST_F(Purchases, AreConfirmedHandedOverAndReported) {
    EXPECT_THAT(Buy(), ElementsAre("paid", "success"));
    EXPECT_THAT(Queue(), testing::AllOf(testing::HasSubstr(pack), testing::HasSubstr("\"amount\":1800")));
    EXPECT_TRUE(Wait([] { return Queue() == "[]"; }));
    EXPECT_EQ(service.Count("POST", "/reward"), 1);
    EXPECT_THAT(PaidProducts(), IsEmpty());
}

TEST_F(Purchases, FailAndLetTheNextOneBegin) {
    struct Case {
        Fault fault;
        PayResult result;
        const char* product;
        const char* heard;
    };
    for (const Case& c : {Case{Fault::ServerError, PayResult::Ok, pack, "failure 0"},
                          Case{Fault::NotFound, PayResult::Ok, pack, "failure 0"},
                          Case{Fault::WrongSignature, PayResult::Ok, pack, "failure 0"},
                          Case{Fault::None, PayResult::Ok, "ravelok.unknown", "failure 0"},
                          Case{Fault::None, PayResult::Cancelled, pack, "failure 6"},
                          Case{Fault::None, PayResult::Unanswered, pack, "failure 5"},
                          Case{Fault::None, PayResult::Failed, pack, "failure 3"}}) {
        service.SetFault(c.fault);
        Wallet::result = c.result;
        EXPECT_THAT(Buy(c.product), ElementsAre(c.heard)) << int(c.fault) << c.product;
        service.SetFault(Fault::None);
    }
    TakeErrors();  // about the wrong signature
    EXPECT_THAT(PaidProducts(), IsEmpty());
    Wallet::result = PayResult::Ok;
    EXPECT_THAT(Buy(), ElementsAre("paid", "success"));
}

TEST_F(Purchases, GoOneAfterAnother) {
    Wallet::isSlow = true;
    Begin();
    Frames(3);
    Begin("ravelok.first");
    EXPECT_THAT(heard, ElementsAre("failure 2"));
    Wallet::isSlow = false;
    EXPECT_TRUE(Wait([&] { return heard.size() == 3; }));
    EXPECT_THAT(heard, ElementsAre("failure 2", "paid", "success"));
}

// The money is gone, the service doesn't say so in time: the order waits to be collected.
TEST_F(Purchases, ThatAreNotConfirmedInTimeAreFoundLater) {
    for (Fault fault : {Fault::ServerError, Fault::WrongSignature}) {
        Wallet::afterPayment = [&] { service.SetFault(fault); };
        double start = Time::UnscaledNow();
        EXPECT_THAT(Buy(pack, 0.05), ElementsAre("paid", "failure 5"));
        EXPECT_GE(Time::UnscaledNow() - start, 20);
        service.SetFault(Fault::None);
    }
    TakeErrors();
    EXPECT_THAT(PaidProducts(), ElementsAre(pack, pack));
    EXPECT_EQ(Payments::PaidOrders()[0].productName, "资源礼包") << "as reports call it, also when it is collected";

    // It is collected once, also while nobody can say what else there is.
    service.SetFault(Fault::ServerError);
    Payments::CompleteOrder(Payments::PaidOrders()[0]);
    EXPECT_THAT(PaidProducts(), ElementsAre(pack));
    EXPECT_FALSE(Payments::ArePaidOrdersKnown());
    service.SetFault(Fault::None);
    EXPECT_TRUE(Wait([] { return Queue() == "[]"; }, 0.05));
    EXPECT_THAT(PaidProducts(), ElementsAre(pack));
    EXPECT_TRUE(Payments::ArePaidOrdersKnown());
}

// Whoever sits between the game and its service can repeat what they have heard, signature and all.
TEST_F(Purchases, GetNothingForTheAnswersOfAnEarlierOne) {
    EXPECT_THAT(Buy(), ElementsAre("paid", "success"));
    service.SetFault(Fault::OldAnswer);
    EXPECT_THAT(Buy(), ElementsAre("failure 0")) << "that order is done with";
    service.SetFault(Fault::None);
    Wallet::afterPayment = [&] { service.SetFault(Fault::OldAnswer); };
    EXPECT_THAT(Buy(pack, 0.05), ElementsAre("paid", "failure 5"));
}

// Nor does a service that has forgotten what it was told bring the goods again, however often the game is started.
TEST_F(Purchases, AreRememberedFromOneStartToTheNext) {
    EXPECT_THAT(Buy(), ElementsAre("paid", "success"));
    const std::filesystem::path orders = folder / "service/payments/orders.json";
    const std::string before = ReadFile(orders).value();
    EXPECT_TRUE(Wait([] { return Queue() == "[]"; }));
    EndGame();
    WriteFile(orders, before);
    StartGame();
    EXPECT_THAT(PaidProducts(), IsEmpty());
}

TEST_F(Purchases, AreFoundOnceHoweverOftenTheServiceNamesThem) {
    const auto order = Await(PaymentService::CreateOrder(pack));
    Await(PaymentService::PayForTest(order->prepayId));
    const std::filesystem::path file = folder / "service/payments/orders.json";
    Json stored = Json::Parse(ReadFile(file).value());
    auto& orders = stored["orders"].As<Json::Array>();
    orders.push_back(Json(orders.front()));
    WriteFile(file, stored.Text());
    EXPECT_THAT(PaidProducts(), ElementsAre(pack));
}

TEST_F(Purchases, OutliveAGameThatEndsBeforeTheGoodsAreThere) {
    Wallet::afterPayment = [&] { service.SetFault(Fault::ServerError); };
    Begin();
    ASSERT_TRUE(Wait([&] { return !heard.empty(); }));
    EndGame();
    service.SetFault(Fault::None);
    StartGame();
    EXPECT_THAT(PaidProducts(), ElementsAre(pack));
}

// Nothing is given twice, even if the service hears late that it was given.
TEST_F(Purchases, AreReportedByTheNextGameIfNeedBe) {
    Payments::PurchaseProduct(pack, "资源礼包", true, {}, [&](auto&) { service.SetFault(Fault::ServerError); }, {});
    ASSERT_TRUE(Wait([] { return Queue().find(pack) != std::string::npos; }));
    EXPECT_THAT(Queue(), testing::HasSubstr("资源礼包")) << "as reports call it";
    ASSERT_TRUE(Wait([&] { return service.Count("POST", "/reward") > 3; }, 0.05));
    EndGame();
    StartGame();
    service.SetFault(Fault::None);
    EXPECT_THAT(PaidProducts(), IsEmpty()) << "it is in the queue, or reported";
    EXPECT_TRUE(Wait([] { return Queue() == "[]"; }, 0.05));
    EXPECT_THAT(PaidProducts(), IsEmpty());
}

TEST_F(Purchases, StayWithTheServiceIfTheGoodsGotLost) {
    bool isLost = false;
    const auto lose = [&](auto&) {
        isLost = true;
        throw std::runtime_error("the shop is gone");
    };
    Payments::PurchaseProduct(pack, "", true, {}, lose, {});
    ASSERT_TRUE(Wait([&] { return isLost; }));
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("the shop is gone")));
    EXPECT_THAT(PaidProducts(), ElementsAre(pack));
    EXPECT_THAT(Buy(), ElementsAre("paid", "success"));
}

TEST_F(Purchases, ArePaidOnceEvenIfTheAnswerWasLost) {
    auto order = Await(PaymentService::CreateOrder(pack));
    ASSERT_TRUE(order);
    EXPECT_EQ(order->amount, 1800);
    EXPECT_FALSE(Await(PaymentService::IsPaid(order->prepayId, pack)));
    EXPECT_FALSE(Await(PaymentService::PayForTest("unknown")));
    service.SetFault(Fault::LostAnswer);
    EXPECT_FALSE(Await(PaymentService::PayForTest(order->prepayId)));
    service.SetFault(Fault::None);
    EXPECT_TRUE(Await(PaymentService::PayForTest(order->prepayId)));
    EXPECT_TRUE(Await(PaymentService::IsPaid(order->prepayId, pack)));
    EXPECT_FALSE(Await(PaymentService::IsPaid(order->prepayId, "ravelok.first")));

    // Once rewarded, no second payment brings it back.
    EXPECT_TRUE(Await(PaymentService::ReportRewarded(order->prepayId)));
    Await(PaymentService::PayForTest(order->prepayId));
    EXPECT_THAT(PaidProducts(), IsEmpty());
}

TEST_F(Purchases, AreRefusedToStrangers) {
    std::string url = Endpoints::Base() + "/game/pay/api/v4/hykb/payment/prepay";
    const std::string body = R"({"appId":"castles-desktop","openId":"x","productId":"ravelok.first"})";
    const Http::Options none, wrong{.signatureRequired = true, .secretKey = "guessed"};
    for (const auto& options : {none, wrong})
        EXPECT_EQ(Await(Http::Post<std::string>(url, Http::HeadersJson, body, options)).statusCode, 401);
}

TEST_F(Purchases, OfDevelopersLeaveSomethingToRepair) {
    Payments::Use(SceneObject::Create("Payments")->Add<Mistvale::IAP::Impl::DebuggingImplementation>());
    EXPECT_THAT(PaidProducts(), ElementsAre("ravelok.event.pack.5", "ravelok.ivy.unit"));
    EXPECT_EQ(PaidProducts().size(), 4u);
    EXPECT_EQ(service.Count("GET", "/api/v3/midas/token/paid"), 2);
    MV::Platform().OS.Set(RuntimeOS::Ios);
    EXPECT_THAT(PaidProducts(), IsEmpty()) << "there the service names them";
    service.SetFault(Fault::ServerError);
    EXPECT_THAT(PaidProducts(), IsEmpty());
}

}  // namespace
