#pragma once
#include <string>

namespace Mistvale {

// What the match server and those who play on it tell each other, over a socket that stays open.
struct MatchMessage {
    std::string kind;   // one of those below
    std::string match;  // its identity; to create it, its name
    int code = 0;       // what the players' texts are about is theirs to say
    std::string text;

    // A player asks for a match, and is told which one that is. Who asks for the same name meets there.
    static constexpr const char* Create = "create";
    static constexpr const char* Created = "created";
    // Somebody has joined or left.
    static constexpr const char* Presence = "presence";
    // Goes to all others in the match.
    static constexpr const char* State = "state";

    static void Fields(auto& field) {
        field("kind", &MatchMessage::kind)("match", &MatchMessage::match)("code", &MatchMessage::code);
        field("text", &MatchMessage::text);
    }
};

// Who signs in needs no more than an identity of their own, and the server's key.
struct MatchPlayer {
    std::string id;
    static void Fields(auto& field) { field("id", &MatchPlayer::id); }
};

// The answer: what opens a socket.
struct MatchSession {
    std::string token;
    static void Fields(auto& field) { field("token", &MatchSession::token); }
};

}  // namespace Mistvale
