// The realtime side of the server: it relays what players say and how they drive to those who are with them. Nothing of
// it is kept. Who somebody is, is decided when the connection is made; no message can claim anything else.
//
// It runs on the server's thread, between the calls.
#pragma once
#include "localserver/http/HttpServer.h"
#include "localserver/realtime/ChatRooms.h"
#include "localserver/realtime/Lobbies.h"

class RealtimeServer {
public:
    explicit RealtimeServer(Service& service);

    // Players with a valid token and the session that runs now.
    std::variant<HttpServer::WebSocketTaker, HttpAnswer> Admit(const HttpCall& call);
    void Tick();

private:
    using Handler = std::function<SocketIoPayload(Guest&, const SocketIoArguments&)>;

    template<class TRequest, class TAnswer, class THandler>
    void On(const RealtimeCall<TRequest, TAnswer>& call, THandler handler);
    void AddChat();
    void AddCruises();
    void AddCarMeets();

    void Received(Guest& guest, const SocketIoPacket& packet);
    void Ended(Guest& guest);
    void LeaveCruise(Guest& guest);
    CarBuild ForOthers(const Guest& guest, const CarBuild& build);
    void ShowBuild(const Lobbies::Lobby& meet, Lobbies::Member& member);

    Service& _service;
    std::unordered_map<std::string_view, Handler> _handlers;  // by event
    std::unordered_map<std::string, Guest*> _guests;          // by account
    // Of an account, see Guest::Cost. Who drives among fifteen others needs 50 a second; whoever comes there while all
    // cars are as large as they may be takes 750.
    Allowances _traffic{3000, 100};
    Allowances _codes{20, 0.2};  // tried by a machine
    // Bytes of cars that a machine shows: 3 MB, and 100 KB a second, where a hundred may play there. Accounts cost
    // nothing, and neither does coming back.
    Allowances _cars{30e3 * _service.options.mostOfMachine, 1e3 * _service.options.mostOfMachine};
    ChatRooms _chat{_service};
    Lobbies _cruises, _carMeets;
};
