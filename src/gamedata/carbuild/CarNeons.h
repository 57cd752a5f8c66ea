/*
 * Holds a car's neons as three definitions, each followed by the colour or strength that belongs
 * to it, and compares them pair by pair. Stock builds fill the fields by position, so their order
 * must stay in step with CarBuild::Stock.
 */
#pragma once
#include "foundation/ColorHsv.h"
#include "gamedata/items/NeonDefinitions.h"

struct CarNeons {
    Ref<::NeonLayoutDefinition> NeonLayoutDefinition;
    ColorHsv PrimaryColor;
    Ref<::NeonPulseStyleDefinition> NeonPulseStyleDefinition;
    float PulseIntensity = 0;
    Ref<::NeonDualColorStyleDefinition> NeonDualColorStyleDefinition;
    ColorHsv SecondaryColor;

    bool IsLayoutSame(const CarNeons& other) const;
    bool IsPulseStyleSame(const CarNeons& other) const;
    bool IsDualColorStyleSame(const CarNeons& other) const;
    bool IsSameAs(const CarNeons& other) const {
        return IsLayoutSame(other) && IsPulseStyleSame(other) && IsDualColorStyleSame(other);
    }
    FIELDS(CarNeons, NeonLayoutDefinition, PrimaryColor, NeonPulseStyleDefinition, PulseIntensity,
           NeonDualColorStyleDefinition, SecondaryColor)
};
