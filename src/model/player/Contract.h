// A task for one car: races and challenges, with rewards at the end and a time until which it must be done. Everything
// is as the server reports it; only the passing of its time is noticed here.
#pragma once
#include "engine/core/Event.h"
#include "gamedata/currency/Currency.h"
#include "model/metagame/MetagameData.h"
#include "model/player/MetagameObjectTicker.h"
#include "model/wire/ContractDto.h"

class Car;
class Contract;

class ContractRace final : public Object {
public:
    ContractRace(::Contract& contract, const ContractRaceDto& dto);

    Event<Ref<ContractRace>> OnChange;
    const Ref<::Contract> Contract;
    const Ref<::RaceDefinition> RaceDefinition;
    int Attempts() const { return _attempts; }
    bool Completed() const { return _completed; }
    const std::string& EntryCode() const { return _entryCode; }  // bought; sent back with the result
    CurrencyBundle EntryCost() const;

    void SetData(const ContractRaceDto& dto);

private:
    int _attempts;
    bool _completed;
    std::string _entryCode;
    ContractState _lastParentContractState;
    Ref<MetagameData> _metagameData;
};

class ContractChallenge final : public Object {
public:
    ContractChallenge(::Contract& contract, const ContractChallengeDto& dto);

    Event<Ref<ContractChallenge>> OnChange;
    const Ref<::Contract> Contract;
    const Ref<::ChallengeDefinition> ChallengeDefinition;
    float Target() const { return _target; }
    bool Completed() const { return _completed; }
    int Attempts() const { return _attempts; }

    void SetData(const ContractChallengeDto& dto);

private:
    float _target;
    bool _completed;
    int _attempts;
    ContractState _lastParentContractState;
};

class Contract final : public Object, public IMetaTickable {
public:
    Contract(Ref<::Car> car, const ContractDto& dto);

    Event<Ref<Contract>> OnChange;
    Event<Ref<Contract>> OnContractReadyToExpire;  // once, when its time is over
    const Ref<::Car> Car;
    const Uuid Id;
    const std::string SourceId;  // what it is for, e.g. "CarItem_wheel_fork"
    const ContractType Type;
    const ContractColor Color;
    const ContractFeatures Features;
    const DateTime ExpiresAt;
    const RewardList Rewards;
    const std::vector<Owned<ContractRace>>& Races() const { return _races; }
    const std::vector<Owned<ContractChallenge>>& Challenges() const { return _challenges; }
    ContractState State() const { return _state; }
    ContractFailureReason FailureReason() const { return _failureReason; }

    bool IsPastExpireTime() const;
    bool IsReadyToClear() const { return _state == ContractState::Completed || _state == ContractState::Failed; }

    void SetData(const ContractDto& dto);
    void Tick() override;

private:
    void NoticeExpiry();
    std::vector<Owned<ContractRace>> _races;
    std::vector<Owned<ContractChallenge>> _challenges;
    ContractState _state;
    ContractFailureReason _failureReason;
    bool _wasPastExpireTime;
};
