// What a contract is called: after the most important thing that it brings.
#pragma once
#include "engine/assets/DataAsset.h"
#include "foundation/LocalizedString.h"
#include "gamedata/contracts/Reward.h"

// Holds the localized texts for naming contracts and turns a list of rewards into a title with a
// subtitle. For is the way in; Named, ForItem and TakesNameOf are its steps and change nothing in
// the asset.
class ContractTitles final : public DataAsset {
public:
    struct Texts {
        std::string Title, SubTitle;
    };
    Texts For(const RewardList& rewards, bool isCurrencyContract) const;
    FIELDS(ContractTitles, _contractTitleFormatted, _contractTypeCurrency, _contractTypeRegular, _contractTypeKey,
           _camberContractTitle, _decalPackContractTitle, _neonDualColorStyleContractTitle, _neonLayoutContractTitle,
           _neonPulseStyleContractTitle, _paintFinishContractTitle, _suspensionContractTitle, _upgradeContractTitle,
           _wheelContractTitle, _tireContractTitle)

private:
    using Text = Ref<LocalizedString>;
    Texts Named(std::string title, const Text& kind) const;
    // Empty if the item is of none of the types in the chain.
    std::optional<Texts> ForItem(const CarEarnableDefinition& item) const;
    // Fills texts and yields true only if the item is an Item; otherwise texts stays as it was.
    template<class Item>
    bool TakesNameOf(const CarEarnableDefinition& item, const Text& kind, std::optional<Texts>& texts) const;

    // The first is the format of the subtitle, and the other texts here and below are what can be
    // put into it.
    Text _contractTitleFormatted, _contractTypeCurrency, _contractTypeRegular, _contractTypeKey;
    Text _camberContractTitle, _decalPackContractTitle, _neonDualColorStyleContractTitle, _neonLayoutContractTitle,
        _neonPulseStyleContractTitle, _paintFinishContractTitle, _suspensionContractTitle, _upgradeContractTitle,
        _wheelContractTitle, _tireContractTitle;
};
