#include "service/stand_in.h"

#include <httplib.h>
#include <sys/socket.h>

#include <algorithm>
#include <atomic>
#include <ctime>
#include <fstream>
#include <map>
#include <mutex>
#include <thread>

#include "engine/codec/gzip.h"
#include "engine/codec/hash.h"
#include "engine/data/json.h"
#include "engine/data/paths.h"
#include "sdk/http_sign.h"
#include "sdk/secrets.h"
#include "service/attribution.h"
#include "service/codes.h"
#include "service/event_log.h"
#include "service/experiments.h"
#include "service/fair_clock.h"
#include "service/leaderboard.h"
#include "service/payments.h"
#include "service/prompt_server.h"
#include "service/samples.h"
#include "service/share_counts.h"
#include "service/this_user.h"
#include "service/whole_body.h"

namespace fs = std::filesystem;

struct StandIn::Insides {
    explicit Insides(fs::path folder)
        : folder(folder),
          clock(folder / "clock.json"),
          payments(folder / "payments"),
          codes(folder / "codes"),
          leaderboard(folder / "leaderboard"),
          shares(folder / "shares"),
          events(folder / "events"),
          testEvents(folder / "test_events") {}

    PromptServer server;
    std::thread thread;
    const fs::path folder;
    FairClock clock;
    fs::path news;
    Payments payments;
    Codes codes;
    Leaderboard leaderboard;
    ShareCounts shares;
    EventLog events, testEvents;
    std::atomic<Fault> fault = Fault::None;
    std::atomic<bool> isStopping = false, isForThisUser = false;
    mutable std::mutex mutex;
    std::vector<std::pair<std::string, std::string>> asked;
    std::map<std::string, Json> lastAnswers;  // about payments
    // Requests come on several threads, and two may be about the same file.
    std::mutex filesMutex;

    std::optional<fs::path> FileOf(const std::string& path) const;
    void Store(const fs::path& file, const std::string& text);
    void GiveStored(const fs::path& file, httplib::Response& reply);
    void Route();
    void RouteStorage();
    void RouteNews();
    void RouteReports();
    void RouteTests();
    void AnswerPayment(const httplib::Request& request, httplib::Response& reply);
    void AnswerOrLoseIt(httplib::Response& reply, const Json& answer) const;
    // Whether the answer has gone wrong, as it was told to.
    bool Spoil(httplib::Response& reply) const;
};

namespace {

std::string HttpDate(DateTime utc) {
    const auto now = std::time_t(utc.ToUnix());
    std::tm parts;
    char text[40];
    // Requests are answered on several threads, and the system's own record is one for all.
    std::strftime(text, sizeof(text), "%a, %d %b %Y %H:%M:%S GMT", gmtime_r(&now, &parts));
    return text;
}

void Answer(httplib::Response& reply, const Json& json) { reply.set_content(json.Text(), "application/json"); }

Json Success(Json data = {}) { return Json::Object{{"errCode", 0}, {"errMsg", ""}, {"data", std::move(data)}}; }

// By which a stored text is known again. No text has such a name.
fs::path MarksOf(const fs::path& file) { return file.string() + ".marks"; }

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
    return HttpSign::AreEqual(signature, HttpSign::GetSignature(part, timestamp, "", Mistvale::Secret("payments", 64)));
}

void Sign(httplib::Response& reply, const std::string& key) {
    using Mistvale::HttpSign;
    int64_t timestamp = HttpSign::Now();
    reply.set_header(HttpSign::HeaderTimestamp, std::to_string(timestamp));
    reply.set_header(HttpSign::HeaderSignature, HttpSign::GetSignature({{"", reply.body}}, timestamp, "", key));
}

}  // namespace

// A web page could have its own name point to this computer, and then ask in the player's place.
// The game says whom it asks, and comes from no page.
bool IsFromTheGame(const httplib::Request& request) {
    const std::string host = request.get_header_value("Host"), name = host.substr(0, host.find(':'));
    return (name == "127.0.0.1" || name == "localhost") && !request.has_header("Origin");
}

// Nobody outside learns more than that it went wrong.
void AnswerException(const httplib::Request&, httplib::Response& reply, std::exception_ptr problem) {
    try {
        std::rethrow_exception(problem);
    } catch (const JsonError&) {
        reply.status = 400;
    } catch (...) {
        reply.status = 500;
    }
}

// Each part of the path becomes a plain name below the folder, whatever letters it has. The first
// one only says what kind of thing is asked for.
std::optional<fs::path> StandIn::Insides::FileOf(const std::string& path) const {
    fs::path file = folder;
    std::istringstream parts(path);
    int depth = 0;
    for (std::string part; std::getline(parts, part, '/');) {
        if (part.empty()) continue;
        std::string name = "_";
        for (unsigned char c : part)
            name += std::isalnum(c) || c == '-' ? std::string(1, char(c)) : "." + std::to_string(c);
        if (name.size() > 200) return std::nullopt;
        file /= name;
        ++depth;
    }
    return depth > 1 ? std::optional(file) : std::nullopt;
}

