// One end of a WebSocket connection that stands. It belongs to the thread that runs its io_context.
#pragma once
#include <boost/asio/any_io_executor.hpp>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

class WebSocket {
public:
    struct Listener {
        std::function<void(std::string_view message, bool isBinary)> received;
        std::function<void()> ended;  // once, whoever ended it
    };
    // What is sent may go to many connections at once.
    using Message = std::shared_ptr<const std::string>;

    virtual ~WebSocket() = default;
    virtual void Start(Listener listener) = 0;
    virtual void Send(Message message, bool isBinary) = 0;
    virtual void Close() = 0;  // says goodbye behind what was sent
    virtual void Abort() = 0;  // without a word
    virtual boost::asio::any_io_executor Executor() = 0;

    std::size_t Waiting() const { return _waiting; }  // bytes that the other end has not taken yet

    std::shared_ptr<const void> Company;  // goes when this does
    // Where there are turns, each message waits for its own, and the next one stays on its way meanwhile.
    std::function<void(std::function<void()> work)> AwaitTurn;

protected:
    std::size_t _waiting = 0;
};
