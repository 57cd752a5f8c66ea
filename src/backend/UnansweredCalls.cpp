/*
 * Tracks calls from their start until an answer settles them. Begin enters a call or gives it the
 * id of an earlier equal one, and End or EndUnsent closes the try; an entry without an answer
 * stays, so that a repeat can find it. Sets and a map beside the list hold, by id, what is under
 * way, what is a first try and when the player saw it. The file holds a filtered copy of the list.
 */
#include "backend/UnansweredCalls.h"

#include <algorithm>

#include "engine/core/Time.h"

static bool IsSameWish(const UnansweredCalls::Call& one, const UnansweredCalls::Call& other) {
    return one.Player == other.Player && one.Verb == other.Verb && one.Path == other.Path && one.Body == other.Body;
}

static bool IsKept(const UnansweredCalls::Call& call) { return call.Keep != Keep::Nothing; }

// The list is copied from the file's data, so _file has to stay declared before _calls.
UnansweredCalls::UnansweredCalls(const LocalJsonStorage& storage)
    : _file(storage.LoadOrCreate<File>("UnansweredCalls")), _calls(_file.Data.Calls) {
    if (std::erase_if(_calls, std::not_fn(IsKept)) > 0) Save();  // older versions wrote them all
}

// The same id matches even while its call is under way. An equal wish under another id matches
// only an entry that is neither under way nor over. The pointer leads into _calls and holds until
// the list changes.
const UnansweredCalls::Call* UnansweredCalls::FirstOf(const Call& wish) const {
    const auto first = std::ranges::find_if(_calls, [&](const Call& known) {
        // What players have done they may do again: no report stands for another.
        return known.Id == wish.Id ||
               (wish.Keep != Keep::Call && !IsUnderWay(known) && !IsOver(known) && IsSameWish(known, wish));
    });
    return first == _calls.end() ? nullptr : &*first;
}

void UnansweredCalls::Begin(Call& call) {
    if (const auto* first = FirstOf(call))
        call.Id = first->Id;
    else
        _calls.push_back(call), _firstTries.insert(call.Id);
    _underWay.insert(call.Id);
    // A new try makes the old time of seeing void, or the entry could be over soon after this try
    // ends without an answer.
    _seenAt.erase(call.Id);
    // The others are made while the player drives: nothing is written then unless it has to be.
    if (call.Queue == Queue::Serial) SaveWhatIsNew();
}

void UnansweredCalls::End(const Call& call, bool isAnswered) {
    _underWay.erase(call.Id);
    _firstTries.erase(call.Id);
    if (!isAnswered) return SaveWhatIsNew();
    // An earlier wish of the kind has been overtaken: the next one like it is a new one.
    Remove([&](const Call& known) {
        // Another call of the same operation that still waits for its own answer stays in the
        // list.
        return known.Id == call.Id || (known.Keep == Keep::Nothing && known.Player == call.Player &&
                                       known.Operation == call.Operation && !IsUnderWay(known));
    });
}

// The server cannot have done it, unless it heard an earlier try. Reports are made until it hears them.
void UnansweredCalls::EndUnsent(const Call& call) {
    // This has to be read before End, which erases the id from the first tries.
    const bool isUnheard = call.Keep != Keep::Call && _firstTries.contains(call.Id);
    End(call, false);
    if (isUnheard) Remove([&](const Call& known) { return known.Id == call.Id; });
}

bool UnansweredCalls::Knows(const std::string& id) const {
    return std::ranges::find(_calls, id, &Call::Id) != _calls.end();
}

bool UnansweredCalls::IsAnyAwaited() const {
    return std::ranges::any_of(_calls,
                               [this](const Call& call) { return IsUnderWay(call) && call.Queue == Queue::Serial; });
}

std::vector<UnansweredCalls::Call> UnansweredCalls::Reports(const std::string& player) const {
    std::vector<Call> reports;
    for (const auto& call : _calls)
        if (call.Player == player && call.Keep == Keep::Call) reports.push_back(call);
    return reports;
}

std::vector<UnansweredCalls::Call> UnansweredCalls::Of(const std::string& player) const {
    std::vector<Call> calls;
    for (const auto& call : _calls)
        if (call.Player == player && !IsUnderWay(call)) calls.push_back(call);
    return calls;
}

// Whoever pays again a moment later has not looked yet.
bool UnansweredCalls::IsOver(const Call& call) const {
    const auto seen = _seenAt.find(call.Id);
    if (seen == _seenAt.end() || IsUnderWay(call)) return false;
    // Seen at second 100 with 180 to look, an IdForMinutes entry is over from 280 on, and one with
    // Keep::Nothing at once. A report is not over by being seen.
    return call.Keep == Keep::Nothing ||
           (call.Keep == Keep::IdForMinutes && Time::RealNow() >= seen->second + TimeToLook);
}

void UnansweredCalls::SetSeen(const std::vector<Call>& calls) {
    // try_emplace keeps the first time, so looking again does not prolong the wait.
    for (const auto& call : calls)
        if (!IsUnderWay(call)) _seenAt.try_emplace(call.Id, Time::RealNow());
    ForgetSeen();
}

void UnansweredCalls::ForgetSeen() {
    Remove([this](const Call& call) { return IsOver(call); });
}

void UnansweredCalls::Remove(const std::function<bool(const Call&)>& isOver) {
    bool isInFile = false;
    std::erase_if(_calls, [&](const Call& call) {
        if (!isOver(call)) return false;
        isInFile |= IsSaved(call);
        _seenAt.erase(call.Id);
        return true;
    });
    if (isInFile) Save();
}

bool UnansweredCalls::IsSaved(const Call& call) const {
    return std::ranges::find(_file.Data.Calls, call.Id, &Call::Id) != _file.Data.Calls.end();
}

void UnansweredCalls::SaveWhatIsNew() {
    // Compares by id alone: a kept entry already in the file causes no writing.
    if (std::ranges::any_of(_calls, [this](const Call& call) { return IsKept(call) && !IsSaved(call); })) Save();
}

void UnansweredCalls::Save() {
    _file.Data.Calls.clear();
    std::ranges::copy_if(_calls, std::back_inserter(_file.Data.Calls), IsKept);
    _file.TrySave();
}
