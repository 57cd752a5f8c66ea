// What the player is told about a purchase that did not happen.
#pragma once
#include "engine/core/Task.h"
#include "gamedata/currency/CurrencyBundle.h"

class PurchaseDialogs {
public:
    static Task<> Tell(std::string message, CancelToken ct = {});
    static Task<> TellFailure(std::exception_ptr failure);  // a refusal in the server's words
    // Of the first currency of the cost that does not reach.
    static Task<> TellWhatIsMissing(CurrencyBundle wallet, CurrencyBundle cost, CancelToken ct);
};
