// Calls whose answers have not come: the server may have done them or not. It knows each by its id and does nothing
// twice. Those of which something has to be kept lie in a file meanwhile, and outlast the game.
#pragma once
#include <set>

#include "backend/wire/ServerCall.h"
#include "gamedata/storage/LocalJsonStorage.h"

class UnansweredCalls {
public:
    struct Call {
        std::string Player;  // by whose login it was made
        HttpVerb Verb{};
        std::string Path;
        std::optional<std::string> Body;
        ::Queue Queue{};
        ::Keep Keep{};
        std::string Operation, Id;
        FIELDS(Call, Player, Verb, Path, Body, Queue, Keep, Operation, Id)
    };

    explicit UnansweredCalls(const LocalJsonStorage& storage);
    ~UnansweredCalls() { SaveWhatIsNew(); }

    // Who wishes the same again repeats the call: it gets the id of the first one.
    void Begin(Call& call);
    void End(const Call& call, bool isAnswered);

    bool Knows(const std::string& id) const;
    bool IsAnyAwaited() const;  // by a player who goes on only then: none that may overtake
    // What the player has done and the server may not have heard, under way or not.
    std::vector<Call> Reports(const std::string& player) const;
    // Those that are not under way.
    std::vector<Call> Of(const std::string& player) const;
    // The player has seen since how things stand: no more is needed to know what came of them.
    void Forget(const std::vector<Call>& calls);

private:
    struct File {
        std::vector<Call> Calls;
        FIELDS(File, Calls)
    };
    void Remove(const std::function<bool(const Call&)>& isOver);
    void SaveWhatIsNew();
    bool IsUnderWay(const Call& call) const { return _underWay.contains(call.Id); }

    FileHandle<File> _file;
    std::set<std::string> _underWay, _saved;  // by their ids
};
