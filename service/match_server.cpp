#include "service/match_server.h"

#include <algorithm>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <map>
#include <set>
#include <thread>
#include <utility>  // the next one forgets it

#include "engine/codec/hash.h"
#include "engine/data/record.h"
#include "sdk/http_sign.h"
#include "sdk/match_message.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using ErrorCode = boost::system::error_code;
using Mistvale::MatchMessage;

namespace {

constexpr auto patience = std::chrono::seconds(30);
constexpr size_t largestMessage = 262'144, mostUnsent = 256;

}  // namespace

// Where all meet. Everything in it happens on one thread.
struct MatchServer::Hall {
    explicit Hall(std::string key) : key(std::move(key)) {}

    void Open();
    void Join(const std::string& name, Guest& guest);
    void Leave(Guest& guest);
    void TellOthers(const MatchMessage& message, Guest* speaker);

    struct Match {
        std::string name;
        std::set<Guest*> guests;
    };

    const std::string key;
    asio::io_context work{1};
    tcp::acceptor door{work};
    std::map<std::string, std::string> sessions;  // by the players' identities: the last one counts
    std::map<std::string, Match> matches;         // by their identities
    std::thread thread;
};

// One connection: it signs somebody in and ends, or stays open for who has signed in before.
class MatchServer::Guest : public std::enable_shared_from_this<Guest> {
public:
    Guest(tcp::socket socket, Hall& hall) : hall(hall), stream(std::move(socket)) {}

    void Welcome();
    void Send(const MatchMessage& message);

private:
    void Answer();
    void SignIn();
    void Admit();
    void Listen();
    void Hear(const MatchMessage& message);
    void SendNext();
    void End();

    // Calls the method once the work is done. Whatever goes wrong ends this connection alone.
    auto Then(void (Guest::*next)()) {
        return [self = shared_from_this(), next](ErrorCode error, size_t = 0) {
            if (error) return self->End();
            try {
                ((*self).*next)();
            } catch (const std::exception&) {
                self->End();
            }
        };
    }

    Hall& hall;
    websocket::stream<beast::tcp_stream> stream;
    beast::flat_buffer received;
    http::request<http::string_body> request;
    http::response<http::string_body> reply;
    std::deque<std::string> unsent;
};

void MatchServer::Hall::Open() {
    door.async_accept([this](ErrorCode error, tcp::socket socket) {
        if (!error) std::make_shared<Guest>(std::move(socket), *this)->Welcome();
        if (door.is_open()) Open();
    });
}

void MatchServer::Hall::Join(const std::string& name, Guest& guest) {
    Leave(guest);
    auto found = std::ranges::find_if(matches, [&](const auto& match) { return match.second.name == name; });
    if (found == matches.end()) found = matches.emplace(NewGuid(), Match{name}).first;
    found->second.guests.insert(&guest);
    guest.Send({.kind = MatchMessage::Created, .match = found->first});
    TellOthers({.kind = MatchMessage::Presence, .match = found->first}, nullptr);
}

void MatchServer::Hall::Leave(Guest& guest) {
    for (auto match = matches.begin(); match != matches.end(); ++match) {
        if (!match->second.guests.erase(&guest)) continue;
        if (match->second.guests.empty())
            matches.erase(match);
        else
            TellOthers({.kind = MatchMessage::Presence, .match = match->first}, nullptr);
        return;
    }
}

void MatchServer::Hall::TellOthers(const MatchMessage& message, Guest* speaker) {
    const auto match = matches.find(message.match);
    if (match == matches.end() || (speaker && !match->second.guests.contains(speaker))) return;
    for (Guest* guest : match->second.guests)
        if (guest != speaker) guest->Send(message);
}

void MatchServer::Guest::Welcome() {
    beast::get_lowest_layer(stream).expires_after(patience);
    http::async_read(stream.next_layer(), received, request, Then(&Guest::Answer));
}

void MatchServer::Guest::Answer() { websocket::is_upgrade(request) ? Admit() : SignIn(); }

void MatchServer::Guest::SignIn() {
    const auto key = request["Server-Key"];
    if (Mistvale::HttpSign::AreEqual({key.data(), key.size()}, hall.key)) {
        const auto player = FromText<Mistvale::MatchPlayer>(request.body());
        reply.body() = ToText(Mistvale::MatchSession{hall.sessions[player.id] = NewGuid()});
    } else {
        reply.result(http::status::unauthorized);
    }
    reply.keep_alive(false);
    reply.prepare_payload();
    http::async_write(stream.next_layer(), reply, Then(&Guest::End));
}

void MatchServer::Guest::Admit() {
    const auto token = request["Session"];
    if (std::ranges::none_of(hall.sessions, [&](const auto& session) { return token == session.second; })) return End();
    beast::get_lowest_layer(stream).expires_never();  // from here on the stream above it watches the time
    stream.set_option(websocket::stream_base::timeout{patience, patience, true});
    stream.read_message_max(largestMessage);
    received.clear();
    stream.async_accept(request, Then(&Guest::Listen));
}

void MatchServer::Guest::Listen() {
    if (received.size() > 0) Hear(FromText<MatchMessage>(beast::buffers_to_string(received.data())));
    received.clear();
    stream.async_read(received, Then(&Guest::Listen));
}

void MatchServer::Guest::Hear(const MatchMessage& message) {
    if (message.kind == MatchMessage::Create) hall.Join(message.match, *this);
    if (message.kind == MatchMessage::State) hall.TellOthers(message, this);
}

void MatchServer::Guest::Send(const MatchMessage& message) {
    if (unsent.size() >= mostUnsent) return beast::get_lowest_layer(stream).close();  // it has stopped listening
    unsent.push_back(ToText(message));
    if (unsent.size() == 1) SendNext();
}

void MatchServer::Guest::SendNext() {
    stream.async_write(asio::buffer(unsent.front()), [self = shared_from_this()](ErrorCode error, size_t) {
        if (error) return self->End();
        self->unsent.pop_front();
        if (!self->unsent.empty()) self->SendNext();
    });
}

void MatchServer::Guest::End() {
    hall.Leave(*this);
    beast::get_lowest_layer(stream).close();
}

MatchServer::MatchServer(std::string key) : hall(std::make_unique<Hall>(std::move(key))) {}

MatchServer::~MatchServer() { Stop(); }

int MatchServer::Start(int port) {
    const tcp::endpoint place(asio::ip::address_v4::loopback(), static_cast<unsigned short>(port));
    ErrorCode error;
    hall->door.open(place.protocol());
    hall->door.set_option(tcp::acceptor::reuse_address(true));
    hall->door.bind(place, error);
    if (!error) hall->door.listen(asio::socket_base::max_listen_connections, error);
    if (error) {
        hall->door.close();
        return 0;
    }
    port = hall->door.local_endpoint().port();
    hall->Open();
    hall->thread = std::thread([this] { hall->work.run(); });
    return port;
}

void MatchServer::Stop() {
    if (!hall) return;
    hall->work.stop();
    if (hall->thread.joinable()) hall->thread.join();
    hall.reset();  // which closes all connections
}
