// Makes a WebSocket of a connection of either kind, for servers and clients. All that is slow to compile lies behind
// it.
#pragma once
#include <boost/asio/awaitable.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>

#include "engine/net/HttpMessage.h"
#include "engine/net/WebSocket.h"

class WebSocketStream {
public:
    using Plain = boost::beast::tcp_stream;
    using Encrypted = boost::beast::ssl_stream<Plain>;
    using Request = boost::beast::http::request<boost::beast::http::string_body>;
    using Taker = std::function<void(std::shared_ptr<WebSocket>)>;

    // Answers the request that asks for it. Nothing comes of one that is malformed.
    static void Accept(Plain stream, const Request& request, std::size_t longestMessage, Taker taker);
    static void Accept(Encrypted stream, const Request& request, std::size_t longestMessage, Taker taker);

    struct Greeting {
        std::string host, path;
        HttpHeaders headers;
        std::chrono::steady_clock::time_point deadline;
        std::size_t longestMessage;
    };
    static boost::asio::awaitable<std::shared_ptr<WebSocket>> Connect(Plain stream, Greeting greeting);
    static boost::asio::awaitable<std::shared_ptr<WebSocket>> Connect(Encrypted stream, Greeting greeting);
};
