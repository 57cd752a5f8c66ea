/*
 * Finds a crossing by comparing the sides of the gate on which a movement starts and ends; only
 * the end is then measured against its width and height.
 */
#include "foundation/VectorUtility.h"

CrossOverType VectorUtility::DetectCrossOver(Vec3 startPosition, Vec3 endPosition, Vec3 crossOverPoint,
                                             Vec3 crossOverTangent, float crossOverWidth) {
    constexpr float reachUpAndDown = 8;
    const Vec3 tangent = Normalised(ZeroY(crossOverTangent)), gate = ZeroY(crossOverPoint);
    // A point on the gate's line counts as ahead, and so does its very centre, where the zero
    // direction gives 0.
    const auto isAhead = [&](Vec3 position) { return glm::dot(tangent, DirectionTo(gate, ZeroY(position))) >= 0; };
    const bool endsAhead = isAhead(endPosition);
    if (isAhead(startPosition) == endsAhead) return CrossOverType::None;
    if (!(DistanceTo(gate, ZeroY(endPosition)) < crossOverWidth * 0.5f)) return CrossOverType::None;
    if (!(std::abs(endPosition.y - crossOverPoint.y) < reachUpAndDown)) return CrossOverType::None;
    return endsAhead ? CrossOverType::Forward : CrossOverType::Backward;
}
