/*
 * Holds a car's camber and suspension, which are the same only if both definitions are;
 * CarBuild::Stock fills them by position.
 */
#pragma once
#include "gamedata/items/StanceDefinitions.h"

struct CarStance {
    Ref<::CamberDefinition> CamberDefinition;
    Ref<::SuspensionDefinition> SuspensionDefinition;

    bool IsSameAs(const CarStance& other) const {
        return CamberDefinition == other.CamberDefinition && SuspensionDefinition == other.SuspensionDefinition;
    }
    FIELDS(CarStance, CamberDefinition, SuspensionDefinition)
};
