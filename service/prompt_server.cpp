#include "service/prompt_server.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>

namespace {

using Clock = std::chrono::steady_clock;
constexpr std::chrono::seconds longestWait{2};

// A connection that may keep us waiting for so long altogether.
class PatientStream : public httplib::Stream {
public:
    explicit PatientStream(socket_t connection) : connection(connection) {}

    bool is_readable() const override { return WaitFor(POLLIN); }
    // The library of one Debian asks for the first of these, and that of the next one for the others.
    bool is_writable() const { return WaitFor(POLLOUT); }
    bool wait_readable() const { return is_readable(); }
    bool wait_writable() const { return is_writable(); }
    time_t duration() const { return (longestWait - left) / std::chrono::milliseconds(1); }

    ssize_t read(char* bytes, size_t count) override { return is_readable() ? recv(connection, bytes, count, 0) : -1; }
    ssize_t write(const char* bytes, size_t count) override {
        return is_writable() ? send(connection, bytes, count, MSG_NOSIGNAL | MSG_DONTWAIT) : -1;
    }
    void get_remote_ip_and_port(std::string& ip, int& port) const override { Tell(getpeername, ip, port); }
    void get_local_ip_and_port(std::string& ip, int& port) const override { Tell(getsockname, ip, port); }
    socket_t socket() const override { return connection; }

private:
    bool WaitFor(short event) const {
        const auto begin = Clock::now();
        pollfd asked{connection, event, 0};
        const auto wait = std::chrono::ceil<std::chrono::milliseconds>(left);
        const bool isReady = left.count() > 0 && poll(&asked, 1, int(wait.count())) > 0;
        left -= Clock::now() - begin;
        return isReady;
    }
    void Tell(int (*ask)(int, sockaddr*, socklen_t*), std::string& ip, int& port) const {
        sockaddr_in address{};
        socklen_t size = sizeof(address);
        if (ask(connection, reinterpret_cast<sockaddr*>(&address), &size) != 0) return;
        ip = inet_ntoa(address.sin_addr);
        port = ntohs(address.sin_port);
    }

    const socket_t connection;
    mutable Clock::duration left = longestWait;
};

}  // namespace

bool PromptServer::process_and_close_socket(socket_t socket) {
    PatientStream connection(socket);
    const bool isAnswered = Answer(connection);
    shutdown(socket, SHUT_RDWR);
    close(socket);
    return isAnswered;
}

// Newer versions of the library, as Debian 13 has one, want to be told who speaks with whom.
bool PromptServer::Answer(auto& connection) {
    bool isClosed = false;
    if constexpr (requires { process_request(connection, true, isClosed, nullptr); }) {
        return process_request(connection, true, isClosed, nullptr);
    } else {
        std::string here, there;
        int ourPort = 0, theirPort = 0;
        connection.get_local_ip_and_port(here, ourPort);
        connection.get_remote_ip_and_port(there, theirPort);
        return process_request(connection, there, theirPort, here, ourPort, true, isClosed, nullptr);
    }
}
