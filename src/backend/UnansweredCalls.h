// Calls whose answers have not come: the server may have done them or not. It knows each by its id and does nothing
// twice. Those of which something has to be kept lie in a file meanwhile, and outlast the game. The others are in no
// file: some hold codes, or ids that open a login.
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

    static inline double TimeToLook = 180;  // seconds; tests have less

    explicit UnansweredCalls(const LocalJsonStorage& storage);
    ~UnansweredCalls() { SaveWhatIsNew(); }

    // Who wishes the same again repeats the call: it gets the id of the first one.
    void Begin(Call& call);
    void End(const Call& call, bool isAnswered);
    void EndUnsent(const Call& call);  // it never left
    bool IsRepeated(const Call& wish) const { return FirstOf(wish) != nullptr; }

    bool Knows(const std::string& id) const;
    bool IsAnyAwaited() const;  // by a player who goes on only then: none that may overtake
    // What the player has done and the server may not have heard, under way or not.
    std::vector<Call> Reports(const std::string& player) const;
    // Those that are not under way.
    std::vector<Call> Of(const std::string& player) const;
    // The player can see since how things stand, and what came of them.
    void SetSeen(const std::vector<Call>& calls);
    void ForgetSeen();  // those of which nobody needs to know more

private:
    struct File {
        std::vector<Call> Calls;
        FIELDS(File, Calls)
    };
    const Call* FirstOf(const Call& wish) const;
    bool IsOver(const Call& call) const;
    void Remove(const std::function<bool(const Call&)>& isOver);
    void Save();
    void SaveWhatIsNew();
    bool IsSaved(const Call& call) const;
    bool IsUnderWay(const Call& call) const { return _underWay.contains(call.Id); }

    FileHandle<File> _file;
    std::vector<Call> _calls;
    std::set<std::string> _underWay;        // by their ids
    std::set<std::string> _firstTries;      // of those
    std::map<std::string, double> _seenAt;  // in seconds of this run: clocks may be set
};
