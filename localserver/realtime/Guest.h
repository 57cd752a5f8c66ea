// A game that has a realtime connection. It is one player's, and ends with the connection.
#pragma once
#include "backend/realtime/SocketIoSerialiser.h"
#include "backend/wire/RealtimeEvents.h"
#include "engine/net/SocketIoConnection.h"
#include "localserver/realtime/Allowance.h"

class Guest {
public:
    Guest(Uuid account, std::string machine) : account(std::move(account)), machine(std::move(machine)) {}

    const Uuid account, connection = Uuid::Random();
    const std::string machine;  // whoever makes a hundred accounts there is still one
    Language language = Language::English;
    bool isIn = false;  // has greeted the server
    double heard = 0;   // the cost of what others had to hear of it, until that is charged
    std::weak_ptr<SocketIoConnection> link;

    // Of an event or an answer with so many bytes.
    static constexpr double Cost(std::size_t size) { return 1 + double(size) / 4096; }

    LobbyConnectionDto Dto() const { return {account, connection}; }

    template<class TPayload>
    void Tell(const RealtimeNotice<TPayload>& notice, std::string_view place, const TPayload& payload) const {
        Send(FramesOf(notice, place, payload));
    }
    template<class TPayload, class... Bytes>
    static SocketIoFrames FramesOf(const RealtimeNotice<TPayload>& notice, std::string_view place,
                                   const TPayload& payload, const Bytes&... bytes) {
        return SocketIoFrames::Event(notice.PathOf(place), SocketIoSerialiser::Serialize(bytes..., payload));
    }
    // Who does not keep up misses what is old in a moment anyway, and loses the connection when all else piles up.
    void Send(const SocketIoFrames& frames, bool isMomentary = false) const;
};
