#pragma once
#include <memory>
#include <string>

// The part of the service where players meet: who has signed in keeps a socket open, and in a match hears what the
// others say. It keeps nothing beyond its own end.
class MatchServer {
public:
    static constexpr int usualPort = 7350;

    // Only those who hold the key may sign in.
    explicit MatchServer(std::string key);
    ~MatchServer();

    // On the loopback address; port 0 takes any free one. Gives the port, or 0 if it is taken.
    int Start(int port = usualPort);
    void Stop();

private:
    struct Hall;
    class Guest;
    std::unique_ptr<Hall> hall;
};
