// How the wheels lean and how low the car sits.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/EnumLike.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/items/EarnableDefinition.h"

class Texture;

class CamberDefinition : public CarEarnableDefinition {
public:
    Ref<LocalizedString> Name;
    AssetReference<Texture> Icon;
    CurrencyBundle InstallationCost;
    float CamberAngle = 0;  // degrees
    FIELDS_OF_DERIVED(CamberDefinition, CarEarnableDefinition, Name, Icon, InstallationCost, CamberAngle)
};

// The members only refer to definitions, and the angle itself is in each definition's CamberAngle.
// Nothing here ties a member's name to the sign or size of that angle, so the data must keep them
// in step.
class CamberTypes : public EnumLike<CamberDefinition> {
public:
    Ref<CamberDefinition> Stock, SmallPositive, LargePositive, SmallNegative, LargeNegative;
    FIELDS_OF_DERIVED(CamberTypes, EnumLike<CamberDefinition>, Stock, SmallPositive, LargePositive, SmallNegative,
                      LargeNegative)
};

// Unlike CamberDefinition, this holds no measure of its own. How low the car sits has to come from
// elsewhere, for example by telling which member of SuspensionTypes the definition is.
class SuspensionDefinition : public CarEarnableDefinition {
public:
    Ref<LocalizedString> Name;
    AssetReference<Texture> Icon;
    CurrencyBundle InstallationCost;
    FIELDS_OF_DERIVED(SuspensionDefinition, CarEarnableDefinition, Name, Icon, InstallationCost)
};

// A further height needs a member and its name in the field list.
class SuspensionTypes : public EnumLike<SuspensionDefinition> {
public:
    Ref<SuspensionDefinition> Stock, Lowered, Slammed;
    FIELDS_OF_DERIVED(SuspensionTypes, EnumLike<SuspensionDefinition>, Stock, Lowered, Slammed)
};
