/*
 * Describes a tyre by its maker, name, icon and two textures. The fields are private, get their
 * values through the field list and are handed out by const reference. The name and the company
 * can also be taken from the asset's file name.
 */
#pragma once
#include "gamedata/items/CompanyDefinition.h"
#include "gamedata/items/EarnableDefinition.h"

class Texture;

class TireDefinition : public CarEarnableDefinition {
public:
    const Ref<CompanyDefinition>& Company() const { return _company; }
    const OptionalLocalizedString& Name() const { return _name; }
    const AssetReference<Texture>& Icon() const { return _icon; }
    const AssetReference<Texture>& TireTexture() const { return _tireTexture; }
    // Normals, metalness, shadow in corners and smoothness.
    const AssetReference<Texture>& TireNmaoTexture() const { return _tireNmaoTexture; }
    void SetNameFromFileName() { _name.SetNonLocalized(ItemFileName::NameIn(AssetName())); }
    // A file name that yields no company leaves the present one in place, where a plain assignment
    // would clear it.
    void TrySetCompanyFromFileName() {
        if (const auto company = ItemFileName::CompanyIn(AssetName())) _company = company;
    }

    FIELDS_OF_DERIVED(TireDefinition, CarEarnableDefinition, _company, _name, _icon, _tireTexture, _tireNmaoTexture)

private:
    Ref<CompanyDefinition> _company;
    OptionalLocalizedString _name;
    AssetReference<Texture> _icon, _tireTexture, _tireNmaoTexture;
};
