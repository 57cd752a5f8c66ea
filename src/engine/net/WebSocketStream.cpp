/*
 * Runs a WebSocket over a plain or an encrypted stream with the same template. Accept and Connect
 * shake hands before they hand the socket over, and Start begins to read. Messages are then read
 * one after the other, while those to send pass through a queue with one write under way. Reads,
 * writes and the goodbye hold a shared pointer to the socket, so it lives until they finish.
 * Closing lets the queue run empty first, and the listener hears of the end once.
 */
#include "engine/net/WebSocketStream.h"

#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>

namespace {

template<class Stream>
class SocketOver final : public WebSocket, public std::enable_shared_from_this<SocketOver<Stream>> {
    using ErrorCode = boost::beast::error_code;
    using Settings = boost::beast::websocket::stream_base;

public:
    template<class... Arguments>
    explicit SocketOver(std::size_t longestMessage, Arguments&&... arguments)
        : _stream(std::forward<Arguments>(arguments)...) {
        boost::beast::get_lowest_layer(_stream).expires_never();  // its own times hold now
        // Ten seconds limit the handshake and the closing. A quiet connection may last, and no
        // pings are sent.
        _stream.set_option(Settings::timeout{std::chrono::seconds(10), Settings::none(), false});
        _stream.read_message_max(longestMessage);
        _stream.auto_fragment(false);
    }

    // To be shaken hands with, before it starts.
    boost::beast::websocket::stream<Stream, false>& Get() { return _stream; }

    void Start(Listener listener) override {
        _listener = std::make_shared<Listener>(std::move(listener));
        Read();
    }

    void Send(Message message, bool isBinary) override {
        if (_isClosing) return;
        _waiting += message->size();
        _queue.push_back({std::move(message), isBinary});
        // A message stays at the front while it is written, so a size of one means that nothing
        // was under way. Beast allows no second write before the first has ended; later messages
        // are started by the write before them.
        if (_queue.size() == 1) Write();
    }

    void Close() override {
        if (std::exchange(_isClosing, true)) return;
        _goodbye.expires_after(LongestGoodbye);  // whoever reads nothing never hears it
        // Holds the socket weakly, or the timer would keep one that has long ended alive for the
        // rest of the ten seconds.
        _goodbye.async_wait([weak = this->weak_from_this()](ErrorCode cancelled) {
            if (const auto self = weak.lock(); self && !cancelled) self->Abort();
        });
        // With messages left, the write that empties the queue says it instead.
        if (_queue.empty()) SayGoodbye();
    }

    void Abort() override {
        _isClosing = true;
        // The pending read fails by this and calls End, so the listener is not called from within
        // Abort.
        boost::beast::get_lowest_layer(_stream).close();  // what is being read ends in a moment
    }

    boost::asio::any_io_executor Executor() override { return _stream.get_executor(); }

private:
    struct Outgoing {
        Message message;
        bool isBinary;
    };

    void Read() {
        _stream.async_read(_buffer, [self = this->shared_from_this()](ErrorCode error, std::size_t) {
            if (error) return self->End();
            if (!self->AwaitTurn) return self->HandOver();
            // The next read begins only in HandOver, so the message lies untouched in the buffer
            // while it waits for its turn.
            self->AwaitTurn([self] { self->HandOver(); });
        });
    }
    void HandOver() {
        const auto data = _buffer.data();
        // The local copy keeps the functions alive should End drop the listener during the call.
        // After Close or Abort messages are still read, but no longer told.
        if (const auto listener = _listener; listener && !_isClosing)
            listener->received({static_cast<const char*>(data.data()), data.size()}, _stream.got_binary());
        _buffer.consume(_buffer.size());
        Read();
    }

    void Write() {
        const auto& [message, isBinary] = _queue.front();
        _stream.binary(isBinary);
        _stream.async_write(boost::asio::buffer(*message),
                            [self = this->shared_from_this()](ErrorCode error, std::size_t) {
                                if (error) return self->Abort();
                                // Counted down only when the whole message is written, so Waiting
                                // includes one that is partly out.
                                self->_waiting -= self->_queue.front().message->size();
                                self->_queue.pop_front();
                                if (!self->_queue.empty())
                                    self->Write();
                                else if (self->_isClosing)
                                    self->SayGoodbye();
                            });
    }

    void SayGoodbye() {
        _stream.async_close(boost::beast::websocket::close_code::normal,
                            [self = this->shared_from_this()](ErrorCode) { self->End(); });
    }

    void End() {
        _isClosing = true;
        // A failed read and a finished goodbye may both come here. The exchange lets the first one
        // tell, and frees what the listener's functions hold.
        if (const auto listener = std::exchange(_listener, nullptr)) listener->ended();
    }

    static constexpr std::chrono::seconds LongestGoodbye{10};

    boost::beast::websocket::stream<Stream, false> _stream;
    // Needs the stream's executor, so it has to be declared after the stream.
    boost::asio::steady_timer _goodbye{_stream.get_executor()};
    boost::beast::flat_buffer _buffer;
    std::deque<Outgoing> _queue;
    std::shared_ptr<Listener> _listener;
    bool _isClosing = false;
};

template<class Stream>
void AcceptOver(Stream stream, const WebSocketStream::Request& request, std::size_t longestMessage,
                std::function<void(std::shared_ptr<WebSocket>)> taker) {
    const auto socket = std::make_shared<SocketOver<Stream>>(longestMessage, std::move(stream));
    // A copy, since the caller's request may be gone before the handshake ends. The callback keeps
    // it and the socket alive; after an error it lets go of both, and the taker hears nothing.
    const auto kept = std::make_shared<WebSocketStream::Request>(request);
    socket->Get().async_accept(*kept, [socket, kept, taker = std::move(taker)](boost::beast::error_code error) {
        if (!error) taker(socket);
    });
}

template<class Stream>
boost::asio::awaitable<std::shared_ptr<WebSocket>> ConnectOver(Stream stream, WebSocketStream::Greeting greeting) {
    const auto socket = std::make_shared<SocketOver<Stream>>(greeting.longestMessage, std::move(stream));
    auto& webSocket = socket->Get();
    webSocket.set_option(
        boost::beast::websocket::stream_base::decorator([&greeting](boost::beast::websocket::request_type& request) {
            for (const auto& [name, value] : greeting.headers) request.set(name, value);
        }));
    boost::beast::get_lowest_layer(webSocket).expires_at(greeting.deadline);
    co_await webSocket.async_handshake(greeting.host, greeting.path, boost::asio::use_awaitable);
    // The deadline was for the handshake alone; left in place, it would cut the connection that
    // stands. A handshake that fails throws before this.
    boost::beast::get_lowest_layer(webSocket).expires_never();
    co_return socket;
}

}  // namespace

void WebSocketStream::Accept(Plain stream, const Request& request, std::size_t longestMessage, Taker taker) {
    AcceptOver(std::move(stream), request, longestMessage, std::move(taker));
}
void WebSocketStream::Accept(Encrypted stream, const Request& request, std::size_t longestMessage, Taker taker) {
    AcceptOver(std::move(stream), request, longestMessage, std::move(taker));
}
boost::asio::awaitable<std::shared_ptr<WebSocket>> WebSocketStream::Connect(Plain stream, Greeting greeting) {
    return ConnectOver(std::move(stream), std::move(greeting));
}
boost::asio::awaitable<std::shared_ptr<WebSocket>> WebSocketStream::Connect(Encrypted stream, Greeting greeting) {
    return ConnectOver(std::move(stream), std::move(greeting));
}
