#include "sdk/http.h"

#include "devtools/sdk_demo/feature_tests.h"
#include "engine/net/web.h"
#include "sdk/endpoints.h"
#include "sdk/secrets.h"

namespace Mistvale::Demo {
namespace {

struct Payload {
    std::string hello = "你好";
    static void Fields(auto& field) { field("hello", &Payload::hello); }
};

// How it went, with more about it if there was an answer at all.
std::string Words(const HttpResponse<std::string>& reply, const std::string& more) {
    return reply.error ? *reply.error : std::to_string(reply.statusCode) + " " + more;
}

}  // namespace

void HttpTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Http Test");
    auto request = page->AddRow("Request"), signature = page->AddRow("Signature");
    for (const char* method : {"GET", "POST", "PUT", "DELETE"})
        request->AddButton(method, [this, request, method] { Ask(request, method); });
    auto logging = page->AddRow("Logging");
    logging->AddButton("On", [logging] {
        Http::EnableLogging();
        logging->SetContent("The log tells of each request.");
    });
    logging->AddButton("Off", [logging] {
        Http::DisableLogging();
        logging->SetContent("Only replies are logged.");
    });
    signature->AddButton("Right Key", [this, signature] { AskSigned(signature, Secret("payments", 64)); });
    signature->AddButton("Wrong Key", [this, signature] { AskSigned(signature, "a wrong one"); });
    signature->AddButton("Unsigned", [this, signature] { AskSigned(signature, ""); });
}

// The service says back what it was told.
Task<> HttpTest::Ask(Ref<Row> row, std::string method) {
    const Payload payload;
    const bool hasBody = method == "POST" || method == "PUT";
    const std::string url = Endpoints::Base() + "/test" + (hasBody ? "" : "?hello=" + Web::Escape(payload.hello));
    const std::string body = hasBody ? ToText(payload) : "";
    const Http::Options options;
    auto reply = co_await Http::Request<std::string>(method, url, Http::HeadersJson, body, options);
    row->SetContent(Words(reply, reply.data.value_or("")));
}

// The payment service listens only to those who hold the key.
Task<> HttpTest::AskSigned(Ref<Row> row, std::string key) {
    const CloudStorage::Player player = MV::Player();
    const std::string url = Endpoints::Base() +
                            "/game/pay/api/v4/hykb/payment/rewardIssuance?gameAppId=" + Web::Escape(player.appId) +
                            "&openId=" + Web::Escape(player.openId);
    const Http::Options options{.signatureRequired = !key.empty(), .secretKey = key};
    auto reply = co_await Http::Get<std::string>(url, Http::HeadersJson, options);
    row->SetContent(Words(reply, reply.statusCode == 200 ? "accepted" : "refused"));
}

}  // namespace Mistvale::Demo
