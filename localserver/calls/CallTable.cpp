/*
 * Turns an HTTP call into the run of a registered handler and its outcome into an answer. Answer
 * splits the path, finds the entry and decodes the places; Run then calls the handler directly or,
 * where a token is needed, through RunForPlayer, which brings in account and progress. Calls that
 * change something run in a transaction that also keeps their answer under their id, so that a
 * repeat is answered without running the handler. Failures rise as exceptions to Answer, which
 * picks the status.
 */
#include "localserver/calls/CallTable.h"

#include "backend/remote/QvrHttpHeaders.h"
#include "engine/net/PercentEncoding.h"
#include "engine/net/ThisMachine.h"
#include "gamedata/GameDatabase.h"
#include "localserver/calls/FiniteNumbers.h"

using Headers = QvrHttpHeaders;

// ------------------------------------------------------------------------------------------------------------- reading

std::vector<std::string_view> CallTable::Split(std::string_view path) {
    // The segments are views into the path, which has to outlive them. One leading slash is
    // dropped, but a trailing one counts: "/cars/5" gives "cars" and "5", "/cars/" gives "cars"
    // and an empty segment.
    std::vector<std::string_view> segments;
    path.remove_prefix(path.starts_with('/'));
    while (true) {
        const auto end = path.find('/');
        segments.push_back(path.substr(0, end));
        if (end == path.npos) return segments;
        path.remove_prefix(end + 1);
    }
}

void CallTable::NotThere(const std::string& text) {
    throw BadCall("There is no \"" + text.substr(0, 100) + "\".", HttpStatusCode::NotFound);
}

void CallTable::ReadBody(const TypeTable& type, void* value, const std::string& body) {
    // Whatever goes wrong in reading is the caller's doing, so it becomes a BadCall; otherwise
    // Answer would report a failure of the server.
    try {
        JsonSerialisation::Deserialize(type, value, body);
    } catch (const std::exception& error) {
        throw BadCall(std::string("The body cannot be read: ") + error.what());
    }
    if (!FiniteNumbers::In(type, value)) throw BadCall("A number in the body is none.");
}

// ----------------------------------------------------------------------------------------------------------- answering

const CallTable::Entry* CallTable::Find(std::string_view method, const std::vector<std::string_view>& segments) const {
    // The first match wins, so the order of registration decides where a fixed word and a "{}"
    // both fit. "cars/{}" takes "cars/5", but neither "cars/" nor "cars/5/x".
    for (const auto& entry : _entries) {
        const auto matches = [](std::string_view ours, std::string_view theirs) {
            return ours == "{}" ? !theirs.empty() : ours == theirs;
        };
        if (MethodOf(entry.verb) == method && std::ranges::equal(entry.segments, segments, matches)) return &entry;
    }
    return nullptr;
}

// The id of a call that changes something. Older games send none.
static std::string IdOf(const HttpCall& call, HttpVerb verb) {
    const auto id = call.headers.Get(Headers::CallIdHeader);
    if (id.empty() || !ChangesSomething(verb)) return {};
    if (!AnswerBook::IsId(id)) throw BadCall("That is no id of a call.");
    // With the path added, the same id sent to another path counts as another call.
    return id + " " + call.path;
}