void StandIn::Insides::Store(const fs::path& file, const std::string& text) {
    std::lock_guard lock(filesMutex);
    // A save needs its folders, whatever else somebody has stored under their names.
    for (fs::path outer = file.parent_path(); outer != folder; outer = outer.parent_path())
        if (fs::is_regular_file(outer)) fs::remove(outer);
    fs::create_directories(file.parent_path());
    // Both marks hold until the new text is there, whatever ends the service meanwhile.
    WriteFile(MarksOf(file), Sha256Hex(ReadFile(file).value_or("")) + "\n" + Sha256Hex(text));
    WriteFile(file, text);
}

// What the disk has spoilt is said to be so: nobody shall take it for a save that the player has changed.
void StandIn::Insides::GiveStored(const fs::path& file, httplib::Response& reply) {
    std::lock_guard lock(filesMutex);
    const auto stored = ReadFile(file), marks = ReadFile(MarksOf(file));
    if (!stored)
        reply.status = 404;
    else if (marks && marks->find(Sha256Hex(*stored)) == std::string::npos)
        Answer(reply, Json::Object{{"errCode", 500}, {"errMsg", "damaged"}, {"data", *stored}});
    else
        reply.set_content(*stored, "application/json");
}

void StandIn::Insides::Route() {
    using httplib::Request;
    using httplib::Response;
    // Before it is answered: whoever has the answer may ask at once how often this was asked for.
    server.set_post_routing_handler([this](const Request& request, Response&) {
        std::lock_guard lock(mutex);
        asked.emplace_back(request.method, request.path);
    });
    server.set_exception_handler(AnswerException);
    server.set_pre_routing_handler([this](const Request& request, Response& reply) {
        using enum httplib::Server::HandlerResponse;
        reply.set_header("Date", HttpDate(clock.UtcNow()));
        if (!IsFromTheGame(request) ||
            (isForThisUser && !IsFromThisUser(request.remote_addr, request.remote_port, request.local_port))) {
            reply.status = 403;
            return Handled;
        }
        return Spoil(reply) ? Handled : Unhandled;
    });
    RouteStorage();
    RouteNews();
    RouteReports();
    RouteTests();
    auto answerPayment = [this](const Request& request, Response& reply) { AnswerPayment(request, reply); };
    server.Get("/game/pay/api/v4/hykb/payment/(.+)", answerPayment);
    server.Post("/game/pay/api/v4/hykb/payment/(.+)", WithWholeBody(answerPayment));
}

// The players' saves and the settings of the game: whatever was put under a name is given back.
void StandIn::Insides::RouteStorage() {
    using httplib::Request;
    using httplib::Response;
    auto giveStored = [this](const Request& request, Response& reply) {
        if (auto file = FileOf(request.path))
            GiveStored(*file, reply);
        else
            reply.status = 404;
    };
    // Asked for its date alone.
    server.Get("/storage/TimerRefresh_DontDelete.txt",
               [](const Request&, Response& reply) { reply.set_content("time", "text/plain"); });
    server.Get("/storage/(.+)", giveStored);
    server.Get("/RemoteConfig/(.+)", giveStored);
    auto store = [this](const Request& request, Response& reply) {
        auto file = FileOf(request.path);
        // Packed bodies are kept readable: a plain GET must give the text back.
        auto text = request.body.starts_with("\x1f\x8b") ? Gunzip(request.body) : request.body;
        if (!file || !text) {
            reply.status = 400;
            return Answer(reply, Json::Object{{"errCode", 400}, {"errMsg", "unreadable"}});
        }
        Store(*file, *text);
        Answer(reply, Success());
    };
    server.Put("/storage/(.+)", WithWholeBody(store));
}

