#include "localserver/realtime/Lobbies.h"

using Lobby = Lobbies::Lobby;

std::vector<LobbyMemberDto> Lobbies::OthersIn(const Lobby& lobby, const Guest& guest) {
    std::vector<LobbyMemberDto> members;
    for (const auto& [other, build, lastUpdate, hasNews] : lobby.members)
        if (other != &guest) members.push_back({other->account, other->connection, build});
    return members;
}

void Lobbies::TellOthers(const Lobby& lobby, Guest& guest, const SocketIoFrames& frames, bool isMomentary) {
    const double cost = Guest::Cost(frames.Size());
    for (const auto& member : lobby.members) {
        if (member.guest == &guest) continue;
        member.guest->Send(frames, isMomentary);
        guest.heard += cost;
    }
}

Lobby* Lobbies::Of(const Guest& guest) {
    const auto found = _whereabouts.find(&guest);
    return found == _whereabouts.end() ? nullptr : &_lobbies.at(found->second);
}

bool Lobbies::IsClosedTo(const Guest& guest, const std::string& id) {
    const auto found = _lobbies.find(id);
    return found != _lobbies.end() && !found->second.isForAnybody && Of(guest) != &found->second;
}

Lobby* Lobbies::Open(const std::string& kind, bool isForAnybody) {
    const auto id = Uuid::Random();
    return &_lobbies.emplace(id, Lobby{id, kind, isForAnybody, {}}).first->second;
}

Lobby* Lobbies::BestFor(const Guest& guest, const std::string& kind, const Lobby* without) {
    const auto speaksTheSame = [&](const Member& member) { return member.guest->language == guest.language; };
    Lobby* best = nullptr;
    std::pair<std::ptrdiff_t, std::size_t> most;  // who speak the same, and in all
    for (auto& [id, lobby] : _lobbies) {
        if (!lobby.isForAnybody || lobby.kind != kind || !HasPlace(lobby) || &lobby == without) continue;
        const std::pair count(std::ranges::count_if(lobby.members, speaksTheSame), lobby.members.size());
        if (!best || count > most) best = &lobby, most = count;
    }
    return best;
}

const Lobby* Lobbies::Enter(Guest& guest, Lobby& lobby, const CarBuild& build) {
    lobby.members.push_back({&guest, build});
    _whereabouts[&guest] = lobby.id;
    TellOthers(lobby, guest, Guest::FramesOf(_joined, lobby.id.Id(), {guest.account, guest.connection, build}));
    return &lobby;
}

const Lobby* Lobbies::JoinAny(Guest& guest, const std::string& kind, const CarBuild& build) {
    Leave(guest);
    auto* lobby = BestFor(guest, kind);
    return Enter(guest, lobby ? *lobby : *Open(kind, true), build);
}

const Lobby* Lobbies::JoinWithCode(Guest& guest, const std::string& kind, const CarBuild& build) {
    Leave(guest);
    const auto found = std::ranges::find_if(
        _lobbies, [&](const auto& entry) { return !entry.second.isForAnybody && entry.second.kind == kind; });
    if (found == _lobbies.end()) return Enter(guest, *Open(kind, false), build);
    return HasPlace(found->second) ? Enter(guest, found->second, build) : nullptr;
}

const Lobby* Lobbies::Rejoin(Guest& guest, const Uuid& id, const CarBuild& build) {
    if (const auto* present = Of(guest); present && present->id == id) return present;
    Leave(guest);
    const auto found = _lobbies.find(id);
    return found != _lobbies.end() && HasPlace(found->second) ? Enter(guest, found->second, build) : nullptr;
}

void Lobbies::Leave(Guest& guest) {
    auto* lobby = Of(guest);
    if (!lobby) return;
    _whereabouts.erase(&guest);
    std::erase_if(lobby->members, [&](const Member& member) { return member.guest == &guest; });
    TellOthers(*lobby, guest, Guest::FramesOf(_left, lobby->id.Id(), guest.Dto()));
    if (lobby->members.empty()) _lobbies.erase(lobby->id);
}

std::vector<const Lobby*> Lobbies::TakeLonely(DateTime now) {
    constexpr std::chrono::seconds patience{20};
    std::vector<const Lobby*> lonely;
    for (auto& [id, lobby] : _lobbies) {
        if (!lobby.isForAnybody || lobby.members.size() > 1 ||
            !BestFor(*lobby.members.front().guest, lobby.kind, &lobby)) {
            lobby.aloneSince.reset();
        } else if (!lobby.aloneSince) {
            lobby.aloneSince = now;
        } else if (now - *lobby.aloneSince >= patience) {
            lobby.aloneSince = now;
            lonely.push_back(&lobby);
        }
    }
    return lonely;
}
