// One call, ready to be sent: what an operation makes of its arguments.
#pragma once
#include <optional>
#include <stdexcept>
#include <vector>

#include "engine/data/Fields.h"
#include "foundation/EnumUtility.h"
#include "foundation/PlatformUtility.h"
#include "foundation/SemVer.h"
#include "foundation/Uuid.h"
#include "gamedata/GameDatabaseElement.h"

// Get and Ask change nothing that counts and may come as often as they like; an Ask brings a body. All others change
// something, which must happen once.
enum class HttpVerb { Get, Ask, Post, Delete };
ENUM_NAMES(HttpVerb, Get, Ask, Post, Delete)
constexpr std::string_view MethodOf(HttpVerb verb) {
    return verb == HttpVerb::Get ? "GET" : verb == HttpVerb::Delete ? "DELETE" : "POST";
}
constexpr bool ChangesSomething(HttpVerb verb) { return verb == HttpVerb::Post || verb == HttpVerb::Delete; }

// Calls wait for each other in a queue, so that the server sees them in their order; those that only report something
// may overtake.
enum class Queue { Serial, Concurrent };
ENUM_NAMES(Queue, Serial, Concurrent)

// What a game keeps of a call that changes something until the answer comes, also while it is closed. Files have the
// numbers.
enum class Keep {
    Nothing,       // how things stand tells what came of it
    Id,            // paid for something that is used later: a second try is the same payment until one is answered
    Call,          // it reports what the player has done: the game sends it again by itself
    IdForMinutes,  // as an id, until the player has had time to see what came of the payment
};
ENUM_NAMES(Keep, Nothing, Id, Call, IdForMinutes)

// A call that changes something has an id from its beginning. Whoever missed the answer sends the same call again: the
// server knows it by its id, does nothing twice and answers as it did.
template<class TResponse>
struct ServerCall {
    HttpVerb verb;
    std::string path;
    std::optional<std::string> body;  // JSON
    Queue queue;
    Keep keep = Keep::Nothing;
    std::string operation{};                                                        // the path of all calls of its kind
    std::string id = ChangesSomething(verb) ? Uuid::Random().Id() : std::string();  // a secret: it opens the answer
};

class ServerPath {
public:
    // Puts each text into its "{}" as one segment. Ids come from links and other players too: throws
    // std::invalid_argument where one would lead to another path.
    static std::string Fill(std::string_view path, const std::vector<std::string>& places);

    template<std::derived_from<GameDatabaseElement> T>
    static std::string TextOf(const Ref<T>& definition) {
        return definition ? definition->GetId() : std::string();
    }
    static std::string TextOf(const std::string& text) { return text; }
    static std::string TextOf(const Uuid& id) { return id.ToString(); }
    static std::string TextOf(const SemVer& version) { return version.ToString(); }
    static std::string TextOf(Platform platform) { return std::string(EnumUtility::NameOf(platform)); }
};
