// The game's currencies, and amounts of them: every price, balance, reward and shortfall is a bundle.
//
// A currency without an entry counts as 0, yet an entry of 0 is one: it shows in texts and when the bundle is gone
// through, in the order in which the currencies came. Amounts that a factor gives are rounded, halves to the even
// neighbour. Content writes a bundle as {"cur_cash": 600, "cur_credit": 2}.
#pragma once
#include <span>

#include "foundation/LocalizedString.h"
#include "foundation/ValueType.h"
#include "gamedata/EnumLike.h"
#include "gamedata/contracts/StaticContractBlueprint.h"

class CurrencyDefinition;
class CurrencyBundle;

struct CurrencyBundlePart {
    Ref<::CurrencyDefinition> CurrencyDefinition;
    std::int32_t Amount = 0;

    CurrencyBundlePart() = default;
    CurrencyBundlePart(Ref<::CurrencyDefinition> currency, std::int32_t amount = 0);

    CurrencyBundle AsBundle() const;
    std::string ToString() const;
    FIELDS(CurrencyBundlePart, CurrencyDefinition, Amount)
};

class CurrencyBundle {
public:
    static CurrencyBundle Empty() { return {}; }
    CurrencyBundle Clone() const { return *this; }
    void Replace(const CurrencyBundle& bundle) { _activeContents = bundle._activeContents; }

    auto begin() const { return _activeContents.begin(); }
    auto end() const { return _activeContents.end(); }

    void Add(const CurrencyBundlePart& part);
    void Add(const CurrencyBundle& bundle);
    void Subtract(const CurrencyBundlePart& part, bool allowLessThanZero = true);
    void Subtract(const CurrencyBundle& bundle);
    void Set(const CurrencyBundlePart& part);
    void Multiply(float factor);
    void Multiply(const Ref<CurrencyDefinition>& currency, float factor);
    void Divide(float divisor) { Multiply(1 / divisor); }

    CurrencyBundlePart GetPart(const Ref<CurrencyDefinition>& currency) const;
    std::int32_t AmountOf(const Ref<CurrencyDefinition>& currency) const { return GetPart(currency).Amount; }
    bool HasPart(const Ref<CurrencyDefinition>& currency) const;
    bool HasAsMuchOrMoreThan(const CurrencyBundle& other) const;
    CurrencyBundle CalculateShortfall(const CurrencyBundle& other) const;  // what is missing to pay the other
    bool HasSameContents(const CurrencyBundle& other) const;
    bool IsEmptyOrZero() const;
    void ClearEmptyParts();
    void ClearNegativeParts();

    friend CurrencyBundle operator+(CurrencyBundle a, const CurrencyBundle& b) { return a.Add(b), a; }
    friend CurrencyBundle operator-(CurrencyBundle a, const CurrencyBundle& b) { return a.Subtract(b), a; }
    friend CurrencyBundle operator+(CurrencyBundle a, const CurrencyBundlePart& part) { return a.Add(part), a; }
    friend CurrencyBundle operator-(CurrencyBundle a, const CurrencyBundlePart& part) { return a.Subtract(part), a; }
    friend CurrencyBundle operator*(CurrencyBundle a, float factor) { return a.Multiply(factor), a; }
    friend CurrencyBundle operator/(CurrencyBundle a, float divisor) { return a.Divide(divisor), a; }

    // For balances that count up or down on a screen: each amount moves by 1 at least, until it is there.
    static CurrencyBundle Lerp(const CurrencyBundle& from, const CurrencyBundle& to, float t);

    std::string ToString(bool emptyIsFree = false) const;

    // Documents leave out what is 0, and may list a currency twice.
    void BeforeWrite() const;
    void AfterRead();
    FIELDS(CurrencyBundle, _contents)

private:
    std::int32_t& EntryOf(const Ref<CurrencyDefinition>& currency);
    std::vector<CurrencyBundlePart> _activeContents;  // one for each currency
    mutable std::vector<CurrencyBundlePart> _contents;
};
DESCRIBED_IN_SOURCE(CurrencyBundle);

struct CurrencyBundleBeforeAfter {
    CurrencyBundle Before, After;

    bool Changed() const { return !Before.HasSameContents(After); }
    CurrencyBundle Delta() const { return After - Before; }
    FIELDS(CurrencyBundleBeforeAfter, Before, After)
};

class CurrencyBundleUtility {
public:
    static CurrencyBundle ToCurrencyBundle(const auto& parts) {
        CurrencyBundle bundle;
        for (const CurrencyBundlePart& part : parts) bundle.Add(part);
        return bundle;
    }
};

// A contract that refills the wallet.
struct CurrencyContractData {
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

    CurrencyBundlePart CreatePart(std::int32_t amount) { return {this, amount}; }
    CurrencyBundle CreateBundle(std::int32_t amount) { return CreatePart(amount).AsBundle(); }
    std::string FormatAmount(std::int32_t amount) const;  // "1,234x [cash]"

    void AfterRead() { ContractData.ContractBlueprint.SourceId = "CurrencyContract_" + GetId(); }
    FIELDS_OF_DERIVED(CurrencyDefinition, GameDatabaseElement, NamePlural, NameSingular, InsufficientFundsMessage,
                      TextIcon, CanEarnViaContract, ContractData)
};

class CurrencyTypes : public EnumLike<CurrencyDefinition> {
public:
    Ref<CurrencyDefinition> RacePasses, ContractTokens, Cash, Credits;
    FIELDS_OF_DERIVED(CurrencyTypes, EnumLike<CurrencyDefinition>, RacePasses, ContractTokens, Cash, Credits)
};
