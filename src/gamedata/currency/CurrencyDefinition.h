// A currency of the game, and the contract that refills it.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/EnumLike.h"
#include "gamedata/contracts/StaticContractBlueprint.h"
#include "gamedata/currency/CurrencyBundle.h"

struct CurrencyContractData {
    // The amount is a ceiling on what the wallet holds, while AmountRewarded is what one contract
    // pays, so the two are set independently.
    std::int32_t MaxAmountInWallet = 0;  // who has as much is offered no such contract
    std::int32_t AmountRewarded = 0;
    StaticContractBlueprint ContractBlueprint;
    FIELDS(CurrencyContractData, MaxAmountInWallet, AmountRewarded, ContractBlueprint)
};

class CurrencyDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> NamePlural, NameSingular;
    Ref<LocalizedString> InsufficientFundsMessage;
    std::string TextIcon;
    bool CanEarnViaContract = false;
    CurrencyContractData ContractData;

    // The part points back to this definition. The amount is passed on unchecked, so zero and
    // negative values go through as they are.
    CurrencyBundlePart CreatePart(std::int32_t amount) { return {this, amount}; }
    CurrencyBundle CreateBundle(std::int32_t amount) { return CreatePart(amount).AsBundle(); }
    std::string FormatAmount(std::int32_t amount) const;  // "1,234x [cash]"

    // Derives the source id from the element's own id, so "Cash" gives "CurrencyContract_Cash". It
    // replaces whatever SourceId held before, and the id must be in place by the time this runs.
    void AfterRead() { ContractData.ContractBlueprint.SourceId = "CurrencyContract_" + GetId(); }
    FIELDS_OF_DERIVED(CurrencyDefinition, GameDatabaseElement, NamePlural, NameSingular, InsufficientFundsMessage,
                      TextIcon, CanEarnViaContract, ContractData)
};

class CurrencyTypes : public EnumLike<CurrencyDefinition> {
public:
    Ref<CurrencyDefinition> RacePasses, ContractTokens, Cash, Credits;
    FIELDS_OF_DERIVED(CurrencyTypes, EnumLike<CurrencyDefinition>, RacePasses, ContractTokens, Cash, Credits)
};
