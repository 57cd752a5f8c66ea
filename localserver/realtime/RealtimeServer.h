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
    void ShowBuild(const Lobbies::Lobby& meet, Lobbies::Member& member, double leftForOthers);

    Service& _service;
    std::unordered_map<std::string_view, Handler> _handlers;  // by event
    std::unordered_map<std::string, Guest*> _guests;          // by account

    Allowances _traffic;         // of an account, see Guest::Cost
    Allowances _cars;            // bytes of them that a machine shows
    Allowances _codes{20, 0.2};  // tried by a machine
    ChatRooms _chat{_service};
    Lobbies _cruises, _carMeets;
};
