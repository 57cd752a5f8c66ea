// Groups of players who see each other's cars: cruises or meets. A guest is in one of each kind at most.
#pragma once
#include "localserver/realtime/Guest.h"

class Lobbies {
public:
    struct Member {
        Guest* guest;
        CarBuild build;
        DateTime lastUpdate = NoDate;
        bool hasNews = false;  // of a build that the others have not seen yet
    };
    struct Lobby {
        Uuid id;
        std::string kind;          // who may meet here: a category, or one with a code
        bool isForAnybody = true;  // else it needs a code
        std::vector<Member> members;
        std::optional<DateTime> aloneSince{};  // while somebody is who could join others elsewhere
    };

    Lobbies(RealtimeNotice<LobbyMemberDto> joined, RealtimeNotice<LobbyConnectionDto> left, std::size_t places)
        : _joined(joined), _left(left), _places(places) {}

    // None where the lobby is full or, by its id, unknown. The others hear of it.
    // Where most speak the player's language; where nobody does, whoever is there.
    const Lobby* JoinAny(Guest& guest, const std::string& kind, const CarBuild& build);
    const Lobby* JoinWithCode(Guest& guest, const std::string& kind, const CarBuild& build);
    const Lobby* Rejoin(Guest& guest, const Uuid& id, const CarBuild& build);
    void Leave(Guest& guest);
    // Those who have been alone for a while though others have a place for them. A friend whose connection was lost has
    // come back by then.
    std::vector<const Lobby*> TakeLonely(DateTime now);

    Lobby* Of(const Guest& guest);
    bool IsClosedTo(const Guest& guest, const std::string& id);  // a lobby behind a code, in which the guest is not
    static std::vector<LobbyMemberDto> OthersIn(const Lobby& lobby, const Guest& guest);
    static void TellOthers(const Lobby& lobby, Guest& guest, const SocketIoFrames& frames, bool isMomentary = false);

private:
    const Lobby* Enter(Guest& guest, Lobby& lobby, const CarBuild& build);
    Lobby* Open(const std::string& kind, bool isForAnybody);
    Lobby* BestFor(const Guest& guest, const std::string& kind, const Lobby* without = nullptr);
    bool HasPlace(const Lobby& lobby) const { return lobby.members.size() < _places; }

    const RealtimeNotice<LobbyMemberDto> _joined;
    const RealtimeNotice<LobbyConnectionDto> _left;
    const std::size_t _places;
    std::map<std::string, Lobby> _lobbies;  // by id
    std::unordered_map<const Guest*, std::string> _whereabouts;
};
