// Races and challenges are told with the car that is driven, whichever car has the contract.
#include "backend/ContractActivitySubmissionBreakdown.h"
#include "gamedata/activities/ActivityCounters.h"
#include "localserver/calls/Calls.h"
#include "localserver/progress/ContractDraw.h"
#include "localserver/progress/DrivingTime.h"
#include "localserver/progress/Payments.h"
#include "localserver/progress/Rewards.h"
#include "localserver/progress/Trackables.h"
#include "localserver/races/Rivals.h"
#include "model/ContractActivities.h"

namespace {

// An activity of a contract of the player, wherever it is.
template<class T>
struct Found {
    Ref<CarDefinition> car;
    const Contract& contract;
    const T& activity;
};

// Looks through the contracts of all cars, because the car in the path is the one driven and may
// not hold the contract. Contract id and definition must both match. The result's car is the
// contract's, and its contract and activity are references into the model, not copies.
template<class T>
Found<T> Find(Caller& caller, const Uuid& id, const Ref<ActivityDefinition>& definition) {
    for (const auto& car : caller.progress.Model().Cars())
        for (const auto& contract : car->ContractsInfo().Contracts())
            for (const auto& activity : ContractActivities::Of<T>(*contract))
                if (contract->Id == id && ContractActivities::DefinitionOf(*activity) == definition)
                    return {car->CarDefinition, *contract, *activity};
    throw Refused({Refusal::NoLongerThere});
}

// Adds the definition once; ChangeAlerts is not even called when it is listed already.
void MarkAsPlayed(Caller& caller, const Ref<ActivityDefinition>& activity) {
    if (ListUtility::IndexOf(caller.progress.Data().NewAlerts.PlayedActivityDefinitions, activity) < 0)
        caller.progress.ChangeAlerts().PlayedActivityDefinitions.push_back(activity);
}

// The game has shown its player the same prediction already.
ContractDto& Submit(Caller& caller, const auto& found, const Ref<ActivityDefinition>& activity, bool won) {
    // The prediction is made from the contract as it stands, before anything in it is changed.
    // State and failure reason are written only if the state changes. The contract is returned so
    // that the caller can update the record of its own race or challenge, which is not done here.
    const auto result = ContractActivitySubmissionBreakdown::Predict(found.contract, activity, won);
    auto& contract = caller.progress.ChangeContract(found.car, found.contract.Id);
    if (result.State.Changed()) {
        contract.State = result.State.After;
        contract.FailureReason = result.FailureReason.After;
    }
    MarkAsPlayed(caller, activity);
    return contract;
}

void BuyEntry(Caller& caller, const WhichCar& car, const Uuid& id, const Operations::Race& race) {
    // Called for its throw alone: the driven car must belong to the player, though the contract
    // may be another car's.
    caller.Owned(car);
    const auto found = Find<ContractRace>(caller, id, race);
    RefuseIf(ContractActivities::WhyNotEnter(found.activity, caller.Purse()));
    Payments::Take(caller.progress, found.activity.EntryCost(), caller.now);

    constexpr std::size_t mostRemembered = 8;
    const auto code = Accounts::Secret().substr(0, 24);
    auto& entries = caller.progress.ChangeNotes().Entries;
    entries.push_back({.Code = code, .RaceId = race->GetId(), .CarId = car->GetId(), .BoughtAt = caller.now});
    // Makes room after the new entry was added. With 8 remembered, the new one makes 9: the first
    // that has a result goes, and if none has, the one at the front, which is the oldest.
    if (entries.size() > mostRemembered) {
        const auto driven = std::ranges::find(entries, true, &RaceEntry::HasResult);
        entries.erase(driven == entries.end() ? entries.begin() : driven);
    }
    // The code is kept twice: in the notes, where ReportRace looks it up, and in the contract's
    // race. The race is changed under found.car, since the contract belongs to that car and not to
    // the driven one.
    auto& races = caller.progress.ChangeContract(found.car, id).Races;
    std::ranges::find(races, race, &ContractRaceDto::RaceDefinition)->EntryCode = code;
}

// Each activity counts as played, and a won one counts as won on top: a lost race raises only the
// Played trackables, a won race both lists. Kinds are compared by address, so the caller has to
// pass the database's own element.
void CountActivity(Caller& caller, const GameDatabaseElement& kind, bool won) {
    for (const auto& counters : GameDatabase::GetAllElementsNonAlloc<ActivityCounters>()) {
        if (counters->Kind != &kind) continue;
        for (const auto& trackable : counters->Played) Trackables::Count(caller.progress, trackable);
        if (!won) continue;
        for (const auto& trackable : counters->Won) Trackables::Count(caller.progress, trackable);
    }
}

// The car in the path is ignored; the entry remembers which car was entered.
void ReportRace(Caller& caller, const WhichCar&, const Uuid& id, const Operations::Race& race,
                const Requests::RaceResult& report) {
    const auto found = Find<ContractRace>(caller, id, race);
    const auto& known = caller.progress.Notes().Entries;
    const auto entry = std::ranges::find(known, report.EntryCode, &RaceEntry::Code);
    // A code is good only for the race it was bought for.
    if (entry == known.end() || entry->RaceId != race->GetId()) throw Refused({Refusal::InvalidCode});
    // A result was taken for this entry before, so a second report adds no attempt and counts
    // nothing.
    if (entry->HasResult) return;
    auto& notes = caller.progress.ChangeNotes();
    // Who has won must have had the time to drive. Whoever gives up may say so at once.
    const bool hasFinished =
        !report.GaveUp && DrivingTime::Take(notes, {*race, entry->BoughtAt, entry->Code}, caller.now);
    // A report that claims both to have won and to have given up ends here too, since giving up
    // leaves hasFinished false. Changes made to the notes up to this point don't stay:
    // RunForPlayer drops the changed progress when a handler throws.
    if (report.Won && !hasFinished) throw Refused({TooSoon});
    notes.HasFinishedRace |= hasFinished;
    // Uses the car's build at the time of the report, not of the purchase. Owned throws if the
    // player no longer has that car.
    Rivals(caller.service.ghosts)
        .Notice(notes, *std::ranges::find(notes.Entries, report.EntryCode, &RaceEntry::Code),
                caller.Owned(GameDatabase::Lookup<CarDefinition>(entry->CarId)).Build,
                {report.Won, report.GaveUp, report.ScoringValue}, caller.now);

    auto& races = Submit(caller, found, race, report.Won).Races;
    auto& record = *std::ranges::find(races, race, &ContractRaceDto::RaceDefinition);
    ++record.Attempts;
    // Once won, a race stays completed, whatever later attempts bring, while Attempts rises with
    // losses and with giving up as well.
    record.Completed |= report.Won;
    CountActivity(caller, *race->RaceType, report.Won);
}

// Follows a challenge that was really driven and won; Skip doesn't come here. The rewards go to
// the car that has the contract.
void Complete(Caller& caller, const Found<ContractChallenge>& found) {
    const auto challenge = found.activity.ChallengeDefinition;
    CountActivity(caller, *challenge->ChallengeType(), true);
    Rewards::Give(caller, found.car, challenge->Rewards());
}

void ReportChallenge(Caller& caller, const WhichCar&, const Uuid& id, const Operations::Challenge& challenge,
                     const Requests::ChallengeResult& report) {
    const auto found = Find<ContractChallenge>(caller, id, challenge);
    if (found.activity.Completed()) return;  // the answer to its first report was lost
    RefuseIf(ContractActivities::WhyNotAttempt(found.activity));
    // A challenge has no entry to buy, so its time runs from the signing of the contract.
    const DrivingTime::Drive drive{*challenge, ContractDraw::SignedAt(found.contract)};
    // Only success has to have taken its time; a failure may be reported at once.
    if (report.Successful && !DrivingTime::Take(caller.progress.ChangeNotes(), drive, caller.now))
        throw Refused({TooSoon});
    auto& challenges = Submit(caller, found, challenge, report.Successful).Challenges;
    auto& record = *std::ranges::find(challenges, challenge, &ContractChallengeDto::ChallengeDefinition);
    ++record.Attempts;
    record.Completed = report.Successful;
    if (report.Successful) Complete(caller, found);
}

// For the contract a skipped challenge is as good as won, but it adds no attempt, counts no
// activity and gives no rewards.
void Skip(Caller& caller, const WhichCar&, const Uuid& id, const Operations::Challenge& challenge) {
    const auto found = Find<ContractChallenge>(caller, id, challenge);
    // Comes before the payment, so skipping a completed challenge again costs nothing.
    if (found.activity.Completed()) return;
    RefuseIf(ContractActivities::WhyNotSkip(found.activity, caller.Purse()));
    auto& challenges = Submit(caller, found, challenge, true).Challenges;
    std::ranges::find(challenges, challenge, &ContractChallengeDto::ChallengeDefinition)->Completed = true;
    Payments::Take(caller.progress, GameDatabase::First<MetagameData>().ChallengeSkipCost, caller.now);
}

}  // namespace

void AddActivityCalls(CallTable& table) {
    table.Add(Operations::PurchaseContractRaceEntryCode, BuyEntry);
    table.Add(Operations::ReportContractRaceResult, ReportRace);
    table.Add(Operations::ReportContractChallengeResult, ReportChallenge);
    table.Add(Operations::SkipContractChallenge, Skip);
    // Targets don't follow what players reach: nothing is kept of it.
    table.Add(Operations::RecordChallengeDefinitionAttempt,
              [](Caller& caller, const Operations::Challenge&, const Requests::ChallengeAttempt& attempt) {
                  // The check for the car is all that happens: a car that the player lacks is
                  // answered with NotFound.
                  caller.Owned(attempt.CarDefinition);
              });
}
