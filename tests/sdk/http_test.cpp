// The SDK's HTTP client against the stand-in of the service.
#include "sdk/http.h"

#include <gmock/gmock.h>

#include "sdk/http_sign.h"
#include "sdk/network_date_time.h"
#include "tests/sdk/service.h"

using namespace Mistvale;
using testing::HasSubstr;

namespace {

struct Reply {
    int errCode = -1;
    std::string errMsg;
    static void Fields(auto& field) { field("errCode", &Reply::errCode)("errMsg", &Reply::errMsg); }
};

using HttpTest = ServiceTest;

TEST_F(HttpTest, BodiesComeBackReadableHoweverTheyTravelled) {
    for (size_t size : {999, 1000, 50000}) {
        std::string url = Endpoints::Storage() + "/app/player/Key" + std::to_string(size), body(size, 'x');
        auto put = Await(Http::Put<Reply>(url, Http::HeadersJson, body));
        EXPECT_EQ(put.statusCode, 200);
        EXPECT_EQ(put.data->errCode, 0);
        EXPECT_EQ(Await(Http::Get<std::string>(url)).data, body);
    }
}

TEST_F(HttpTest, AStatusIsNoErrorButSilenceAndNonsenseAre) {
    std::string url = Endpoints::Storage() + "/app/player/Nothing";
    auto missing = Await(Http::Get<std::string>(url));
    EXPECT_EQ(missing.statusCode, 404);
    EXPECT_FALSE(missing.error || missing.data);

    service.SetFault(StandIn::Fault::ServerError);
    auto broken = Await(Http::Get<Reply>(url));
    EXPECT_EQ(broken.statusCode, 500);
    EXPECT_FALSE(broken.error);
    EXPECT_EQ(broken.data->errMsg, "broken");

    service.SetFault(StandIn::Fault::DamagedText);
    EXPECT_THAT(*Await(Http::Get<Reply>(url)).error, HasSubstr("Bad response from server: "));
    EXPECT_EQ(TakeErrors().size(), 1u);

    service.SetFault(StandIn::Fault::Silence);
    EXPECT_THAT(*Await(Http::Get<Reply>(url, {}, {.timeout = 1})).error, HasSubstr("Network error: "));
    service.SetFault(StandIn::Fault::None);
}

// Only a refusal may come from anybody.
TEST_F(HttpTest, NothingIsTakenUnsignedThatCouldPassForASuccess) {
    const std::string url = Endpoints::Storage() + "/app/player/Unsigned";
    struct Case {
        const char* text;
        bool isTaken;
    };
    for (const Case& c : {Case{R"({"errCode":1001})", true}, Case{R"({"errCode":0})", false}, Case{"{}", false},
                          Case{R"({"errMsg":"x"})", false}, Case{R"({"errCode":-0})", false},
                          Case{R"({"errCode":0.0})", false}, Case{R"({"errCode":"0"})", false},
                          Case{R"({"errCode":1001,"errCode":0})", false}, Case{R"({"errCode":null})", false}}) {
        Await(Http::Put<Reply>(url, Http::HeadersJson, c.text));
        const auto reply = Await(Http::Get<Reply>(url, {}, {.signatureRequired = true, .secretKey = "Key"}));
        EXPECT_EQ(reply.data.has_value(), c.isTaken) << c.text;
        EXPECT_EQ(reply.error.has_value(), !c.isTaken) << c.text;
    }
    Await(Http::Put<Reply>(url, Http::HeadersJson, "no record"));
    EXPECT_FALSE(Await(Http::Get<std::string>(url, {}, {.signatureRequired = true, .secretKey = "Key"})).data);
    TakeErrors();
}

TEST_F(HttpTest, TellsDevelopersOfEachRequestButNotWhatItSays) {
    const std::string url = Endpoints::Storage() + "/app/player/Told";
    std::string log;
    auto former = Log::Listen([&](Log::Level, std::string_view line) { log += std::string(line) + "\n"; });
    const auto lines = [&] {
        log.clear();
        Await(Http::Put<Reply>(url, Http::HeadersJson, R"({"errCode":0,"errMsg":"a secret"})"));
        Await(Http::Get<Reply>(url + "?key=secret", {}, {.signatureRequired = true, .secretKey = "Key"}));
        return std::exchange(log, "");
    };
    EXPECT_THAT(lines(), testing::Not(HasSubstr("Sending")));
    Http::EnableLogging();
    EXPECT_THAT(
        lines(),
        testing::AllOf(HasSubstr("[Http] Sending web request: [PUT] " + url + "\n"), HasSubstr("[GET] " + url + "\n"),
                       HasSubstr("[Http] Check signature failed: " + url), testing::Not(HasSubstr("secret"))));
    Http::DisableLogging();
    EXPECT_THAT(lines(), testing::Not(HasSubstr("Sending")));
    Log::Listen(former);
}

// The clock follows the service, not the device.
TEST_F(HttpTest, EveryReplySetsTheClockThatPlayersCannotMove) {
    DeviceClock::StandAt(DateTime(2001, 1, 1));
    EXPECT_EQ(NetworkDateTime::UtcNow().Year(), 2001);
    service.SetFault(StandIn::Fault::ServerError);
    Await(Http::Get<std::string>(Endpoints::Storage() + "/a/b/c"));
    DateTime told = NetworkDateTime::UtcNow();
    EXPECT_GE(told.Year(), 2026);
    DeviceClock::StandAt(DateTime(2050, 1, 1));
    Frames(10, 1);
    EXPECT_NEAR((NetworkDateTime::UtcNow() - told).TotalSeconds(), 10, 0.01);
}

// In Egypt an hour before midnight comes twice. The next day begins once.
TEST_F(HttpTest, TheClockIsSetBackWithTheDevices) {
    setenv("TZ", "EET-2EEST,M4.5.5/0,M10.5.4/24", 1);
    tzset();
    NetworkDateTime::TakeUtc(DateTime(2026, 10, 29, 20, 59, 59));
    EXPECT_EQ(NetworkDateTime::Now(), DateTime(2026, 10, 29, 23, 59, 59));
    Frames(1, 2);
    EXPECT_EQ(NetworkDateTime::Now(), DateTime(2026, 10, 29, 23, 0, 1));
}

// It stands still while the game is hidden, and goes on with a fresh date or, when nobody
// answers, five seconds after the return.
TEST_F(HttpTest, TheClockWaitsForTheGameToComeBack) {
    Await(Http::Get<std::string>(Endpoints::Storage() + "/a/b/c"));
    DateTime hidden = NetworkDateTime::Now();
    NetworkDateTime::OnHide();
    Frames(64);
    EXPECT_EQ(NetworkDateTime::Now(), hidden);
    NetworkDateTime::OnShow();
    for (int i = 0; i < 2000 && NetworkDateTime::Now() == hidden; ++i) {
        Frames(1, 0.001);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_NE(NetworkDateTime::Now(), hidden);
    Frames(6 * 64);

    service.SetFault(StandIn::Fault::Silence);
    hidden = NetworkDateTime::Now();
    NetworkDateTime::OnHide();
    NetworkDateTime::OnShow();
    Frames(4 * 64);
    EXPECT_EQ(NetworkDateTime::Now(), hidden);
    Frames(2 * 64);
    EXPECT_NEAR((NetworkDateTime::Now() - hidden).TotalSeconds(), 6, 0.1);
    service.SetFault(StandIn::Fault::None);
}

TEST(HttpSignature, IsMadeOfTheValuesInTheOrderOfTheirNames) {
    Json::Object payload = Json::Parse(R"({"b":"Y","a":5,"d":null,"c":true})").As<Json::Object>();
    EXPECT_EQ(HttpSign::GetSignature(payload, 1700000000000, "any", "Key"),
              "b9f8f6a277a9ee4a3ef997d03c73a93a37592a381e3860f468137095de8397a8");
}

// Products may have names in any of them.
TEST(HttpSignature, MindsNoCapitalsInAnyAlphabet) {
    const auto sign = [](const char* name) { return HttpSign::GetSignature({{"name", name}}, 5, "", "Key"); };
    EXPECT_EQ(sign("МЕШОК ÄPFEL ΟΔΟΣ 𐐀 金币"), sign("мешок äpfel οδοσ 𐐨 金币"));
    EXPECT_NE(sign("мешок"), sign("мешки"));
}

TEST(HttpSignature, OfAReplyMustFitAndBeFresh) {
    DeviceClock::StandAt(DateTime::FromUnix(1'700'000'000));
    struct Case {
        int64_t age;
        std::string key;
        bool isValid;
    };
    for (const Case& c : {Case{299'999, "Key", true}, Case{-299'999, "Key", true}, Case{300'000, "Key", false},
                          Case{0, "Other", false}}) {
        std::string stamp = std::to_string(HttpSign::Now() - c.age);
        WebReply reply;
        reply.headers["x-api-ts"] = stamp;
        // A reply is signed as a payload whose only value is its whole text.
        reply.headers["x-api-signature"] = HttpSign::GetSignature({{"", "{}"}}, std::stoll(stamp), "", c.key);
        EXPECT_EQ(HttpSign::Verify(reply, "{}", "Key"), c.isValid) << c.age << c.key;
    }
    EXPECT_FALSE(HttpSign::Verify({}, "{}", "Key"));
    DeviceClock::LetGo();
}

TEST(HttpQueries, AreTakenApart) {
    std::map<std::string, std::string> expected{{"a", "2"}, {"b c", "x+y"}, {"d", ""}, {"", ""}};
    EXPECT_EQ(Http::ParseQueryString("?a=1&b%20c=x+y=z&d&a=2&"), expected);
    EXPECT_TRUE(Http::ParseQueryString("a=1").empty());
}

}  // namespace
