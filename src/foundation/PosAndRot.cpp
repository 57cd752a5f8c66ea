/*
 * Blends two poses, the position along a line and the rotation along an arc.
 */
#include "foundation/PosAndRot.h"

#include <algorithm>

PosAndRot PosAndRot::Lerp(const PosAndRot& a, const PosAndRot& b, float t) {
    // glm::slerp may negate b for the shorter way, so its end need not equal b.
    if (t >= 1) return b;
    t = std::max(t, 0.0f);
    return {glm::mix(a.Position, b.Position, t), glm::slerp(a.Rotation, b.Rotation, t)};
}
