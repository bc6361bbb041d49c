#include "service/stand_in.h"

#include <httplib.h>

#include <atomic>
#include <ctime>
#include <mutex>
#include <thread>

#include "engine/codec/gzip.h"
#include "engine/data/json.h"
#include "engine/data/paths.h"

namespace fs = std::filesystem;

struct StandIn::Insides {
    httplib::Server server;
    std::thread thread;
    fs::path folder;
    std::atomic<Fault> fault = Fault::None;
    std::atomic<bool> isStopping = false;
    mutable std::mutex mutex;
    std::vector<std::pair<std::string, std::string>> asked;
    // Requests come on several threads, and two may be about the same file.
    std::mutex filesMutex;

    std::optional<fs::path> FileOf(const std::string& path) const;
    void Route();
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
    server.Get("/game/misc/api/app-group/player-group", [](const Request& request, Response& reply) {
        Answer(reply, Success(Json::Object{{"appId", request.get_param_value("appId")},
                                           {"openId", request.get_param_value("openId")},
                                           {"group", Json::Array()}}));
    });
    // The news that somebody has stored under this name, if anybody has.
    server.Get("/game/notice/api/latest", [this](const Request&, Response& reply) {
        std::lock_guard lock(filesMutex);
        auto news = ReadFile(*FileOf("/storage/news"));
        Answer(reply, Success(news ? Json::Parse(*news) : Json()));
    });
    server.Get("/share-count", [](const Request&, Response& reply) {
        Answer(reply, Success(Json::Object{{"daily", 0}, {"lifeTime", 0}}));
    });
}

bool StandIn::Insides::Spoil(httplib::Response& reply) const {
    switch (fault.load()) {
        case Fault::None:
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

StandIn::StandIn(fs::path folder) : insides(std::make_unique<Insides>()) {
    insides->folder = std::move(folder);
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
