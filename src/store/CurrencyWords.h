// Money within a sentence: "6 contract tokens and 500 cash".
#pragma once
#include "gamedata/currency/Currency.h"

struct CurrencyWords {
    static std::string Of(const CurrencyBundle& bundle);
    // Names are written as they begin a line. Within one only German ones keep their capital.
    static std::string Name(const CurrencyDefinition& currency, bool isSingle);
};
