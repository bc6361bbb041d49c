#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/task.h"

// A lasting talk with a server on the web, in whole messages. Like all that talks to the web it runs on the main thread
// and never blocks: every frame takes up what has come in. A server that falls silent is asked whether it still
// listens, and given up when it doesn't say so.
class WebSocket {
public:
    struct Limits {
        int keepAliveSeconds = 15, connectSeconds = 30, sendSeconds = 10;
        size_t largestMessage = 262'144;
    };
    using Headers = std::vector<std::pair<std::string, std::string>>;

    explicit WebSocket(Limits limits) : limits(limits) {}
    ~WebSocket();
    WebSocket(const WebSocket&) = delete;

    std::function<void(const std::string& message)> onMessage;
    // Says why. Not called for an end that was wished for here.
    std::function<void(const std::string& reason)> onClosed;

    // The address is a host with its port; a talk that is still going on ends. Throws when none comes about.
    Task<> Connect(std::string address, std::string path, Headers headers);
    bool IsOpen() const;
    // Throws when there is no talk.
    void Send(std::string message);
    void Close();

private:
    struct Talk;

    const Limits limits;
    std::shared_ptr<Talk> talk;
};
