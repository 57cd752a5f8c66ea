/*
 * Sends what players do with contracts to the server: starting them, paying for and reporting
 * races, reporting or skipping challenges, collecting and clearing. The methods mostly ignore what
 * Send returns and read the models afterwards, so they rely on the answer having been applied by
 * then. Codes of paid races are kept in _unusedEntries from PurchaseEntryCode until UseEntry, so
 * that an entry is not paid for twice.
 */
#include "backend/GameServerClient.h"
#include "backend/QvrFirebase.h"
#include "foundation/D.h"

static std::string CarIdOf(const Contract& contract) { return contract.Car->CarDefinition->GetId(); }

// The server's answer puts it behind the others.
static Ref<Contract> StartedContract(const Ref<Car>& car) {
    // Call this right after the answer to the start has come: a contract added later would be
    // taken for the started one.
    const auto& contracts = car->ContractsInfo().Contracts();
    if (contracts.empty()) throw std::logic_error("The server started no contract");
    const auto contract = contracts.back();
    QvrFirebase::LogEvent("contract_started", {{"car_id", CarIdOf(*contract)}, {"item_id", contract->SourceId}});
    return contract;
}

Task<Ref<Contract>> GameServerClient::StartCurrencyContract(Ref<Car> car, Ref<CurrencyDefinition> currency,
                                                            CancelToken ct) {
    co_await Send(Operations::StartCurrencyContract(car->CarDefinition, currency), ct);
    co_return StartedContract(car);
}
Task<Ref<Contract>> GameServerClient::StartDistrictKeyContract(Ref<Car> car, Ref<DistrictDefinition> district,
                                                               std::string keyId, CancelToken ct) {
    co_await Send(Operations::StartDistrictKeyContract(car->CarDefinition, district, keyId), ct);
    co_return StartedContract(car);
}
Task<Ref<Contract>> GameServerClient::StartRegularContract(Ref<Car> car, Ref<CarEarnableDefinition> item,
                                                           CancelToken ct) {
    co_await Send(Operations::StartRegularContract(car->CarDefinition, item), ct);
    co_return StartedContract(car);
}

// Both the payment and the question in IsEntryPaid are built here, because an unanswered call is
// recognised by its verb, path and body. Two separate versions could drift apart, and a payment
// under way to being repeated would look unpaid.
ServerCall<GameDataUpdateResponse> GameServerClient::EntryOf(const ContractRace& contractRace) const {
    return Operations::PurchaseContractRaceEntryCode(Loaded(_gameData).ActiveCar()->CarDefinition,
                                                     contractRace.Contract->Id, contractRace.RaceDefinition);
}

Task<> GameServerClient::PurchaseEntryCode(Ref<ContractRace> contractRace, CancelToken ct) {
    if (HasUnusedEntry(*contractRace)) co_return;
    co_await Send(EntryOf(*contractRace), ct);
    auto& unused = _unusedEntries.Data.Codes;
    constexpr std::size_t most = 8;  // the server remembers no more
    // With eight codes in the list, the ninth pushes out the one at the front, which is the
    // oldest.
    if (unused.size() == most) unused.erase(unused.begin());
    // The code is read after the answer and not before the call, so that the one kept is the one
    // the paid entry has now.
    unused.push_back(contractRace->EntryCode());
    _unusedEntries.TrySave();
}

bool GameServerClient::HasUnusedEntry(const ContractRace& contractRace) const {
    const auto& unused = _unusedEntries.Data.Codes;
    return std::ranges::find(unused, contractRace.EntryCode()) != unused.end();
}

bool GameServerClient::IsEntryPaid(const ContractRace& contractRace) const {
    // A payment whose answer never came counts as well: trying again repeats that call under its
    // old id.
    return HasUnusedEntry(contractRace) || _unanswered.IsRepeated(Known(EntryOf(contractRace)));
}

void GameServerClient::UseEntry(const ContractRace& contractRace) {
    // The file is written only if the code was in the list, so calling this for a race without a
    // kept entry does no harm.
    if (std::erase(_unusedEntries.Data.Codes, contractRace.EntryCode()) > 0) _unusedEntries.TrySave();
}

