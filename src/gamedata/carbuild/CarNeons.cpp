/*
 * Compares neons in three pairs of a definition and its value, so that callers can ask about one
 * aspect alone. Definitions must be equal, while colours and intensity may differ by the small
 * tolerance of ComparisonUtility.
 */
#include "gamedata/carbuild/CarNeons.h"

#include "foundation/ComparisonUtility.h"

bool CarNeons::IsLayoutSame(const CarNeons& other) const {
    return NeonLayoutDefinition == other.NeonLayoutDefinition &&
           ComparisonUtility::IsApproxSame(PrimaryColor, other.PrimaryColor);
}
bool CarNeons::IsPulseStyleSame(const CarNeons& other) const {
    return NeonPulseStyleDefinition == other.NeonPulseStyleDefinition &&
           ComparisonUtility::IsApproxSame(PulseIntensity, other.PulseIntensity);
}
bool CarNeons::IsDualColorStyleSame(const CarNeons& other) const {
    return NeonDualColorStyleDefinition == other.NeonDualColorStyleDefinition &&
           ComparisonUtility::IsApproxSame(SecondaryColor, other.SecondaryColor);
}
