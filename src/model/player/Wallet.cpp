/*
 * Mirrors the balances from the server and works out from the clock when race passes are due.
 * SetData reports changed balances, while Tick reports what changes by itself, by comparing the
 * present state with the flags kept from the previous tick.
 */
#include "model/player/Wallet.h"

#include "foundation/QvrTime.h"
#include "foundation/Seconds.h"
#include "gamedata/GameDatabase.h"
#include "model/QvrAdvertising.h"

Wallet::Wallet()
    : _currencyTypes(&GameDatabase::First<CurrencyTypes>()), _metagameData(&GameDatabase::First<MetagameData>()) {
    // Goes onto the list of the constructing thread, so Tick runs where that thread calls TickAll.
    MetagameObjectTicker::Register(*this);
}

TimeSpan Wallet::TimeUntilNextRacePassRefresh() const {
    const TimeSpan wait = Seconds(_metagameData->RacePassRegenerateMinutes * 60);
    // With 30 minutes to regenerate and a last refresh 40 minutes ago, this gives minus 10
    // minutes.
    return _racePassLastRefreshedAt + wait - QvrTime::UtcNow();
}

bool Wallet::IsAtRacePassCapacity() const {
    return _currencyBundle.AmountOf(_currencyTypes->RacePasses) >= _metagameData->RacePassCapacity;
}

bool Wallet::IsRacePassRefreshAvailable() const {
    return TimeUntilNextRacePassRefresh() <= TimeSpan::zero() && !IsAtRacePassCapacity();
}

void Wallet::SetData(const WalletDto& dto) {
    const bool isNew = std::ranges::any_of(*_currencyTypes, [&](const auto& currency) {
        return _currencyBundle.AmountOf(currency) != dto.CurrencyBundle.AmountOf(currency);
    });
    if (isNew) _currencyBundle.Replace(dto.CurrencyBundle);
    // Stored even when no balance differs; if it alters whether a pass is due, the next Tick
    // announces that.
    _racePassLastRefreshedAt = dto.RacePassLastRefreshedAt;
    if (isNew) OnChange();
}

void Wallet::Tick() {
    if (!_metagameData || !_currencyTypes) return;  // the session is over, and so is its content
    const auto& advertisement = QvrAdvertising::SkipRacePassTimer;
    const bool isAdAvailable = !IsAtRacePassCapacity() && advertisement && advertisement->IsAvailable();
    const bool isRefreshAvailable = IsRacePassRefreshAvailable();
    // The exchange stores the new state and returns the old one, so each change is seen in one
    // tick only.
    const bool isNewAd = std::exchange(_skipAdWasAvailable, isAdAvailable) != isAdAvailable;
    const bool isNewRefresh = std::exchange(_racePassRefreshWasAvailable, isRefreshAvailable) != isRefreshAvailable;
    // Only the step to available is announced here; the step back raises just OnChange.
    if (isNewRefresh && isRefreshAvailable) OnRacePassesReadyToRefresh();
    if (isNewAd || isNewRefresh) OnChange();
}
