/*
 * Keeps a contract, its races and its challenges in step with the server's records. A record
 * enters through Contract::SetData, which hands its parts to the children; a child that differs
 * raises its own OnChange, and the contract passes that on as its own. The clock is the second
 * source of change: Tick and SetData both compare it with _wasPastExpireTime, so the end of the
 * time is noticed on whichever comes first.
 */
#include "model/player/Contract.h"

#include "foundation/MathUtility.h"
#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"

ContractRace::ContractRace(::Contract& contract, const ContractRaceDto& dto)
    : Contract(&contract),
      RaceDefinition(dto.RaceDefinition),
      _attempts(dto.Attempts),
      _completed(dto.Completed),
      _entryCode(dto.EntryCode),
      _lastParentContractState(contract.State()),
      _metagameData(&GameDatabase::First<MetagameData>()) {}

CurrencyBundle ContractRace::EntryCost() const {
    return Contract->Features.FreeRaces ? CurrencyBundle{} : _metagameData->RaceEntryCost;
}

void ContractRace::SetData(const ContractRaceDto& dto) {
    const auto parentState = Contract->State();
    // A new state of the contract counts as a change of the race too, even when the race's own
    // fields are equal. OnChange waits until the fields are stored, so handlers read the new
    // values.
    const bool isNew = _attempts != dto.Attempts || _completed != dto.Completed || _entryCode != dto.EntryCode ||
                       _lastParentContractState != parentState;
    _attempts = dto.Attempts;
    _completed = dto.Completed;
    _entryCode = dto.EntryCode;
    _lastParentContractState = parentState;
    if (isNew) OnChange(this);
}

ContractChallenge::ContractChallenge(::Contract& contract, const ContractChallengeDto& dto)
    : Contract(&contract),
      ChallengeDefinition(dto.ChallengeDefinition),
      _target(dto.Target),
      _completed(dto.Completed),
      _attempts(dto.Attempts),
      _lastParentContractState(contract.State()) {}

void ContractChallenge::SetData(const ContractChallengeDto& dto) {
    const auto parentState = Contract->State();
    // Targets are compared with a tolerance: a mere rounding difference raises nothing, though the
    // received value is still stored.
    const bool isNew = _completed != dto.Completed || _attempts != dto.Attempts ||
                       _lastParentContractState != parentState || !MathUtility::IsRelativelySame(_target, dto.Target);
    _target = dto.Target;
    _completed = dto.Completed;
    _attempts = dto.Attempts;
    _lastParentContractState = parentState;
    if (isNew) OnChange(this);
}

Contract::Contract(Ref<::Car> car, const ContractDto& dto)
    : Car(car),
      Id(dto.Id),
      SourceId(dto.SourceId),
      Type(dto.Type),
      Color(dto.Color),
      Features(dto.Features),
      ExpiresAt(dto.ExpiresAt),
      Rewards(dto.Rewards),
      _state(dto.State),
      _failureReason(dto.FailureReason) {
    // The children read State() while they are constructed, so they are made here in the body,
    // after _state is set.
    for (const auto& race : dto.Races) {
        _races.push_back(MakeOwned<ContractRace>(*this, race));
        _races.back()->OnChange.Add(this, [this](auto) { OnChange(this); });
    }
    for (const auto& challenge : dto.Challenges) {
        _challenges.push_back(MakeOwned<ContractChallenge>(*this, challenge));
        _challenges.back()->OnChange.Add(this, [this](auto) { OnChange(this); });
    }
    // Must be set before the first tick reads it. A contract that arrives already past its time
    // starts with true, so its expiry is not announced.
    _wasPastExpireTime = IsPastExpireTime();
    MetagameObjectTicker::Register(*this);
}

bool Contract::IsPastExpireTime() const { return !Features.NoTimeLimit && ExpiresAt < QvrTime::UtcNow(); }

// Raises the event only on the step from not past to past; further calls with the same answer stay
// silent.
void Contract::NoticeExpiry() {
    const bool isPast = IsPastExpireTime();
    const bool hasJustPassed = isPast && !_wasPastExpireTime;
    _wasPastExpireTime = isPast;
    if (hasJustPassed) OnContractReadyToExpire(this);
}

void Contract::SetData(const ContractDto& dto) {
    const bool isNew =
        _state != dto.State || _failureReason != dto.FailureReason || _wasPastExpireTime != IsPastExpireTime();
    // The state goes in before the children are updated, because they compare it with the parent
    // state they saw last. With two races and one challenge in the record, a new state raises the
    // contract's OnChange four times: once through each child and once at the end.
    _state = dto.State;
    _failureReason = dto.FailureReason;
    for (const auto& record : dto.Races)
        for (const auto& race : _races)
            if (race->RaceDefinition == record.RaceDefinition) {
                race->SetData(record);
                break;
            }
    for (const auto& record : dto.Challenges)
        for (const auto& challenge : _challenges)
            if (challenge->ChallengeDefinition == record.ChallengeDefinition) {
                challenge->SetData(record);
                break;
            }
    NoticeExpiry();
    if (isNew) OnChange(this);
}

void Contract::Tick() {
    // Worked out first, since NoticeExpiry overwrites the flag. A completed or failed contract
    // raises no OnChange here when its time passes.
    const bool isNew = _wasPastExpireTime != IsPastExpireTime() && !IsReadyToClear();
    NoticeExpiry();
    if (isNew) OnChange(this);
}
