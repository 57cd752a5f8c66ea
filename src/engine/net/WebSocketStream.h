// The WebSocket over a connection of any kind, plain or encrypted: what clients make and what servers accept.
#pragma once
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>

#include "engine/net/WebSocket.h"

template<class Stream>
class WebSocketStream final : public WebSocket, public std::enable_shared_from_this<WebSocketStream<Stream>> {
    using ErrorCode = boost::beast::error_code;
    using Settings = boost::beast::websocket::stream_base;

public:
    template<class... Arguments>
    explicit WebSocketStream(std::size_t longestMessage, Arguments&&... arguments)
        : _stream(std::forward<Arguments>(arguments)...) {
        boost::beast::get_lowest_layer(_stream).expires_never();  // its own times hold now
        _stream.set_option(Settings::timeout{std::chrono::seconds(10), Settings::none(), false});
        _stream.read_message_max(longestMessage);
        _stream.auto_fragment(false);
    }

    // To be shaken hands with, before it starts.
    boost::beast::websocket::stream<Stream>& Get() { return _stream; }

    void Start(Listener listener) override {
        _listener = std::make_shared<Listener>(std::move(listener));
        Read();
    }

    void Send(Message message, bool isBinary) override {
        if (_isClosing) return;
        _waiting += message->size();
        _queue.push_back({std::move(message), isBinary});
        if (_queue.size() == 1) Write();
    }

    void Close() override {
        if (std::exchange(_isClosing, true)) return;
        if (_queue.empty()) SayGoodbye();
    }

    void Abort() override {
        _isClosing = true;
        boost::beast::get_lowest_layer(_stream).close();
        End();
    }

private:
    struct Outgoing {
        Message message;
        bool isBinary;
    };

    void Read() {
        _stream.async_read(_buffer, [self = this->shared_from_this()](ErrorCode error, std::size_t) {
            if (error) return self->End();
            const auto data = self->_buffer.data();
            if (const auto listener = self->_listener; listener && !self->_isClosing)
                listener->received({static_cast<const char*>(data.data()), data.size()}, self->_stream.got_binary());
            self->_buffer.consume(self->_buffer.size());
            self->Read();
        });
    }

    void Write() {
        const auto& [message, isBinary] = _queue.front();
        _stream.binary(isBinary);
        _stream.async_write(boost::asio::buffer(*message),
                            [self = this->shared_from_this()](ErrorCode error, std::size_t) {
                                if (error) return self->Abort();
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
        if (const auto listener = std::exchange(_listener, nullptr)) listener->ended();
    }

    boost::beast::websocket::stream<Stream> _stream;
    boost::beast::flat_buffer _buffer;
    std::deque<Outgoing> _queue;
    std::shared_ptr<Listener> _listener;
    bool _isClosing = false;
};
