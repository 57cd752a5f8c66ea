// A new player with a connection to the server. It costs next to nothing itself.
#pragma once
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/write.hpp>

#include "backend/wire/Operations.h"

class ServerConnection {
public:
    explicit ServerConnection(const std::string& uri, int number) {
        const auto port = std::uint16_t(std::stoi(uri.substr(uri.rfind(':') + 1)));
        _socket.connect({boost::asio::ip::make_address("127.0.0.1"), port});
        // Small requests leave at once instead of waiting to be joined with later ones, which
        // would be measured as time of the server.
        _socket.set_option(boost::asio::ip::tcp::no_delay(true));
        const auto name = fmt::format("Bench_{}", number);
        // This first request is written while the token is still empty; those after it carry the
        // token from the answer.
        _token = JsonSerialisation::Deserialize<RegisterLoginResponse>(
                     Ask(Operations::RegisterAsGuest({name, Language::English})))
                     .Token;
    }

    std::string RequestFor(const auto& call) const {
        const auto body = call.body.value_or("");
        return fmt::format(
            "{} {} HTTP/1.1\r\nHost: 127.0.0.1\r\nAuthorization: Bearer {}\r\nContent-Length: {}\r\n\r\n{}",
            MethodOf(call.verb), call.path, _token, body.size(), body);
    }
    void Send(const std::string& request) { boost::asio::write(_socket, boost::asio::buffer(request)); }
    // The first read may bring part of the body along, so only the rest is asked for: with a head
    // of 120 bytes, a body of 50 and 140 bytes here, 30 are missing. A status other than 200
    // throws what has been read. Only one answer may be under way, as bytes of a next one would
    // end up in this one.
    std::string Receive() {
        std::string answer;
        const auto head = boost::asio::read_until(_socket, boost::asio::dynamic_buffer(answer), "\r\n\r\n");
        if (!answer.starts_with("HTTP/1.1 200")) throw std::runtime_error(answer);
        const auto length = answer.find("Content-Length: ") + 16;
        const auto size = std::size_t(std::stoi(answer.substr(length)));
        if (answer.size() < head + size)
            boost::asio::read(_socket, boost::asio::dynamic_buffer(answer),
                              boost::asio::transfer_exactly(head + size - answer.size()));
        return answer.substr(head);
    }
    std::string Ask(const auto& call) {
        Send(RequestFor(call));
        return Receive();
    }

    const std::string& Token() const { return _token; }

private:
    static inline boost::asio::io_context Context{1};
    boost::asio::ip::tcp::socket _socket{Context};
    std::string _token;
};
