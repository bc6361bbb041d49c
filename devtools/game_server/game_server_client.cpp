#include "devtools/game_server/game_server_client.h"

#include <stdexcept>

#include "engine/base/log.h"
#include "engine/data/record.h"
#include "engine/net/web.h"

using namespace Mistvale;

GameServerClient::GameServerClient(std::string address, std::string serverKey)
    : address(std::move(address)), serverKey(std::move(serverKey)) {
    socket.onMessage = [this](const std::string& text) {
        Log::Guard("A message of the match server", [&] { Hear(text); });
    };
    socket.onClosed = [this](const std::string& reason) {
        if (onClosed) onClosed(reason);
    };
}

Task<std::string> GameServerClient::Authenticate(std::string id) {
    const WebRequest request{.method = "POST",
                             .url = "http://" + address + "/sign-in",
                             .headers = {{"Server-Key", serverKey}},
                             .body = ToText(MatchPlayer{id})};
    const WebReply reply = co_await Web::Send(request);
    if (!reply.error.empty()) throw std::runtime_error("Nobody could sign in: " + reply.error);
    if (reply.status != 200) throw std::runtime_error("The server refused: " + std::to_string(reply.status));
    co_return FromText<MatchSession>(reply.body, "session").token;
}

Task<> GameServerClient::Connect(std::string session) {
    const WebSocket::Headers headers{{"Session", session}, {"Accept-Language", "en"}};
    co_await socket.Connect(address, "/matches", headers);
}

Task<std::string> GameServerClient::CreateMatch(std::string name) {
    created.clear();
    socket.Send(ToText(MatchMessage{.kind = MatchMessage::Create, .match = name}));
    co_await Until([this] { return !created.empty() || !socket.IsOpen(); });
    if (created.empty()) throw std::runtime_error("The server went away");
    co_return created;
}

void GameServerClient::SendMatchState(const std::string& match, int code, const std::string& text) {
    socket.Send(ToText(MatchMessage{.kind = MatchMessage::State, .match = match, .code = code, .text = text}));
}

void GameServerClient::Hear(const std::string& text) {
    const auto message = FromText<MatchMessage>(text);
    if (message.kind == MatchMessage::Created) created = message.match;
    if (message.kind == MatchMessage::Presence && onMatchPresence) onMatchPresence(message);
    if (message.kind == MatchMessage::State && onMatchState) onMatchState(message);
}
