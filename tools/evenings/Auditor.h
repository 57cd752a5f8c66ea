// Looks into the server's books past all weather, and sees what each call does to them.
#pragma once
#include "engine/net/HttpMessage.h"

class Auditor {
public:
    explicit Auditor(std::string server) : _server(std::move(server)) {}

    // What has another effect before the game has heard of the first one was paid or granted twice: throws.
    void NoteDone(const HttpRequest& request);
    void NoteAnswered(const HttpRequest& request) { _effects.erase(NameOf(request)); }
    void BeginTurn() { _effects.clear(); }
    const std::set<std::string>& CallsDone() const { return _callsDone; }  // "POST /account/delete"

    // As JSON; nothing for nobody. Who asks is told by what stands in the header "Authorization".
    std::string Progress(const std::string& player) const { return Ask("/game-logic/game-data", player); }
    std::string Everything(const std::string& player) const;  // name and letters, too

private:
    std::string NameOf(const HttpRequest& request) const;  // with all that it asks for
    std::string Ask(const std::string& path, const std::string& player) const;

    const std::string _server;
    std::set<std::string> _callsDone, _effects;
    std::map<std::string, std::string> _progress;  // of each player who has called
};
