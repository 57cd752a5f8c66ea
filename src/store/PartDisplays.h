// The cards of what is fitted to a car: body parts, wheels, tyres and upgrades.
#pragma once
#include "gamedata/items/ModDefinition.h"
#include "gamedata/items/TireDefinition.h"
#include "gamedata/items/UpgradeDefinition.h"
#include "gamedata/items/WheelDefinition.h"
#include "store/CarItemDisplay.h"
#include "store/ItemIcon.h"

// Four cards on the same plan: a typed Setup takes the definition to show and a resolver for
// queries about it, and the card keeps its labels and an ItemIcon as private fields. The icon
// holds its texture from Show until Release or until another picture is shown.
class ModDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<ModDefinition>& modDefinition, const IItemDisplayQueryResolver& queryResolver);
    // Clears the image if a picture is held and lets go of the texture, while the labels stay as
    // they are. Only another _icon.Show with a picture brings one back.
    void ReleaseIcon() { _icon.Release(); }
    FIELDS_OF_DERIVED(ModDisplay, CarItemDisplay, _companyName, _itemName, _slotName, _icon)

private:
    Ref<Label> _companyName, _itemName, _slotName;
    // An item without a picture leaves the image and its proportions untouched, so a card that is
    // used again keeps what it showed before.
    ItemIcon _icon;
};

class WheelsDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<WheelDefinition>& wheelDefinition, const IItemDisplayQueryResolver& queryResolver);
    FIELDS_OF_DERIVED(WheelsDisplay, CarItemDisplay, _companyName, _itemName, _icon, _spinner)

private:
    Ref<Label> _companyName, _itemName;
    ItemIcon _icon;
    Ref<SceneObject> _spinner;
};

class TireDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<TireDefinition>& tireDefinition, const IItemDisplayQueryResolver& queryResolver);
    FIELDS_OF_DERIVED(TireDisplay, CarItemDisplay, _companyName, _itemName, _icon)

private:
    Ref<Label> _companyName, _itemName;
    ItemIcon _icon;
};

class UpgradeDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<UpgradeDefinition>& upgradeDefinition, const IItemDisplayQueryResolver& queryResolver);
    FIELDS_OF_DERIVED(UpgradeDisplay, CarItemDisplay, _name, _flavourText, _grantedPr, _additionalEffectRoot,
                      _additionalEffect, _icon, _moreSmoke, _backfire, _rollCage, _turbo)

private:
    std::string EffectsOf(const UpgradeDefinition& upgrade) const;
    Ref<Label> _name, _flavourText, _grantedPr;
    Ref<SceneObject> _additionalEffectRoot;
    Ref<Label> _additionalEffect;
    ItemIcon _icon;
    Ref<LocalizedString> _moreSmoke, _backfire, _rollCage, _turbo;
};