// Those that somebody has stored under this name, or else its own.
void StandIn::Insides::RouteNews() {
    using httplib::Request;
    using httplib::Response;
    server.Get("/game/notice/api/latest", [this](const Request& request, Response& reply) {
        std::lock_guard lock(filesMutex);
        if (auto stored = ReadFile(*FileOf("/storage/news"))) return Answer(reply, Success(Json::Parse(*stored)));
        if (!fs::is_directory(news)) return Answer(reply, Success());
        std::vector<std::string> pictures;
        for (const auto& file : fs::directory_iterator(news))
            pictures.push_back("http://" + request.get_header_value("Host") + "/news/" +
                               file.path().filename().string());
        std::ranges::sort(pictures);
        Answer(reply, Success(Json::Object{{"images", Json::Array(pictures.begin(), pictures.end())}}));
    });
    server.Get("/news/([a-z_0-9]+\\.png)", [this](const Request& request, Response& reply) {
        auto picture = ReadFile(news / request.matches[1].str());
        if (picture)
            reply.set_content(*picture, "image/png");
        else
            reply.status = 404;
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
    const std::string asked = request.matches[1];
    Json answer = payments.Answer(asked, std::move(question));
    std::lock_guard lock(mutex);
    if (fault != Fault::OldAnswer) lastAnswers[asked] = std::move(answer);
    AnswerOrLoseIt(reply, lastAnswers[asked]);
    Sign(reply, fault == Fault::WrongSignature ? "a stranger's key" : Mistvale::Secret("payments", 64));
}

void StandIn::Insides::AnswerOrLoseIt(httplib::Response& reply, const Json& answer) const {
    if (fault == Fault::LostAnswer)
        reply.status = 502;
    else
        Answer(reply, answer);
}

// What the makers learn about the players, and what they give them for it.
void StandIn::Insides::RouteReports() {
    using httplib::Request;
    using httplib::Response;
    RouteAttribution(server, events);
    for (auto [store, log] : {std::pair("log", &events), {"test_log1", &testEvents}})
        server.Get(std::string("/logstores/") + store + "/track", [log = log](const Request& request, Response& reply) {
            Json::Object event;
            for (const auto& [name, value] : request.params) event.emplace_back(name, value);
            log->Keep(event);
            Answer(reply, Success());
        });
    server.Get("/game/misc/api/app-group/player-group", [](const Request& request, Response& reply) {
        const std::string player = request.get_param_value("openId");
        Answer(reply,
               Success(Json::Object{{"appId", request.get_param_value("appId")},
                                    {"openId", player},
                                    {"group", Experiments::GroupsOf(player, request.get_param_value("keyList"))}}));
    });
    server.Get("/share-count", [this](const Request& request, Response& reply) {
        Answer(reply, Success(shares.Of(request.get_param_value("openId"))));
    });
    auto countShare = [this](const Request& request, Response& reply) {
        const bool isCounted = shares.Count(Json::Parse(request.body));
        Answer(reply, isCounted ? Success() : Json::Object{{"errCode", 400}, {"errMsg", "whose share?"}});
    };
    server.Post("/share-count", WithWholeBody(countShare));
    auto redeem = [this](const Request& request, Response& reply) {
        AnswerOrLoseIt(reply, codes.Redeem(Json::Parse(request.body)));
    };
    auto giveGift = [this](const Request& request, Response& reply) {
        AnswerOrLoseIt(reply, codes.GiveGift(Json::Parse(request.body)));
    };
    auto rank = [this](const Request& request, Response& reply) {
        Answer(reply, leaderboard.Standings(Json::Parse(request.body)));
    };
    server.Post("/game/leaderboard/api/standings", WithWholeBody(rank));
    server.Post("/game/RedeemCode/newApi/getProduct", WithWholeBody(redeem));
    server.Post("/game/RedeemCode/newApi/gift", WithWholeBody(giveGift));
}

// Says back what it is told, for developers who try out the way here.
void StandIn::Insides::RouteTests() {
    RouteSamples(server);
    server.Get("/api/v3/(midas/token|wechat-pay)/paid",
               [this](const httplib::Request& request, httplib::Response& reply) {
                   Answer(reply, payments.Answer("rewardIssuance", SignedPart(request)));
               });
    auto repeat = [](const httplib::Request& request, httplib::Response& reply) {
        Answer(reply, Json::Object{{"hello", request.get_param_value("hello")}});
    };
    auto repeatBody = [](const httplib::Request& request, httplib::Response& reply) {
        reply.set_content(request.body, "application/json");
    };
    server.Get("/test", repeat);
    server.Delete("/test", repeat);
    server.Post("/test", WithWholeBody(repeatBody));
    server.Put("/test", WithWholeBody(repeatBody));
}

bool StandIn::Insides::Spoil(httplib::Response& reply) const {
    switch (fault.load()) {
        case Fault::None:
        case Fault::LostAnswer:
        case Fault::WrongSignature:
        case Fault::OldAnswer:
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
    httplib::Server& server = insides->server;
    // The library would let two services answer on one port, and each would know half of the saves.
    server.set_socket_options([](int socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
    });
    server.new_task_queue = [] { return new httplib::ThreadPool(64); };
    insides->Route();
}

void StandIn::ShowNews(fs::path pictures) { insides->news = std::move(pictures); }

void StandIn::KeepToThisUser() {
    // Where the system tells nobody whose connections are whose, the game must still find its service.
    insides->isForThisUser = std::ifstream("/proc/net/tcp").good();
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
