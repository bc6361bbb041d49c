#include "engine/net/web_socket.h"

#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <stdexcept>
#include <utility>  // the next one forgets it

#include "engine/object/frame.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using ErrorCode = boost::system::error_code;

namespace {

// All talks share one look a frame.
asio::io_context& News() {
    static asio::io_context& news = *new asio::io_context(1);
    static const bool isWatched = [] {
        Frame::At(Frame::Stage::Input, [] {
            news.restart();
            news.poll();
        });
        return true;
    }();
    (void)isWatched;
    return news;
}

}  // namespace

// Lives on until the last of its answers is in, though nobody may listen any more.
struct WebSocket::Talk : std::enable_shared_from_this<Talk> {
    Talk(WebSocket& listener, std::string address, std::string path, Headers headers)
        : listener(&listener),
          limits(listener.limits),
          address(std::move(address)),
          path(std::move(path)),
          headers(std::move(headers)) {}

    void Begin();
    void Greet();
    void Listen();
    void Send(std::string message);
    void SendNext();
    void End(const std::string& reason);

    // Calls the method with what came of the work, unless the talk has ended meanwhile.
    auto Then(void (Talk::*next)()) {
        return [self = shared_from_this(), next](ErrorCode error, auto&&...) {
            if (self->isOver) return;
            error ? self->End(error.message()) : ((*self).*next)();
        };
    }

    WebSocket* listener;
    const Limits limits;
    const std::string address, path;
    const Headers headers;
    tcp::resolver resolver{News()};
    websocket::stream<beast::tcp_stream> stream{News()};
    asio::steady_timer patience{News()};
    beast::flat_buffer received;
    std::deque<std::string> unsent;
    bool isOpen = false, isOver = false;
    std::string reason;  // none when it was ended here
};

void WebSocket::Talk::Begin() {
    const size_t colon = address.rfind(':');
    const std::string host = address.substr(0, colon);
    const std::string port = colon == std::string::npos ? "80" : address.substr(colon + 1);
    beast::get_lowest_layer(stream).expires_after(std::chrono::seconds(limits.connectSeconds));
    resolver.async_resolve(host, port,
                           [self = shared_from_this()](ErrorCode error, tcp::resolver::results_type places) {
                               if (self->isOver) return;
                               if (error) return self->End(error.message());
                               beast::get_lowest_layer(self->stream).async_connect(places, self->Then(&Talk::Greet));
                           });
}

void WebSocket::Talk::Greet() {
    beast::get_lowest_layer(stream).expires_never();  // from here on the stream above it watches the time
    // It asks after half of the idle time.
    stream.set_option(websocket::stream_base::timeout{std::chrono::seconds(limits.connectSeconds),
                                                      std::chrono::seconds(2 * limits.keepAliveSeconds), true});
    stream.set_option(websocket::stream_base::decorator([this](websocket::request_type& request) {
        for (const auto& [name, value] : headers) request.set(name, value);
    }));
    stream.read_message_max(limits.largestMessage);
    stream.async_handshake(address, path, Then(&Talk::Listen));
}

void WebSocket::Talk::Listen() {
    isOpen = true;
    if (received.size() > 0) {
        const std::string message = beast::buffers_to_string(received.data());
        received.clear();
        if (const auto tell = listener->onMessage) tell(message);
        if (isOver) return;
    }
    stream.async_read(received, Then(&Talk::Listen));
}

void WebSocket::Talk::Send(std::string message) {
    unsent.push_back(std::move(message));
    if (unsent.size() == 1) SendNext();
}

void WebSocket::Talk::SendNext() {
    patience.expires_after(std::chrono::seconds(limits.sendSeconds));
    patience.async_wait([self = shared_from_this()](ErrorCode error) {
        if (error || self->unsent.empty() || self->patience.expiry() > asio::steady_timer::clock_type::now()) return;
        self->End("The server takes no more messages");
    });
    stream.async_write(asio::buffer(unsent.front()), [self = shared_from_this()](ErrorCode error, size_t) {
        if (self->isOver) return;
        if (error) return self->End(error.message());
        self->patience.cancel();
        self->unsent.pop_front();
        if (!self->unsent.empty()) self->SendNext();
    });
}

void WebSocket::Talk::End(const std::string& why) {
    if (isOver) return;
    const bool wasOpen = std::exchange(isOpen, false);
    isOver = true;
    reason = why;
    resolver.cancel();
    patience.cancel();
    beast::get_lowest_layer(stream).close();
    WebSocket* told = std::exchange(listener, nullptr);
    if (!told || !wasOpen) return;
    if (const auto tell = told->onClosed) tell(reason);
}

WebSocket::~WebSocket() { Close(); }

Task<> WebSocket::Connect(std::string address, std::string path, Headers headers) {
    Close();
    const auto begun = talk = std::make_shared<Talk>(*this, std::move(address), std::move(path), std::move(headers));
    begun->Begin();
    const auto isDecided = [begun] { return begun->isOpen || begun->isOver; };
    co_await Until(isDecided);
    if (!begun->isOver) co_return;
    if (begun->reason.empty()) throw TaskEnded();
    throw std::runtime_error("No connection: " + begun->reason);
}

bool WebSocket::IsOpen() const { return talk && talk->isOpen; }

void WebSocket::Send(std::string message) {
    if (!IsOpen()) throw std::runtime_error("There is no connection");
    talk->Send(std::move(message));
}

void WebSocket::Close() {
    if (!talk) return;
    talk->listener = nullptr;
    talk->End("");
}
