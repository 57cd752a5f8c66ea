// Vectors on the ground and in the air.
#pragma once
#include "engine/math/Math.h"
#include "foundation/MathUtility.h"

enum class CrossOverType { None, Forward, Backward };

class VectorUtility {
public:
    static Vec2 SwizzleXZ(Vec3 v) { return {v.x, v.z}; }
    static Vec3 ZeroY(Vec3 v) { return {v.x, 0, v.z}; }
    static Vec2 ZeroY(Vec2 v) { return {v.x, 0}; }
    static Vec3 WithY(Vec3 v, float y) { return {v.x, y, v.z}; }
    static Vec2 WithY(Vec2 v, float y) { return {v.x, y}; }
    static Vec3 WithZ(Vec3 v, float z) { return {v.x, v.y, z}; }

    static float DistanceTo(Vec3 from, Vec3 to) { return glm::distance(from, to); }
    static float DistanceTo(Vec2 from, Vec2 to) { return glm::distance(from, to); }
    static Vec3 VectorTo(Vec3 from, Vec3 to) { return to - from; }
    static Vec2 VectorTo(Vec2 from, Vec2 to) { return to - from; }
    // No direction between points that lie together.
    static Vec3 DirectionTo(Vec3 from, Vec3 to) { return Normalised(to - from); }
    static Vec2 DirectionTo(Vec2 from, Vec2 to) { return Normalised(to - from); }
    template<class V>
    static V Normalised(V v) {
        const float length = glm::length(v);
        return length > 0.00001f ? v / length : V{0};
    }

    static Vec3 LerpOverTime(Vec3 from, Vec3 to, float rate, float dt) { return from + (to - from) * Share(rate, dt); }
    static Vec2 LerpOverTime(Vec2 from, Vec2 to, float rate, float dt) { return from + (to - from) * Share(rate, dt); }

    // Whether a movement crossed a gate, and in which direction. The gate stands across the tangent and counts for
    // ends less than half its width away on the ground and less than 8 m above or below.
    static CrossOverType DetectCrossOver(Vec3 startPosition, Vec3 endPosition, Vec3 crossOverPoint,
                                         Vec3 crossOverTangent, float crossOverWidth);

private:
    static float Share(float rate, float dt) { return MathUtility::Clamp01(MathUtility::GetLerpOverTime(rate, dt)); }
};
