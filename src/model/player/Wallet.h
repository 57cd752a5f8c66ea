// The player's money, as the server reports it. Race passes come back with time, up to a number: when one is due, those
// who can ask the server for it are told.
#pragma once
#include "engine/core/Event.h"
#include "gamedata/currency/Currency.h"
#include "model/metagame/MetagameData.h"
#include "model/player/MetagameObjectTicker.h"
#include "model/wire/GameDataDto.h"

class Wallet final : public Object, public IMetaTickable {
public:
    Wallet();

    Event<> OnChange;  // a balance, or whether passes are due or an advertisement can be watched for them
    Event<> OnRacePassesReadyToRefresh;
    const ::CurrencyBundle& CurrencyBundle() const { return _currencyBundle; }
    DateTime RacePassLastRefreshedAt() const { return _racePassLastRefreshedAt; }

    TimeSpan TimeUntilNextRacePassRefresh() const;  // negative once one is due
    bool IsAtRacePassCapacity() const;
    bool IsRacePassRefreshAvailable() const;
    bool CanSkipTimerWithAd() const { return _skipAdWasAvailable; }
    bool CanAfford(const ::CurrencyBundle& cost) const { return _currencyBundle.HasAsMuchOrMoreThan(cost); }

    void SetData(const WalletDto& dto);
    void Tick() override;

private:
    DateTime _racePassLastRefreshedAt = NoDate;
    Ref<CurrencyTypes> _currencyTypes;
    Ref<MetagameData> _metagameData;
    ::CurrencyBundle _currencyBundle;
    bool _skipAdWasAvailable = false;
    bool _racePassRefreshWasAvailable = false;
};