// Takes the contract's state before and after the call, from the same object. The answer therefore
// has to change that object in place; a replacement would show no progress. If the call fails, the
// exception passes through and there is no breakdown.
Task<ContractActivitySubmissionBreakdown> GameServerClient::Measure(Ref<Contract> contract,
                                                                    ServerCall<GameDataUpdateResponse> call,
                                                                    CancelToken ct) {
    ContractActivitySubmissionBreakdown breakdown;
    breakdown.SetBeforeState(*contract);
    co_await Send(std::move(call), ct);
    breakdown.SetAfterState(*contract);
    co_return breakdown;
}

Task<ContractActivitySubmissionBreakdown> GameServerClient::ReportContractRaceResult(Ref<ContractRace> contractRace,
                                                                                     bool won, bool gaveUp,
                                                                                     std::optional<float> scoringValue,
                                                                                     CancelToken ct) {
    const auto contract = contractRace->Contract;
    const auto race = contractRace->RaceDefinition;
    const auto breakdown =
        co_await Measure(contract,
                         Operations::ReportContractRaceResult(ActiveCarDefinition(), contract->Id, race,
                                                              {contractRace->EntryCode(), won, gaveUp, scoringValue}),
                         ct);
    // Reached only when the report was answered, so a failed report logs no event.
    QvrFirebase::LogEvent(won ? "race_won" : "race_lost",
                          {{"car_id", CarIdOf(*contract)}, {"activity_id", race->GetId()}});
    co_return breakdown;
}

Task<> GameServerClient::RecordChallengeDefinitionAttempt(Ref<ChallengeDefinition> challenge, float score,
                                                          CancelToken ct) {
    if (score <= float(challenge->MinScoreForValidAttempt())) {
        D::Log("Score is too low to submit.");
        // Ends like a success: the caller cannot tell from the task that nothing was sent.
        co_return;
    }
    co_await Send(Operations::RecordChallengeDefinitionAttempt(challenge, {ActiveCarDefinition(), score}), ct);
}

Task<ContractActivitySubmissionBreakdown> GameServerClient::ReportContractChallengeResult(
    Ref<ContractChallenge> contractChallenge, bool successful, CancelToken ct) {
    const auto contract = contractChallenge->Contract;
    // Hands on the task of Measure without being a coroutine itself. That works because Measure
    // takes its parameters by value, so nothing in it refers to this function's locals.
    return Measure(contract,
                   Operations::ReportContractChallengeResult(ActiveCarDefinition(), contract->Id,
                                                             contractChallenge->ChallengeDefinition, {successful}),
                   ct);
}

Task<ContractActivitySubmissionBreakdown> GameServerClient::SkipContractChallenge(
    Ref<ContractChallenge> contractChallenge, CancelToken ct) {
    const auto contract = contractChallenge->Contract;
    return Measure(
        contract,
        Operations::SkipContractChallenge(ActiveCarDefinition(), contract->Id, contractChallenge->ChallengeDefinition),
        ct);
}

Task<> GameServerClient::CollectContract(Ref<Contract> contract, CancelToken ct) {
    co_await Send(Operations::CollectContract(contract->Car->CarDefinition, contract->Id), ct);
}

Task<> GameServerClient::ClearContract(Ref<Contract> contract, CancelToken ct) {
    co_await Send(Operations::ClearContract(contract->Car->CarDefinition, contract->Id), ct);
    // The state is read after the call, through our own Ref, which keeps the contract alive even
    // if the car has let go of it. Whatever is neither completed nor expired is logged as failed.
    QvrFirebase::LogEvent(contract->State() == ContractState::Completed                 ? "contract_completed"
                          : contract->FailureReason() == ContractFailureReason::Expired ? "contract_expired"
                                                                                        : "contract_failed",
                          {{"car_id", CarIdOf(*contract)}, {"item_id", contract->SourceId}});
}

Task<> GameServerClient::CollectAndClearSafe(Ref<Contract> contract, CancelToken ct) {
    // The count runs across both steps. If collecting fails twice and then succeeds, the first
    // failure of clearing is the third and ends the whole.
    int failures = 0;
    // Collecting has to succeed before clearing is tried.
    for (const auto step : {&GameServerClient::CollectContract, &GameServerClient::ClearContract}) {
        while (true) {
            // Each round makes a new task, since one that has ended cannot be run again. Tries
            // follow one another without a pause.
            const auto call = (this->*step)(contract, ct);
            co_await call.Ended();
            if (!call.HasFailed()) break;
            // Awaiting the failed call throws its exception out of both loops. The first two
            // failures are marked as observed instead, and a cancelled call counts as a failure
            // too.
            if (++failures > 2) co_await call;
            call.MarkObserved();
        }
    }
}
