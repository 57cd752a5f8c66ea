// Taking a player's money, after the rules have found that it is there.
#pragma once
#include "localserver/progress/Progress.h"

class Payments {
public:
    static void Take(Progress& progress, const CurrencyBundle& cost, DateTime now);

    // Of those that come by themselves; less than none where more were bought.
    static std::int32_t MissingPasses(const WalletDto& wallet);
    // The race passes that came back since the last time. None where the player has as many as come by themselves.
    static void RegeneratePasses(Progress& progress, DateTime now);
};
