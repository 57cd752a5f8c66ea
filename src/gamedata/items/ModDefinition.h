// A body part. It is fitted in its primary slot and blocks further ones.
#pragma once
#include "gamedata/currency/Currency.h"
#include "gamedata/items/CompanyDefinition.h"
#include "gamedata/items/EarnableDefinition.h"
#include "gamedata/items/SlotDefinition.h"

class Template;
class Texture;

// How far the wheels come out from under the car with it, in metres.
struct CarStanceOffset {
    // Both default to zero, so a part whose data give no offsets does not move the wheels.
    float FrontInsetOutset = 0, RearInsetOutset = 0;
    FIELDS(CarStanceOffset, FrontInsetOutset, RearInsetOutset)
};
// How far the light of the neons moves outwards.
struct CarGroundQuadOffset {
    float FrontOffset = 0, RearOffset = 0, SideOffset = 0;
    FIELDS(CarGroundQuadOffset, FrontOffset, RearOffset, SideOffset)
};

// The data fields are private and reach the outside by const reference. Beyond reading, they
// change through the file name helpers and SetPrimarySlot.
class ModDefinition : public CarEarnableDefinition {
public:
    const Ref<CompanyDefinition>& Company() const { return _company; }
    const OptionalLocalizedString& Name() const { return _name; }
    const AssetReference<Texture>& Icon() const { return _iconReference; }
    const AssetReference<Template>& ModTemplate() const { return _modTemplate; }
    const Ref<SlotDefinition>& PrimarySlot() const { return _primarySlot; }
    const std::vector<Ref<SlotDefinition>>& AdditionalSlots() const { return _additionalSlots; }
    const std::vector<Ref<SlotDefinition>>& AllOccupiedSlots() const { return _allOccupiedSlots; }
    const CarStanceOffset& StanceOffset() const { return _stanceOffset; }
    const CarGroundQuadOffset& GroundQuadOffset() const { return _groundQuadOffset; }
    const CurrencyBundle& InstallationCost() const { return _installationCost; }

    // The asset's own file name supplies the text, which is set as non-localized.
    void SetNameFromFileName() { _name.SetNonLocalized(ItemFileName::NameIn(AssetName())); }
    // The company changes only when the file name yields one. Otherwise the reference that the
    // asset already had stays.
    void TrySetCompanyFromFileName() {
        if (const auto company = ItemFileName::CompanyIn(AssetName())) _company = company;
    }

    void SetPrimarySlot(Ref<SlotDefinition> slot);
    // Reading fills the fields directly and so goes past the setter. Handing the primary slot back
    // to it lets the setter do its work for a loaded part too. The slot travels by value, so the
    // argument stays intact even while the member it came from is being assigned.
    void AfterRead() { SetPrimarySlot(_primarySlot); }
    FIELDS_OF_DERIVED(ModDefinition, CarEarnableDefinition, _company, _name, _iconReference, _modTemplate, _primarySlot,
                      _additionalSlots, _stanceOffset, _groundQuadOffset, _installationCost)

private:
    Ref<CompanyDefinition> _company;
    OptionalLocalizedString _name;
    AssetReference<Texture> _iconReference;
    AssetReference<Template> _modTemplate;
    Ref<SlotDefinition> _primarySlot;
    std::vector<Ref<SlotDefinition>> _additionalSlots;
    // This list stands outside FIELDS_OF_DERIVED, so it is neither read nor written with the other
    // fields. Do not expect it in the data, and do not take it as filled straight after the fields
    // have been read.
    std::vector<Ref<SlotDefinition>> _allOccupiedSlots;
    CarStanceOffset _stanceOffset;
    CarGroundQuadOffset _groundQuadOffset;
    CurrencyBundle _installationCost;
};
