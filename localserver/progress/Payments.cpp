/*
 * Takes costs out of the wallet and lets race passes come back with time, counted from
 * RacePassLastRefreshedAt up to the capacity.
 */
#include "localserver/progress/Payments.h"

#include "foundation/Seconds.h"
#include "gamedata/GameDatabase.h"

std::int32_t Payments::MissingPasses(const WalletDto& wallet) {
    const auto& passes = GameDatabase::First<CurrencyTypes>().RacePasses;
    return GameDatabase::First<MetagameData>().RacePassCapacity - wallet.CurrencyBundle.AmountOf(passes);
}

void Payments::Take(Progress& progress, const CurrencyBundle& cost, DateTime now) {
    if (cost.IsEmptyOrZero()) return;
    auto& wallet = progress.ChangeWallet();
    const bool wasFull = MissingPasses(wallet) <= 0;
    wallet.CurrencyBundle.Subtract(cost);
    // Time counts from the moment when passes are missing.
    if (wasFull && MissingPasses(wallet) > 0) wallet.RacePassLastRefreshedAt = now;
}

void Payments::RegeneratePasses(Progress& progress, DateTime now) {
    const auto& wallet = progress.Data().Wallet;
    const TimeSpan interval = Seconds(GameDatabase::First<MetagameData>().RacePassRegenerateMinutes * 60);
    const auto count = (now - wallet.RacePassLastRefreshedAt) / interval;
    // With no passes missing the time mark stays as it is, since Take sets it anew once the first
    // one is missing.
    if (count < 1 || MissingPasses(wallet) <= 0) return;
    auto& changed = progress.ChangeWallet();
    const auto passes = std::int32_t(std::min<std::int64_t>(count, MissingPasses(changed)));
    changed.CurrencyBundle.Add({GameDatabase::First<CurrencyTypes>().RacePasses, passes});
    // All full intervals are used up, even those whose pass found no room, while the one under way
    // goes on counting. With intervals of 10 minutes, 35 minutes gone and 2 passes missing, 2 are
    // added and the mark moves by 30 minutes.
    changed.RacePassLastRefreshedAt += interval * count;
}
