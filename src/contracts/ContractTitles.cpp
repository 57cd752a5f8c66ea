/*
 * Works out the title and subtitle of a contract from its rewards. For takes one of two paths: a
 * currency contract is named after its first currency reward, any other after its most important
 * reward. On the second path a car item goes through ForItem, which tries one item type after the
 * other with TakesNameOf, then a district key is tried, and the regular text is left for the rest.
 * Named builds the result on each path, so subtitles share one format.
 */
#include "contracts/ContractTitles.h"

#include "foundation/TextFormat.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/items/DecalDefinition.h"
#include "gamedata/items/ModDefinition.h"
#include "gamedata/items/NeonDefinitions.h"
#include "gamedata/items/PaintFinishDefinition.h"
#include "gamedata/items/StanceDefinitions.h"
#include "gamedata/items/TireDefinition.h"
#include "gamedata/items/UpgradeDefinition.h"
#include "gamedata/items/WheelDefinition.h"
#include "model/RewardUtility.h"

REGISTER_TYPE(ContractTitles);

// Only the kind goes through the format text; the title is passed on as it is and may be empty.
ContractTitles::Texts ContractTitles::Named(std::string title, const Text& kind) const {
    return {std::move(title), FormatText(TextOf(_contractTitleFormatted), kind)};
}

ContractTitles::Texts ContractTitles::For(const RewardList& rewards, bool isCurrencyContract) const {
    if (isCurrencyContract) {
        // The title starts empty, so that the check after the loop can tell whether a currency
        // name was found.
        auto texts = Named({}, _contractTypeCurrency);
        for (const auto& reward : rewards) {
            const auto* money = dynamic_cast<const CurrencyReward*>(reward.get());
            // Other rewards are skipped. The first currency reward ends the search, and of its
            // bundle only the first part counts, even if that has no plural name.
            if (!money) continue;
            for (const auto& part : money->CurrencyBundle) {
                if (part.CurrencyDefinition->NamePlural) texts.Title = TextOf(part.CurrencyDefinition->NamePlural);
                break;
            }
            break;
        }
        if (texts.Title.empty()) texts.Title = texts.SubTitle;
        return texts;
    }
    const auto important = RewardUtility::GetMostImportantReward(rewards);
    // An item that ForItem does not know falls through to the regular title. A null reward fails
    // both casts and ends there too.
    if (const auto* item = dynamic_cast<const CarItemReward*>(important.get()); item && item->ItemDefinition)
        if (const auto texts = ForItem(*item->ItemDefinition)) return *texts;
    if (const auto* key = dynamic_cast<const DistrictKeyReward*>(important.get()); key && key->DistrictDefinition)
        return Named(key->DistrictDefinition->Name.ToString(), _contractTypeKey);
    return Named(TextOf(_contractTypeRegular), _contractTypeRegular);
}

template<class Item>
bool ContractTitles::TakesNameOf(const CarEarnableDefinition& item, const Text& kind,
                                 std::optional<Texts>& texts) const {
    const auto* named = dynamic_cast<const Item*>(&item);
    if (!named) return false;
    // Some item types have Name as a method and others as a field; the compiler picks the branch
    // that fits.
    if constexpr (requires { named->Name(); })
        texts = Named(FormatText("{0}", named->Name()), kind);
    else
        texts = Named(FormatText("{0}", named->Name), kind);
    return true;
}

std::optional<ContractTitles::Texts> ContractTitles::ForItem(const CarEarnableDefinition& item) const {
    std::optional<Texts> texts;
    // Both casts are made ahead because the chain needs their kind text before TakesNameOf has
    // checked the type. For other items they are null, hence the guards.
    const auto* mod = dynamic_cast<const ModDefinition*>(&item);
    const auto* paint = dynamic_cast<const PaintFinishDefinition*>(&item);  // bodies and wheels have the same ones
    // The chain stops at the first type that matches. If none does, texts stays empty and For goes
    // on without it.
    TakesNameOf<CamberDefinition>(item, _camberContractTitle, texts) ||
        TakesNameOf<ModDefinition>(item, mod && mod->PrimarySlot() ? mod->PrimarySlot()->Name : Text(), texts) ||
        TakesNameOf<DecalPackDefinition>(item, _decalPackContractTitle, texts) ||
        TakesNameOf<NeonDualColorStyleDefinition>(item, _neonDualColorStyleContractTitle, texts) ||
        TakesNameOf<NeonLayoutDefinition>(item, _neonLayoutContractTitle, texts) ||
        TakesNameOf<NeonPulseStyleDefinition>(item, _neonPulseStyleContractTitle, texts) ||
        TakesNameOf<PaintFinishDefinition>(
            item, paint && paint->ApplicationType ? paint->ApplicationType : _paintFinishContractTitle, texts) ||
        TakesNameOf<SuspensionDefinition>(item, _suspensionContractTitle, texts) ||
        TakesNameOf<UpgradeDefinition>(item, _upgradeContractTitle, texts) ||
        TakesNameOf<WheelDefinition>(item, _wheelContractTitle, texts) ||
        TakesNameOf<TireDefinition>(item, _tireContractTitle, texts);
    return texts;
}
