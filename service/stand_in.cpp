#include "service/stand_in.h"

#include <httplib.h>

#include <atomic>
#include <ctime>
#include <mutex>
#include <thread>

#include "engine/codec/gzip.h"
#include "engine/data/json.h"
#include "engine/data/paths.h"
#include "sdk/http_sign.h"
#include "sdk/secrets.h"
#include "service/attribution.h"
#include "service/codes.h"
#include "service/event_log.h"
#include "service/experiments.h"
#include "service/payments.h"
#include "service/samples.h"

namespace fs = std::filesystem;

struct StandIn::Insides {
    explicit Insides(fs::path folder)
        : folder(folder), payments(folder / "payments"), codes(folder / "codes"), events(folder / "events") {}

    httplib::Server server;
    std::thread thread;
    const fs::path folder;
    Payments payments;
    Codes codes;
    EventLog events;
    std::atomic<Fault> fault = Fault::None;
    std::atomic<bool> isStopping = false;
    mutable std::mutex mutex;
    std::vector<std::pair<std::string, std::string>> asked;
    // Requests come on several threads, and two may be about the same file.
    std::mutex filesMutex;

    std::optional<fs::path> FileOf(const std::string& path) const;
    void Route();
    void RouteStorage();
    void RouteReports();
    void RouteTests();
    void AnswerPayment(const httplib::Request& request, httplib::Response& reply);
    // Whether the answer has gone wrong, as it was told to.
    bool Spoil(httplib::Response& reply) const;
};

namespace {

std::string HttpDate() {
    std::time_t now = std::time(nullptr);
    char text[40];
    std::strftime(text, sizeof(text), "%a, %d %b %Y %H:%M:%S GMT", std::gmtime(&now));
    return text;
}

void Answer(httplib::Response& reply, const Json& json) { reply.set_content(json.Text(), "application/json"); }

Json Success(Json data = {}) { return Json::Object{{"errCode", 0}, {"errMsg", ""}, {"data", std::move(data)}}; }

// What is signed of a request: the members of its body, or the pairs of its address.
Json::Object SignedPart(const httplib::Request& request) {
    if (!request.body.empty()) return Json::Parse(request.body).As<Json::Object>();
    Json::Object pairs;
    for (const auto& [name, value] : request.params) pairs.emplace_back(name, value);
    return pairs;
}

// The key lies in the player's folder, where the game has put it before it could sign.
bool IsSigned(const httplib::Request& request, const Json::Object& part) {
    using Mistvale::HttpSign;
    constexpr int64_t freshness = 300'000;  // milliseconds
    std::string signature = request.get_header_value(HttpSign::HeaderSignature);
    int64_t timestamp = std::atoll(request.get_header_value(HttpSign::HeaderTimestamp).c_str());
    if (signature.empty() || std::abs(HttpSign::Now() - timestamp) > freshness) return false;
    return signature == HttpSign::GetSignature(part, timestamp, "", Mistvale::Secret("payments", 64));
}

void Sign(httplib::Response& reply, const std::string& key) {
    using Mistvale::HttpSign;
    int64_t timestamp = HttpSign::Now();
    reply.set_header(HttpSign::HeaderTimestamp, std::to_string(timestamp));
    reply.set_header(HttpSign::HeaderSignature, HttpSign::GetSignature({{"", reply.body}}, timestamp, "", key));
}

}  // namespace

// Each part of the path becomes a plain name below the folder, whatever letters it has.
std::optional<fs::path> StandIn::Insides::FileOf(const std::string& path) const {
    fs::path file = folder;
    std::istringstream parts(path);
    for (std::string part; std::getline(parts, part, '/');) {
        if (part.empty()) continue;
        std::string name = "_";
        for (unsigned char c : part)
            name += std::isalnum(c) || c == '-' ? std::string(1, char(c)) : "." + std::to_string(c);
        if (name.size() > 200) return std::nullopt;
        file /= name;
    }
    return file;
}

void StandIn::Insides::Route() {
    using httplib::Request;
    using httplib::Response;
    server.set_logger([this](const Request& request, const Response&) {
        std::lock_guard lock(mutex);
        asked.emplace_back(request.method, request.path);
    });
    server.set_pre_routing_handler([this](const Request&, Response& reply) {
        reply.set_header("Date", HttpDate());
        return Spoil(reply) ? httplib::Server::HandlerResponse::Handled : httplib::Server::HandlerResponse::Unhandled;
    });
    RouteStorage();
    RouteReports();
    RouteTests();
    // The news that somebody has stored under this name, if anybody has.
    server.Get("/game/notice/api/latest", [this](const Request&, Response& reply) {
        std::lock_guard lock(filesMutex);
        auto news = ReadFile(*FileOf("/storage/news"));
        Answer(reply, Success(news ? Json::Parse(*news) : Json()));
    });
    auto answerPayment = [this](const Request& request, Response& reply) { AnswerPayment(request, reply); };
    server.Get("/game/pay/api/v4/hykb/payment/(.+)", answerPayment);
    server.Post("/game/pay/api/v4/hykb/payment/(.+)", answerPayment);
    server.Get("/share-count", [](const Request&, Response& reply) {
        Answer(reply, Success(Json::Object{{"daily", 0}, {"lifeTime", 0}}));
    });
}

