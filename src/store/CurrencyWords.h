// Money within a sentence: "6 contract tokens and 500 cash".
#pragma once
#include "gamedata/currency/Currency.h"

struct CurrencyWords {
    static std::string Of(const CurrencyBundle& bundle);
    static std::string Of(const CurrencyDefinition& currency, int amount);
    static std::string WithIcon(const CurrencyDefinition& currency, int amount);  // "500 [cash]": the label draws it
    // Names are written as they begin a line. Within one only German ones keep their capital.
    static std::string Name(const CurrencyDefinition& currency, bool isSingle);
};
