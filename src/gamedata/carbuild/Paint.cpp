/*
 * Compares paints by finish, colour and material numbers. The numbers count for finishes that are
 * not custom too, so leftover values there make two paints differ.
 */
#include "gamedata/carbuild/Paint.h"

#include "foundation/ComparisonUtility.h"
#include "foundation/MathUtility.h"

bool Paint::IsSameAs(const Paint& other) const {
    return PaintFinishDefinition == other.PaintFinishDefinition &&
           ComparisonUtility::IsApproxSame(Color, other.Color) &&
           MathUtility::IsRelativelySame(Metalness, other.Metalness) &&
           MathUtility::IsRelativelySame(Smoothness, other.Smoothness) &&
           MathUtility::IsRelativelySame(Pearlescence, other.Pearlescence) &&
           MathUtility::IsRelativelySame(PearlescenceColorShift, other.PearlescenceColorShift);
}