// The players' saves and the settings of the game: whatever was put under a name is given back.
void StandIn::Insides::RouteStorage() {
    using httplib::Request;
    using httplib::Response;
    auto giveStored = [this](const Request& request, Response& reply) {
        auto file = FileOf(request.path);
        std::lock_guard lock(filesMutex);
        auto stored = file ? ReadFile(*file) : std::nullopt;
        if (stored)
            reply.set_content(*stored, "application/json");
        else
            reply.status = 404;
    };
    // Asked for its date alone.
    server.Get("/storage/TimerRefresh_DontDelete.txt",
               [](const Request&, Response& reply) { reply.set_content("time", "text/plain"); });
    server.Get("/storage/(.+)", giveStored);
    server.Get("/RemoteConfig/(.+)", giveStored);
    server.Put("/storage/(.+)", [this](const Request& request, Response& reply) {
        auto file = FileOf(request.path);
        // Packed bodies are kept readable: a plain GET must give the text back.
        auto text = request.body.starts_with("\x1f\x8b") ? Gunzip(request.body) : request.body;
        if (!file || !text) {
            reply.status = 400;
            return Answer(reply, Json::Object{{"errCode", 400}, {"errMsg", "unreadable"}});
        }
        std::lock_guard lock(filesMutex);
        fs::create_directories(file->parent_path());
        WriteFile(*file, *text);
        Answer(reply, Success());
    });
}

void StandIn::Insides::AnswerPayment(const httplib::Request& request, httplib::Response& reply) {
    Json::Object question;
    try {
        question = SignedPart(request);
    } catch (const JsonError&) {
        reply.status = 400;
        return;
    }
    if (!IsSigned(request, question)) {
        reply.status = 401;
        return Answer(reply, Json::Object{{"errCode", 401}, {"errMsg", "wrong signature"}});
    }
    Json answer = payments.Answer(request.matches[1], std::move(question));
    if (fault == Fault::LostAnswer) {
        reply.status = 502;
        return;
    }
    Answer(reply, answer);
    Sign(reply, fault == Fault::WrongSignature ? "a stranger's key" : Mistvale::Secret("payments", 64));
}

// What the makers learn about the players, and what they give them for it.
void StandIn::Insides::RouteReports() {
    using httplib::Request;
    using httplib::Response;
    RouteAttribution(server, events);
    server.Get("/logstores/log/track", [this](const Request& request, Response& reply) {
        Json::Object event;
        for (const auto& [name, value] : request.params) event.emplace_back(name, value);
        events.Keep(event);
        Answer(reply, Success());
    });
    server.Get("/game/misc/api/app-group/player-group", [](const Request& request, Response& reply) {
        const std::string player = request.get_param_value("openId");
        Answer(reply,
               Success(Json::Object{{"appId", request.get_param_value("appId")},
                                    {"openId", player},
                                    {"group", Experiments::GroupsOf(player, request.get_param_value("keyList"))}}));
    });
    server.Post("/game/RedeemCode/newApi/getProduct", [this](const Request& request, Response& reply) {
        Answer(reply, codes.Redeem(Json::Parse(request.body)));
    });
    server.Post("/game/RedeemCode/newApi/gift", [this](const Request& request, Response& reply) {
        Answer(reply, codes.GiveGift(Json::Parse(request.body)));
    });
}

// Says back what it is told, for developers who try out the way here.
void StandIn::Insides::RouteTests() {
    RouteSamples(server);
    auto repeat = [](const httplib::Request& request, httplib::Response& reply) {
        Answer(reply, Json::Object{{"hello", request.get_param_value("hello")}});
    };
    auto repeatBody = [](const httplib::Request& request, httplib::Response& reply) {
        reply.set_content(request.body, "application/json");
    };
    server.Get("/test", repeat);
    server.Delete("/test", repeat);
    server.Post("/test", repeatBody);
    server.Put("/test", repeatBody);
}

bool StandIn::Insides::Spoil(httplib::Response& reply) const {
    switch (fault.load()) {
        case Fault::None:
        case Fault::LostAnswer:
        case Fault::WrongSignature:
            return false;
        case Fault::Slowness:  // the right answer, many frames late
            std::this_thread::sleep_for(std::chrono::milliseconds(200));
            return false;
        case Fault::NotFound:
            reply.status = 404;
            break;
        case Fault::ServerError:
            reply.status = 500;
            reply.set_content("{\"errCode\":500,\"errMsg\":\"broken\"}", "application/json");
            break;
        case Fault::DamagedText:
            reply.set_content("{\"data\":\"half of", "application/json");
            break;
        case Fault::Silence:
            while (!isStopping && fault == Fault::Silence) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return true;
}

StandIn::StandIn(fs::path folder) : insides(std::make_unique<Insides>(std::move(folder))) {
    // A connection that idles would hold up the end of the service.
    insides->server.set_keep_alive_max_count(1);
    insides->server.set_payload_max_length(size_t(16) << 20);
    insides->Route();
}

StandIn::~StandIn() { Stop(); }

int StandIn::Start(int port) {
    httplib::Server& server = insides->server;
    if (port == 0)
        port = server.bind_to_any_port("127.0.0.1");
    else if (!server.bind_to_port("127.0.0.1", port))
        return 0;
    insides->thread = std::thread([&server] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
    return port;
}

void StandIn::Stop() {
    insides->isStopping = true;
    insides->server.stop();
    if (insides->thread.joinable()) insides->thread.join();
}

void StandIn::Wait() { insides->thread.join(); }

void StandIn::ForgetFiles() {
    std::lock_guard lock(insides->filesMutex);
    fs::remove_all(insides->folder);
}

void StandIn::SetFault(Fault fault) { insides->fault = fault; }

int StandIn::Count(const std::string& method, const std::string& partOfPath) const {
    std::lock_guard lock(insides->mutex);
    return int(std::count_if(insides->asked.begin(), insides->asked.end(), [&](auto& one) {
        return one.first == method && one.second.find(partOfPath) != std::string::npos;
    }));
}
