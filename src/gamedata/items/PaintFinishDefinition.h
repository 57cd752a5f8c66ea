// How paint shines, for the body or for wheels.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/EnumLike.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/items/EarnableDefinition.h"

class Texture;

// A finish either brings fixed values for its shine or, with Custom set, leaves them to the
// player.
class PaintFinishDefinition : public CarEarnableDefinition {
public:
    Ref<LocalizedString> ApplicationType, Name;
    AssetReference<Texture> Icon;
    bool Custom = false;  // the player sets the values
    float Metalness = 0, Smoothness = 0, Pearlescence = 0;

    // A custom finish qualifies even while its own Pearlescence is 0, because the player can
    // choose the value. A fixed finish needs more than 0: 0.2 gives true, 0 gives false.
    bool SupportsPearlescence() const { return Custom || Pearlescence > 0; }
    FIELDS_OF_DERIVED(PaintFinishDefinition, CarEarnableDefinition, ApplicationType, Name, Icon, Custom, Metalness,
                      Smoothness, Pearlescence)
};

// Each finish is followed by the price of applying it. A further finish needs both fields, both
// names in the field list and a row in GetApplyCost, or else it costs nothing.
class BodyPaintFinishTypes : public EnumLike<PaintFinishDefinition> {
public:
    Ref<PaintFinishDefinition> Solid;
    CurrencyBundle SolidApplyCost;
    Ref<PaintFinishDefinition> Metallic;
    CurrencyBundle MetallicApplyCost;
    Ref<PaintFinishDefinition> Chrome;
    CurrencyBundle ChromeApplyCost;
    Ref<PaintFinishDefinition> Pearlescent;
    CurrencyBundle PearlescentApplyCost;
    Ref<PaintFinishDefinition> Matte;
    CurrencyBundle MatteApplyCost;
    Ref<PaintFinishDefinition> Custom;
    CurrencyBundle CustomApplyCost;

    const Ref<PaintFinishDefinition>& Default() const { return Solid; }
    // The match is against the members and not the finish's values: one that has its Custom flag
    // set but is not the Custom member gets no price.
    CurrencyBundle GetApplyCost(const Ref<PaintFinishDefinition>& finish) const;  // nothing for other finishes
    FIELDS_OF_DERIVED(BodyPaintFinishTypes, EnumLike<PaintFinishDefinition>, Solid, SolidApplyCost, Metallic,
                      MetallicApplyCost, Chrome, ChromeApplyCost, Pearlescent, PearlescentApplyCost, Matte,
                      MatteApplyCost, Custom, CustomApplyCost)
};

// The same six kinds as for the body, but without prices of their own.
class WheelPaintFinishTypes : public EnumLike<PaintFinishDefinition> {
public:
    Ref<PaintFinishDefinition> Solid, Metallic, Chrome, Pearlescent, Matte, Custom;

    // Wheels fall back on Metallic, where bodies fall back on Solid, so the two defaults are not
    // interchangeable.
    const Ref<PaintFinishDefinition>& Default() const { return Metallic; }
    FIELDS_OF_DERIVED(WheelPaintFinishTypes, EnumLike<PaintFinishDefinition>, Solid, Metallic, Chrome, Pearlescent,
                      Matte, Custom)
};
