#include "backend/UnansweredCalls.h"

#include <algorithm>

static bool IsSameWish(const UnansweredCalls::Call& one, const UnansweredCalls::Call& other) {
    return one.Player == other.Player && one.Verb == other.Verb && one.Path == other.Path && one.Body == other.Body;
}

UnansweredCalls::UnansweredCalls(const LocalJsonStorage& storage)
    : _file(storage.LoadOrCreate<File>("UnansweredCalls")) {
    for (const auto& call : _file.Data.Calls) _saved.insert(call.Id);
}

void UnansweredCalls::Begin(Call& call) {
    auto& calls = _file.Data.Calls;
    const auto first = std::ranges::find_if(calls, [&](const Call& known) {
        // What players have done they may do again: no report stands for another.
        return known.Id == call.Id || (call.Keep != Keep::Call && !IsUnderWay(known) && IsSameWish(known, call));
    });
    if (first == calls.end())
        calls.push_back(call);
    else
        call.Id = first->Id;
    _underWay.insert(call.Id);
    // The others are made while the player drives: nothing is written then unless it has to be.
    if (call.Queue == Queue::Serial) SaveWhatIsNew();
}

void UnansweredCalls::End(const Call& call, bool isAnswered) {
    _underWay.erase(call.Id);
    if (!isAnswered) return SaveWhatIsNew();
    // An earlier wish of the kind has been overtaken: the next one like it is a new one.
    Remove([&](const Call& known) {
        return known.Id == call.Id || (known.Keep == Keep::Nothing && known.Player == call.Player &&
                                       known.Operation == call.Operation && !IsUnderWay(known));
    });
}

bool UnansweredCalls::Knows(const std::string& id) const {
    return std::ranges::find(_file.Data.Calls, id, &Call::Id) != _file.Data.Calls.end();
}

bool UnansweredCalls::IsAnyAwaited() const {
    return std::ranges::any_of(_file.Data.Calls,
                               [this](const Call& call) { return IsUnderWay(call) && call.Queue == Queue::Serial; });
}

std::vector<UnansweredCalls::Call> UnansweredCalls::Reports(const std::string& player) const {
    std::vector<Call> reports;
    for (const auto& call : _file.Data.Calls)
        if (call.Player == player && call.Keep == Keep::Call) reports.push_back(call);
    return reports;
}

std::vector<UnansweredCalls::Call> UnansweredCalls::Of(const std::string& player) const {
    std::vector<Call> calls;
    for (const auto& call : _file.Data.Calls)
        if (call.Player == player && !IsUnderWay(call)) calls.push_back(call);
    return calls;
}

void UnansweredCalls::Forget(const std::vector<Call>& calls) {
    Remove([&](const Call& known) {
        return known.Keep == Keep::Nothing && !IsUnderWay(known) &&
               std::ranges::find(calls, known.Id, &Call::Id) != calls.end();
    });
}

void UnansweredCalls::Remove(const std::function<bool(const Call&)>& isOver) {
    bool isInFile = false;
    std::erase_if(_file.Data.Calls, [&](const Call& call) {
        if (!isOver(call)) return false;
        isInFile |= _saved.erase(call.Id) > 0;
        return true;
    });
    if (isInFile) _file.TrySave();
}

void UnansweredCalls::SaveWhatIsNew() {
    bool isNew = false;
    for (const auto& call : _file.Data.Calls) isNew |= call.Keep != Keep::Nothing && !_saved.contains(call.Id);
    if (!isNew) return;
    for (const auto& call : _file.Data.Calls) _saved.insert(call.Id);
    _file.TrySave();
}