std::string CallTable::RunForPlayer(const Entry& entry, Visitor visitor, const std::vector<std::string>& places,
                                    const std::string& id) {
    const auto known = _service.answers.Find(id);
    auto record = _service.accounts.FindByToken(visitor.Token());
    if (known && !record) return *known;  // the account went with that call
    const auto session = visitor.http.headers.Get(Headers::ActiveSessionIdHeader);
    if (!record) throw Refused({LoginUnknown}, true);
    // Checked only if the game names a session; one that names none gets by with its token.
    if (!session.empty() && session != record->sessionId) throw Refused({Refusal::SignedInElsewhere}, true);

    // Copied now, because the record is moved into the caller below.
    const auto account = record->account.Id;
    auto& progress = _service.progress.Of(account);
    // The handler is not run again; responses that tell progress get all of it as it is now.
    if (known) return entry.repeat(*known, progress);
    Caller caller{visitor, std::move(*record), progress};
    Sqlite::Transaction transaction(_service.database);
    try {
        auto answer = entry.run(caller, places);
        // Progress and kept answer are written before the commit, so neither lasts without the
        // other. Settle waits until the commit has succeeded.
        if (progress.HasChanged()) _service.progress.Write(account, progress);
        _service.answers.Keep(id, account, answer.kept);
        transaction.Commit();
        progress.Settle();
        return std::move(answer.text);
    } catch (...) {
        // The transaction covers only the database. The progress in memory may be half changed, so
        // it is dropped and later calls don't build on it.
        if (progress.HasChanged()) _service.progress.Forget(account);
        throw;
    }
}

// One transaction: when the caller reads the answer, all of it has happened and lasts.
std::string CallTable::Run(const Entry& entry, const HttpCall& call, const std::vector<std::string>& places) {
    Visitor visitor{_service, call, _service.Now()};
    const QvrTime::Standing now(visitor.now);
    const auto id = IdOf(call, entry.verb);
    if (entry.needsToken) return RunForPlayer(entry, visitor, places, id);
    if (!ChangesSomething(entry.verb)) return entry.run(visitor, places).text;
    if (const auto known = _service.answers.Find(id)) return *known;
    Sqlite::Transaction transaction(_service.database);
    auto answer = entry.run(visitor, places);
    _service.answers.Keep(id, "", answer.kept);
    transaction.Commit();
    return std::move(answer.text);
}

static HttpAnswer ToPlayer(const Refused& refused, HttpStatusCode status) {
    const auto& [id, params] = refused.refusal;
    HttpAnswer answer{status,
                      JsonSerialisation::Serialise(QvrErrorMetadata{std::string(id), refused.requiresReboot, params})};
    answer.headers.Add(Headers::ErrorHeader, "1");
    return answer;
}

HttpAnswer CallTable::Answer(const HttpCall& call) {
    const auto segments = Split(call.path);
    const auto* entry = Find(call.method, segments);
    if (!entry) return HttpAnswer::Failure(HttpStatusCode::NotFound, "There is no such call.");
    const auto refuse = [&](std::string_view reason, HttpAnswer answer) {
        // Names the path as registered, with "{}" for the places, so ids from the call don't get
        // into this line.
        _service.Say("{} {}: {}", call.method, entry->path, reason);
        return answer;
    };
    try {
        std::vector<std::string> places;
        // Find has made sure that both lists are equally long. Decoding after the split keeps an
        // encoded slash inside its place: "a%2Fb" is the one place "a/b".
        for (std::size_t i = 0; i < segments.size(); ++i)
            if (entry->segments[i] == "{}") places.push_back(PercentDecode(segments[i]));
        return {HttpStatusCode::OK, Run(*entry, call, places)};
    } catch (const Refused& refused) {
        return refuse(refused.what(), ToPlayer(refused, HttpStatusCode::BadRequest));
    } catch (const BadCall& error) {
        return refuse(error.what(), HttpAnswer::Failure(error.status, error.what()));
    } catch (const std::exception& error) {
        // Other failures are told to the caller in general words only; the reason goes to Say.
        if (!IsForWantOfRoom(error))  // perhaps somebody wants it to fail
            return refuse(error.what(),
                          HttpAnswer::Failure(HttpStatusCode::InternalServerError, "The server has failed."));
        _service.troubled.insert(Visitor{_service, call, {}}.Token());
        // The host that the caller addressed decides whether the message speaks of the player's
        // own storage or of the server's.
        const bool isAtHome = IsThisMachine(WebAddress(call.headers.Get("Host")));
        return refuse(error.what(), ToPlayer(Refused({isAtHome ? Refusal::StorageFull : Refusal::ServerStorageFull}),
                                             HttpStatusCode::InsufficientStorage));
    }
}
