// The chat: who is in which channel, what they say, and who is silent for a while because others had enough.
#pragma once
#include <deque>

#include "localserver/Service.h"
#include "localserver/realtime/Guest.h"

class ChatRooms {
public:
    explicit ChatRooms(Service& service) : _service(service) {}

    UserCountDto Join(Guest& guest, const std::string& channel);
    void Leave(Guest& guest, const std::string& channel);
    void LeaveAll(Guest& guest);
    void Say(Guest& guest, const RealtimeEvents::Message& message);
    // True when that makes too many: the reported player is silenced, and everybody should know.
    bool Report(const Guest& guest, const RealtimeEvents::Report& report);
    void Tick();

private:
    struct Room {
        std::vector<Guest*> guests;
        bool hasNewCount = false;  // told once for all who came and went together
    };
    struct Said {
        Uuid account;
        std::string message;
        std::set<std::string> reporters;  // machines: accounts cost nothing
    };
    using Rooms = std::map<std::string, Room, std::less<>>;

    void Leave(Guest& guest, Rooms::iterator room);
    void TellOfCrowd(const Rooms::value_type& room, const Guest& guest, SystemMessageType type);
    static void TellAll(const Room& room, const SocketIoFrames& frames);

    Service& _service;
    Rooms _rooms;
    std::deque<Said> _said;                      // lately
    std::map<std::string, Allowance> _messages;  // by account: coming back does not renew it
    std::map<std::string, Allowance> _comings;   // and goings, as they are told to others
    std::map<std::string, DateTime> _bannedUntil;
};
