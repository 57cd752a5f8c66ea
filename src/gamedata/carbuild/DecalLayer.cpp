/*
 * Compares two layers by all that shapes their look, leaving out LayerId. Definition, surfaces,
 * categories and flags must match exactly; colour and placement may differ by a small tolerance.
 */
#include "gamedata/carbuild/DecalLayer.h"

#include "foundation/ComparisonUtility.h"

bool DecalLayer::IsApproxSameStyle(const DecalLayer& other) const {
    using Compare = ComparisonUtility;
    return DecalDefinition == other.DecalDefinition && Surfaces == other.Surfaces && Categories == other.Categories &&
           Compare::IsApproxSame(Color, other.Color) && Compare::IsApproxSame(Position, other.Position) &&
           Compare::IsApproxSame(Rotation, other.Rotation) && Compare::IsApproxSame(Scale, other.Scale) &&
           Mirror == other.Mirror && CutThrough == other.CutThrough && Erase == other.Erase && Invert == other.Invert;
}
