// The chat: who is in which channel, what they say, and who is silent for a while because others had enough.
//
// The common chat has a channel for each language. While few are there, it is one chat for all of them: each hears it
// in the channel that they have joined. Whoever was there then goes on hearing the others when many come.
#pragma once
#include <deque>

#include "localserver/Service.h"
#include "localserver/realtime/Guest.h"

class ChatRooms {
public:
    explicit ChatRooms(Service& service);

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
        std::size_t toldCount = 0;  // once for all who came and went together
    };
    struct Said {
        Uuid account;
        std::string message;
        std::set<std::string> reporters;  // machines: accounts cost nothing
        std::size_t id;                   // the hash of what its game calls it
    };
    using Rooms = std::map<std::string, Room, std::less<>>;
    // What others notice of a player, and of all who play on one machine: as much as of eight, since families and
    // parties share one.
    struct Attention {
        Attention(double atOnce, double perSecond) : players(atOnce, perSecond), machines(8 * atOnce, 8 * perSecond) {}
        bool Take(const Guest& guest, DateTime now);
        Allowances players, machines;  // coming back does not renew them
    };

    void Leave(Guest& guest, Rooms::iterator room);
    void TellOfCrowd(const Rooms::value_type& room, const Guest& guest, SystemMessageType type);
    static void TellAll(const Room& room, const SocketIoFrames& frames);
    auto CommonRooms();
    std::size_t CountInCommon();
    std::size_t CountIn(const Rooms::value_type& room);  // all who hear what is said there
    void TellOtherLanguages(const Room& room, const UserMessageDto& message);

    Service& _service;
    Rooms _rooms;
    std::deque<Said> _said;  // lately
    Attention _messages;
    Attention _comings{10, 0.1};                // and goings
    std::map<std::string, DateTime> _together;  // when somebody of the one chat for all was last there
    std::map<std::string, DateTime> _bannedUntil;
};
