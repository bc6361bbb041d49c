#pragma once
#include "engine/net/web_socket.h"
#include "sdk/match_message.h"

// Speaks with the match server, in the order of its operations. Each throws when the server doesn't do what it was
// asked, and changes nothing then.
class GameServerClient {
public:
    GameServerClient(std::string address, std::string serverKey);

    std::function<void(const Mistvale::MatchMessage& message)> onMatchPresence, onMatchState;
    std::function<void(const std::string& reason)> onClosed;

    // Gives the session of whoever has this identity. Nobody has to be known before.
    Task<std::string> Authenticate(std::string id);
    Task<> Connect(std::string session);
    // Gives the match's identity. All who ask for the same name meet in one match.
    Task<std::string> CreateMatch(std::string name);
    // To all others in the match.
    void SendMatchState(const std::string& match, int code, const std::string& text);

private:
    void Hear(const std::string& text);

    const std::string address, serverKey;
    std::string created;
    WebSocket socket{{.keepAliveSeconds = 15, .connectSeconds = 30, .sendSeconds = 10, .largestMessage = 262'144}};
};
