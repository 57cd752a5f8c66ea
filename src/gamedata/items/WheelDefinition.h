// A rim, with the colours and the size that it leaves the factory in. Sizes, offsets and speeds run from -1 to 1.
#pragma once
#include "gamedata/items/CompanyDefinition.h"
#include "gamedata/items/EarnableDefinition.h"

class Template;
class Texture;

class WheelDefinition : public CarEarnableDefinition {
public:
    const Ref<CompanyDefinition>& Company() const { return _company; }
    const OptionalLocalizedString& Name() const { return _name; }
    const AssetReference<Texture>& Icon() const { return _icon; }
    const Colour& StockRimColor() const { return _stockRimColor; }
    const Colour& StockSpokeColor() const { return _stockSpokeColor; }
    const Colour& StockCaliperColor() const { return _stockCaliperColor; }
    // Zero is the middle of the range and not a rim without size.
    float StockRimSize() const { return _stockRimSize; }
    float StockRimOffset() const { return _stockRimOffset; }
    bool IsSpinner() const { return _isSpinner; }  // turns on by itself
    // Has a value for wheels that are no spinners too, so ask IsSpinner first.
    float StockSpinnerSpeed() const { return _stockSpinnerSpeed; }
    const AssetReference<Template>& WheelTemplate() const { return _wheelTemplate; }
    // Takes the name from the asset's file name and stores it as non-localized text.
    void SetNameFromFileName() { _name.SetNonLocalized(ItemFileName::NameIn(AssetName())); }
    // The test keeps the company that is already set when the file name yields none.
    void TrySetCompanyFromFileName() {
        if (const auto company = ItemFileName::CompanyIn(AssetName())) _company = company;
    }

    // The stock values are listed here and thus come from the wheel's data. The initialisers below
    // count only where the data leave a field out.
    FIELDS_OF_DERIVED(WheelDefinition, CarEarnableDefinition, _company, _name, _icon, _stockRimColor, _stockSpokeColor,
                      _stockCaliperColor, _stockRimSize, _stockRimOffset, _isSpinner, _stockSpinnerSpeed,
                      _wheelTemplate)

private:
    Ref<CompanyDefinition> _company;
    OptionalLocalizedString _name;
    AssetReference<Texture> _icon;
    Colour _stockRimColor, _stockSpokeColor, _stockCaliperColor;
    // With -1 to 1 as the range, these defaults give a rim of middling size and offset.
    float _stockRimSize = 0, _stockRimOffset = 0;
    bool _isSpinner = false;
    // Differs from zero, unlike its neighbours, so that a spinner without a speed in its data
    // still turns. The value is half of the largest one.
    float _stockSpinnerSpeed = 0.5f;
    AssetReference<Template> _wheelTemplate;
};
