/*
 * Contracts of a car are signed, collected, cleared and brought up to date here, each by a call of
 * the table. Signing goes one way whatever kind of offer it starts from. The other calls look the
 * contract up by its id first, so that a repeated request for one cleared lately ends quietly
 * instead of being refused. A contract has to be completed or failed before it can be cleared, and
 * clearing leaves its id behind in the notes.
 */
#include "backend/ContractActivitySubmissionBreakdown.h"
#include "localserver/calls/Calls.h"
#include "localserver/progress/ContractDraw.h"
#include "localserver/progress/Payments.h"
#include "localserver/progress/Rewards.h"
#include "localserver/progress/Trackables.h"

static void Sign(Caller& caller, const WhichCar& car, const std::optional<ContractOffer>& offer, ContractType type) {
    if (!offer) throw Refused({Refusal::RequirementsNotMet});
    const auto& model = caller.Model(car);
    RefuseIf(offer->WhyNot(model, caller.Purse()));
    // The price comes from the same model that has just passed the check, before the payment and
    // the new contract change the car's progress.
    const auto cost = offer->CostFor(model);
    auto contract = ContractDraw::Draw(caller.progress, caller.Owned(car), *offer, type, caller.now);
    Payments::Take(caller.progress, cost, caller.now);
    caller.progress.AddContract(car, std::move(contract));
    ++caller.progress.ChangeNotes().ContractsStarted;
}

// None where it was cleared: whoever asks for it again has missed the answer.
static const ContractDto* Find(Caller& caller, const WhichCar& car, const Uuid& id) {
    if (const auto* contract = Progress::FindContract(caller.Owned(car), id)) return contract;
    // Clear remembers the last twenty ids, so a very late repeat is refused like an id that never
    // was.
    if (ListUtility::IndexOf(caller.progress.Notes().ClearedContracts, id.Id()) >= 0) return nullptr;
    throw Refused({Refusal::NoLongerThere});
}

static void Collect(Caller& caller, const WhichCar& car, const Uuid& id) {
    const auto* contract = Find(caller, car, id);
    // A repeat finds the contract completed and leaves before the rewards, which are thus given
    // once.
    if (!contract || contract->State == ContractState::Completed) return;
    if (contract->State != ContractState::ReadyToCollect) throw Refused({Refusal::RequirementsNotMet});
    auto& collected = caller.progress.ChangeContract(car, id);
    collected.State = ContractState::Completed;
    Rewards::Give(caller, car, RewardList(collected.Rewards));
    Trackables::Count(caller.progress, GameDatabase::First<TrackableTypes>().ContractComplete);
    caller.service.mails.Send(caller.record.account, MailOccasion::FirstContract, caller.now);
}

static void Clear(Caller& caller, const WhichCar& car, const Uuid& id) {
    const auto* contract = Find(caller, car, id);
    if (!contract) return;
    if (contract->State != ContractState::Completed && contract->State != ContractState::Failed)
        throw Refused({Refusal::RequirementsNotMet});
    constexpr std::size_t mostRemembered = 20;
    auto& cleared = caller.progress.ChangeNotes().ClearedContracts;
    cleared.push_back(id);
    // The oldest id stands in front: the twenty-first makes the list too long, and the first one
    // goes.
    if (cleared.size() > mostRemembered) cleared.erase(cleared.begin());
    caller.progress.RemoveContract(car, id);
}

// Its time may be over. The same rule says what a result does to it.
static void Refresh(Caller& caller, const WhichCar& car, const Uuid& id) {
    if (!Find(caller, car, id)) return;
    for (const auto& contract : caller.Model(car).ContractsInfo().Contracts()) {
        if (contract->Id != id) continue;
        // Nothing was driven here, so the rule gets an empty result. It works on the model's
        // contract, while the change below goes to the stored record with the same id.
        auto result = ContractActivitySubmissionBreakdown::Predict(*contract, {}, true);
        const bool isOver = !contract->Features.NoTimeLimit && contract->ExpiresAt < caller.LatestNow();
        // Time ends a contract only where the rule leaves it active. One that is ready to collect
        // stays so after its time.
        if (result.State.After == ContractState::Active && isOver) {
            result.State.After = ContractState::Failed;
            result.FailureReason.After = ContractFailureReason::Expired;
        }
        auto& record = caller.progress.ChangeContract(car, id);
        // The reason is written together with a new state, so a contract whose state stays the
        // same keeps the reason it had.
        if (record.State != result.State.After) {
            record.State = result.State.After;
            record.FailureReason = result.FailureReason.After;
        }
        return;
    }
}

void AddContractCalls(CallTable& table) {
    table.Add(Operations::StartRegularContract, [](Caller& caller, const WhichCar& car, const Operations::Item& item) {
        Sign(caller, car, ContractOffer::For(caller.Model(car), item), ContractType::Regular);
    });
    table.Add(Operations::StartCurrencyContract, [](Caller& caller, const WhichCar& car,
                                                    const Ref<CurrencyDefinition>& currency) {
        Sign(caller, car, ContractOffer::For(caller.Model(car), currency, caller.Purse()), ContractType::Currency);
    });
    table.Add(Operations::StartDistrictKeyContract,
              [](Caller& caller, const WhichCar& car, const Operations::District& district, const std::string& key) {
                  Sign(caller, car, ContractOffer::For(caller.Model(car), district, key), ContractType::Regular);
              });
    table.Add(Operations::CollectContract, Collect);
    table.Add(Operations::ClearContract, Clear);
    table.Add(Operations::RefreshContract, Refresh);
}
