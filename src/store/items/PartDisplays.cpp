/*
 * Fills the cards of mods, wheels, tires and upgrades from their definitions. Each Setup adds its
 * own texts, icon and marks to what SetupCarItemDisplay does in the base. A card can be set up
 * again for another definition, as ItemDisplayTemplateSet::RefreshUi does, so what one Setup
 * leaves untouched carries over from the last.
 */
#include "store/PartDisplays.h"

#include "foundation/TextFormat.h"
#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(ModDisplay);
REGISTER_TYPE(WheelsDisplay);
REGISTER_TYPE(TireDisplay);
REGISTER_TYPE(UpgradeDisplay);

namespace {

// A part without a company leaves the label as it is.
void ShowMaker(const Ref<Label>& label, const Ref<CompanyDefinition>& company) {
    if (company) ItemMarks::ShowText(label, company->Name.ToString());
}

}  // namespace

void ModDisplay::Setup(const Ref<ModDefinition>& modDefinition, const IItemDisplayQueryResolver& queryResolver) {
    ReleaseIcon();
    SetupCarItemDisplay(modDefinition, queryResolver);
    ShowMaker(_companyName, modDefinition->Company());
    ItemMarks::ShowText(_itemName, modDefinition->Name().ToString());
    // The slot's label, too, is only written where the mod has a primary slot.
    if (const auto& slot = modDefinition->PrimarySlot()) ItemMarks::ShowText(_slotName, TextOf(slot->Name));
    _icon.Show(modDefinition->Icon());
}

void WheelsDisplay::Setup(const Ref<WheelDefinition>& wheelDefinition, const IItemDisplayQueryResolver& queryResolver) {
    SetupCarItemDisplay(wheelDefinition, queryResolver);
    ShowMaker(_companyName, wheelDefinition->Company());
    ItemMarks::ShowText(_itemName, wheelDefinition->Name().ToString());
    _icon.Show(wheelDefinition->Icon());
    // Set for both answers, so that a card used again loses the mark of an earlier spinner.
    ItemMarks::Show(_spinner, wheelDefinition->IsSpinner());
}

void TireDisplay::Setup(const Ref<TireDefinition>& tireDefinition, const IItemDisplayQueryResolver& queryResolver) {
    SetupCarItemDisplay(tireDefinition, queryResolver);
    ShowMaker(_companyName, tireDefinition->Company());
    ItemMarks::ShowText(_itemName, tireDefinition->Name().ToString());
    _icon.Show(tireDefinition->Icon());
}

void UpgradeDisplay::Setup(const Ref<UpgradeDefinition>& upgradeDefinition,
                           const IItemDisplayQueryResolver& queryResolver) {
    if (_name) TextLocalizerUtility::Localize(*_name, upgradeDefinition->Name());
    if (_flavourText) TextLocalizerUtility::Localize(*_flavourText, upgradeDefinition->FlavourText());
    // A granted rank of 12 reads "+12 PR".
    ItemMarks::ShowText(_grantedPr, FormatText("+{0} PR", upgradeDefinition->GrantedPerformanceRank()));
    const auto effects = upgradeDefinition->EnabledNonGameplayEffects();
    // The root follows the flags themselves, while the text follows the list in EffectsOf.
    ItemMarks::Show(_additionalEffectRoot, effects != UpgradeNonGameplayEffect::None);
    ItemMarks::ShowText(_additionalEffect, EffectsOf(*upgradeDefinition));
    _icon.Show(upgradeDefinition->Icon);
    SetupCarItemDisplay(upgradeDefinition, queryResolver);
}

std::string UpgradeDisplay::EffectsOf(const UpgradeDefinition& upgrade) const {
    using enum UpgradeNonGameplayEffect;
    std::string effects;
    // The list fixes the order of the texts, however the flags are numbered: MoreSmoke and Turbo
    // give the smoke's text, a comma and the turbo's. A new effect needs a pair here, or Setup
    // shows the root without a text for it.
    for (const auto& [effect, text] : {std::pair{MoreSmoke, _moreSmoke}, std::pair{Backfire, _backfire},
                                       std::pair{RollCage, _rollCage}, std::pair{Turbo, _turbo}}) {
        // The effects are flags in one value, so each is masked out by itself and several can hold
        // at once.
        if ((upgrade.EnabledNonGameplayEffects() & effect) == None) continue;
        if (!effects.empty()) effects += ", ";
        effects += TextOf(text);
    }
    return effects;
}
