#include "devtools/game_server/game_server_web_test.h"

#include <cmath>
#include <stdexcept>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/codec/hash.h"
#include "engine/data/preferences.h"
#include "engine/math/random.h"
#include "sdk/secrets.h"

namespace {

constexpr const char* identityKey = "GAME_SERVER_UID";
constexpr int testMessage = 1001;

}  // namespace

void GameServerWebTest::OnStarted() {
    client.emplace(serverIp, serverKey.empty() ? Mistvale::Secret("match server", 14) : serverKey);
    client->onMatchPresence = [this](const auto& message) { OnMatchPresence(message); };
    client->onMatchState = [this](const auto& message) { OnMatchState(message); };
    client->onClosed = [this](const std::string& reason) { Tell("Socket closed: " + reason); };
}

Task<> GameServerWebTest::Authenticate() {
    std::string id = Preferences::Device().GetString(identityKey);
    if (id.empty()) {
        id = NewGuid();
        Preferences::Device().SetString(identityKey, id);
    }
    session = co_await client->Authenticate(id);
    Tell("Authenticated with custom uid");
}

Task<> GameServerWebTest::Connect() {
    if (session.empty()) throw std::logic_error("Nobody has signed in yet");
    co_await client->Connect(session);
    match.clear();  // the former socket's
    Tell("Socket connected");
}

Task<> GameServerWebTest::CreateMatch() {
    match = co_await client->CreateMatch("asdf");
    Tell("Match created");
}

Task<> GameServerWebTest::SendMatchState() {
    if (match.empty()) throw std::logic_error("There is no match yet");
    const std::string text = Format("Random number: {0}", int(std::floor(Random::ForTheEye().Value() * 10000)));
    client->SendMatchState(match, testMessage, text);
    Tell("Message sent: " + text);
    co_return;
}

void GameServerWebTest::OnMatchPresence(const Mistvale::MatchMessage& message) {
    Tell("Received match presence: " + message.match);
}

void GameServerWebTest::OnMatchState(const Mistvale::MatchMessage& message) {
    Tell(Format("Received match state: {0} {1} {2}", message.match, message.code, message.text));
}

void GameServerWebTest::Tell(const std::string& news) {
    Log::Info(news);
    if (onNews) onNews(news);
}
