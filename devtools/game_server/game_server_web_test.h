#pragma once
#include <optional>

#include "devtools/game_server/game_server_client.h"

// Tries out the match server step by step: signs in, opens a socket, creates a match and says something there. The game
// itself plays without one.
class GameServerWebTest : public Component {
public:
    std::string serverIp = "127.0.0.1:7350";
    // Without one, the key that lies in the player's folder.
    std::string serverKey;
    std::function<void(const std::string& news)> onNews;

    void OnStarted() override;

    Task<> Authenticate();
    Task<> Connect();
    Task<> CreateMatch();
    Task<> SendMatchState();

private:
    void OnMatchPresence(const Mistvale::MatchMessage& message);
    void OnMatchState(const Mistvale::MatchMessage& message);
    void Tell(const std::string& news);

    std::optional<GameServerClient> client;
    std::string session, match;
};
