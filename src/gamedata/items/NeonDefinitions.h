// Light below the car: where it shines, how it pulses, how two colours mix.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/items/EarnableDefinition.h"

class Texture;

// The surfaces under a car on which neons glow.
enum class CarGroundQuadPosition { Other, Front, Rear, Sides };
// A new position needs its name here and its own comparison in AreNeonsEnabledForPosition, which
// otherwise answers false for it.
ENUM_NAMES(CarGroundQuadPosition, Other, Front, Rear, Sides)

class NeonLayoutDefinition : public CarEarnableDefinition {
public:
    Ref<LocalizedString> Name;
    AssetReference<Texture> Icon;
    CurrencyBundle InstallationCost;
    // The flags are independent, and Sides covers both flanks with one value. With Front and Sides
    // set, AreAnyNeonsEnabled is true while the position Rear still gives false.
    bool Front = false, Rear = false, Sides = false;

    bool AreAnyNeonsEnabled() const { return Front || Rear || Sides; }
    // Each position is paired with its own flag. Other matches none of the comparisons, so it
    // gives false even when all three flags are set.
    bool AreNeonsEnabledForPosition(CarGroundQuadPosition position) const {
        return (position == CarGroundQuadPosition::Front && Front) ||
               (position == CarGroundQuadPosition::Rear && Rear) || (position == CarGroundQuadPosition::Sides && Sides);
    }
    FIELDS_OF_DERIVED(NeonLayoutDefinition, CarEarnableDefinition, Name, Icon, InstallationCost, Front, Rear, Sides)
};

// No flag says whether the light pulses: the Mask decides. Code that handles a style must
// therefore expect an empty Mask as a normal case.
class NeonPulseStyleDefinition : public CarEarnableDefinition {
public:
    Ref<LocalizedString> Name;
    AssetReference<Texture> Icon, PulseIcon;
    CurrencyBundle InstallationCost;
    AssetReference<Texture> Mask;  // none: steady light
    float MinimumIntensity = 0;
    Vec2 PanSpeed{0};
    FIELDS_OF_DERIVED(NeonPulseStyleDefinition, CarEarnableDefinition, Name, Icon, PulseIcon, InstallationCost, Mask,
                      MinimumIntensity, PanSpeed)
};

// As with the pulse styles, the Mask is the switch. A style without one is valid and stands for a
// single colour.
class NeonDualColorStyleDefinition : public CarEarnableDefinition {
public:
    Ref<LocalizedString> Name;
    AssetReference<Texture> Icon;
    CurrencyBundle InstallationCost;
    AssetReference<Texture> Mask;  // none: one colour
    Vec2 PanSeed{0};
    FIELDS_OF_DERIVED(NeonDualColorStyleDefinition, CarEarnableDefinition, Name, Icon, InstallationCost, Mask, PanSeed)
};
